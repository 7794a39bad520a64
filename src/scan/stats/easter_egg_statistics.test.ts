/*
 * Plays the same scan of four media twice over the event bus, on a clock that is moved by hand,
 * and compares the second report character by character. The second run would show doubled figures
 * if the counters weren't reset or the listeners were added again.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { MediaItem } from '../../moments/media/media_item';
import { clipboard } from '../../platform/clipboard';
import { files } from '../../platform/files';
import { eventBus } from '../../shell/events/event_bus';
import { DetectConfig } from '../detect_config';
import { EasterEggStatistics } from './easter_egg_statistics';

/**
 * Month 5 is June. The report shows this time as 08:05:09, so the expected text relies on a local
 * zone eight hours ahead of UTC.
 */
const dateAdded = Date.UTC(2020, 5, 1, 0, 5, 9);
/**
 * Milliseconds, which the report shows as seconds: 20 becomes 0.02.
 */
const detected = { detectCost: 20, decodeCost: 10, totalCost: 30, decodeResolution: '512x384' };

/**
 * One media for each outcome: found by the model, passed as a policy baby, dropped for a negative
 * score, and found in a `no_kid` folder.
 */
const medias = [
  { path: '/DCIM/a.jpg', babyProd: 0.9, isBaby: true, ...detected, detectDetail: '[1]' },
  { path: '/DCIM/b.jpg', isBaby: true, isPolicyBaby: true },
  { path: '/DCIM/c.mp4', babyProd: -1001 },
  { path: '/no_kid/d.jpg', babyProd: 0.5, isBaby: true, ...detected },
].map((values) => MediaItem.of({ width: 800, height: 600, dateAdded, ...values }));

/** A scan in which each media takes half a second. */
function scan() {
  EasterEggStatistics.startStatic();
  eventBus.emit('SDM_EVENT_START_SCAN');
  eventBus.emit('SDM_EVENT_START_GET_IMG');
  eventBus.emit('SDM_EVENT_END_GET_IMG', { imgCount: medias.length, skipCount: 0 });
  for (const media of medias) {
    // Without a start of its own, the policy baby is timed from the start of the media before it,
    // hence 1.0 seconds for b.jpg and not 0.5.
    if (!media.isPolicyBaby) eventBus.emit('SDM_EVENT_START_DETECT', media);
    vi.advanceTimersByTime(500);
    eventBus.emit('SDM_EVENT_END_DETECT', media);
  }
  eventBus.emit('SDM_EVENT_END_SCAN');
}

test('the report on a scan tells how well and how fast it has found the babies', async () => {
  // Just `Date` is faked, so the timers behind `expect.poll` go on working.
  vi.useFakeTimers({ now: 10_000, toFake: ['Date'] });
  const folder = `/storage/emulated/0/${crypto.randomUUID()}`;
  Object.assign(DetectConfig, {
    writeEggFile: true,
    writeEggClipboard: true,
    customDetectPath: folder,
  });
  onTestFinished(() => {
    vi.useRealTimers();
    const off = { writeEggFile: false, writeEggClipboard: false, customDetectPath: '' };
    Object.assign(DetectConfig, off);
  });
  const copy = vi.spyOn(clipboard, 'writeText').mockResolvedValue();
  scan();
  scan();
  // The end of a scan doesn't wait for its report. The clipboard comes after the file, so two
  // copies mean that both files are written.
  await expect.poll(() => copy).toHaveBeenCalledTimes(2);
  const report = `召回率,召回率 =  kid目录识别为孩子的数量 / kid目录总数量
0.6666666666666666,0.6666666666666666 = 2/3
准确率,准确率 = kid目录识别为孩子的数目/所有识别为孩子的数目
0.6666666666666666,0.6666666666666666 = 2/3
策略找出的图片数
1
算法找出来的图片数
2
参与算法识别数
2
文件总数数
4
总耗时(完整流程),FPS
2.0,2.0
总耗时(纯算法模型，没有策略),FPS
0.04,50.0
文件名,拍摄时间,方法,是否no_kid目录,是否宝贝,prob,kpx算法耗时,kpx解码耗时,kpx截帧索引,原始分辨率,缩放后分辨率,kpx总耗时,总耗时,详细信息
a.jpg,2020-06-01 08:05:09.000,ZERevu,false,true,0.900,0.02,0.01,0,800x600,512x384,0.03,0.5,[1]
b.jpg,2020-06-01 08:05:09.000,3秒传递,false,true,0.000,0,0,0,,,0,1.0,
c.mp4,2020-06-01 08:05:09.000,丢弃--1001.0,false,false,0.000,0,0,0,,,0,0.5,
d.jpg,2020-06-01 08:05:09.000,ZERevu,true,true,0.500,0.02,0.01,0,800x600,512x384,0.03,0.5,
`;
  expect(copy).toHaveBeenLastCalledWith(`\uFEFF${report}`);
  // The name holds the time at the end of the second scan: 10000 + 2 × 4 × 500 = 14000.
  expect(await files.readText(`${folder}/result-14000.csv`)).toBe(report);
});
