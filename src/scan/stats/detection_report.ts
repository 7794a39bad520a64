/*
 * Turns the figures of a finished scan into one CSV text and puts it in a file, on the clipboard
 * or both, as two switches in the config ask. The text starts with ratios and speeds for the whole
 * scan, followed by a header row and a row for each entry of `resultList`. The text is made once,
 * so both targets get the same, and the figures are only read.
 */
import { clipboard } from '../../platform/clipboard';
import { device } from '../../platform/device';
import { files } from '../../platform/files';
import { folders } from '../../platform/folders';
import { DateUtil } from '../../shell/utils/date_util';
import { toDoubleText } from '../../shell/utils/value_text';
import { DetectConfig } from '../detect_config';
import type { MediaStatisticsItem } from './media_statistics_item';

/**
 * Costs are in seconds, so a count divided by one of them is a rate per second.
 */
interface ScanFigures {
  readonly scanTotalCost: number;
  readonly imgTotalCount: number;
  readonly kpxTotalCost: number;
  readonly detectTotalCount: number;
  readonly detectIsBabyTotalCount: number;
  readonly babyCount: number;
  readonly babyPoliceCount: number;
  readonly kidTotalCount: number;
  readonly kidBabyCount: number;
  readonly resultList: readonly MediaStatisticsItem[];
}

/** Tells how well and how fast a scan has found the babies, where the developer wants to have it. */
export async function writeReport(figures: ScanFigures) {
  const { writeEggFile, writeEggClipboard, customDetectPath } = DetectConfig;
  if (!writeEggFile && !writeEggClipboard) return;
  // The figures are the live counters, which the next scan resets. Building the text before the
  // first `await` keeps a scan that starts during the writing out of this report.
  const text = describe(figures);
  if (writeEggFile) {
    // A chosen folder wins. An empty path falls through to the folder for the platform.
    const folder = customDetectPath || (device.isAndroid ? folders.external : folders.temporary);
    await files.write(`${folder}/result-${Date.now()}.csv`, text);
  }
  if (writeEggClipboard) await clipboard.writeText(text);
}

/** Lines of values with commas, after the mark by which spreadsheets know UTF-8. */
function describe(figures: ScanFigures) {
  const { scanTotalCost, imgTotalCount, kpxTotalCost, detectTotalCount } = figures;
  const { kidBabyCount, kidTotalCount, detectIsBabyTotalCount } = figures;
  // A plain division: 2 found out of 3 gives 0.6666666666666666.
  const recall = toDoubleText(kidBabyCount / kidTotalCount);
  const precision = toDoubleText(kidBabyCount / detectIsBabyTotalCount);
  const kpxTime = detectTotalCount > 0 ? toDoubleText(kpxTotalCost) : '0';
  const lines = [
    '召回率,召回率 =  kid目录识别为孩子的数量 / kid目录总数量',
    `${recall},${recall} = ${kidBabyCount}/${kidTotalCount}`,
    '准确率,准确率 = kid目录识别为孩子的数目/所有识别为孩子的数目',
    `${precision},${precision} = ${kidBabyCount}/${detectIsBabyTotalCount}`,
    '策略找出的图片数',
    figures.babyPoliceCount,
    '算法找出来的图片数',
    figures.babyCount,
    '参与算法识别数',
    detectTotalCount,
    '文件总数数',
    imgTotalCount,
    '总耗时(完整流程),FPS',
    `${toDoubleText(scanTotalCost)},${(imgTotalCount / scanTotalCost).toFixed(1)}`,
    '总耗时(纯算法模型，没有策略),FPS',
    `${kpxTime},${(detectTotalCount / kpxTotalCost).toFixed(1)}`,
    '文件名,拍摄时间,方法,是否no_kid目录,是否宝贝,prob,kpx算法耗时,kpx解码耗时,kpx截帧索引,原始分辨率,缩放后分辨率,kpx总耗时,总耗时,详细信息',
    ...figures.resultList.map(describeItem),
  ];
  return `\uFEFF${lines.join('\n')}\n`;
}

function describeItem(item: MediaStatisticsItem) {
  // Without a look by the model these costs are plain zeros, which `String` shows as 0 and not as
  // a measured time.
  const toText = item.isDetected ? toDoubleText : String;
  // The order must match the header row in `describe`, since nothing else ties a value to its
  // column.
  return [
    item.path.split('/').at(-1),
    DateUtil.toLocalText(new Date(item.dateAdded)),
    item.method,
    item.isNoKid,
    item.isBaby,
    item.prob.toFixed(3),
    toText(item.kpxCost),
    toText(item.kpxDecodeCost),
    item.frameIndex,
    item.mediaResolution,
    item.kpxResolution,
    toText(item.kpxTotalCost),
    toDoubleText(item.cost),
    item.detectDetail,
  ].join(',');
}
