import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { FamilyData, FamilyItem } from '../../family/family_item';
import { FamilyModel } from '../../family/family_model';
import { FamilyService } from '../../family/family_service';
import { MomentFetcher } from '../../moments/engine/moment_fetcher';
import { momentQueue, openMomentModel } from '../../moments/engine/moment_stores';
import type { MomentItem } from '../../moments/media/moment_item';
import { SwitchCode } from '../../moments/queue/queue_state';
import { buildMoment, buildPhoto, buildVideo } from '../../moments/stores/test_moments';
import { UploadSwitchConfig } from '../../moments/upload/upload_switch_config';
import { afterFrame } from '../../platform/after_frame';
import { UploadState } from '../../platform/host_api/upload_channel';
import { connectTestHost } from '../../platform/test_host';
import { scanDetectNotifier } from '../../scan/engine/scan_detect_notifier';
import { ScanFlowModel } from '../../scan/engine/scan_flow_model';
import { scanState } from '../../scan/engine/scan_state';
import { ScanOpenHelper } from '../../scan/scan_open_helper';
import { ULog } from '../../shell/plugins/ulog';
import { appRouter } from '../../shell/router/router';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import { PermissionHelper } from '../../ui/permission_helper/permission_helper';
import { Toast } from '../../ui/toast/toast';
import { AppHook } from '../app_hook';
import { kidPages, type TakeAvatar } from './kid_pages';
import { MomentQueuePage } from './moment_queue_page';

const { Created, Uploaded, Failed } = UploadState;

new AppHook().onConfigureRoutes(appRouter);

interface TrackedEvent {
  readonly comName?: string;
  readonly params?: Readonly<Record<string, string>>;
}

/** What the page has told of itself. */
let events: string[] = [];

beforeEach(() => {
  vi.spyOn(console, 'info').mockReturnValue();
  vi.spyOn(ULog, 'i').mockReturnValue();
  events = [];
  const phone = connectTestHost();
  phone.handle('zq_account_plugin', () => ({ uid: '7' }));
  phone.handle('zq.flarn.io/userTrack', (_method, args) => {
    const { comName, params } = (args ?? {}) as TrackedEvent;
    const { status, stop, resume } = params ?? {};
    if (comName && params?.spmb === 'upload')
      events.push([comName, status ?? stop ?? resume].join(' ').trim());
  });
  for (const name of ['jux_media_plugin', 'jux_qiv_plugin']) {
    phone.handle(name, () => null);
  }
});

/** A family whose run has a moment for each of these states, with a photo and sometimes a video. */
async function startRun(states: readonly number[], kidCount = 1) {
  const familyId = crypto.randomUUID();
  const kids = Array.from({ length: kidCount }, (_, index) => ({ kid_id: String(index) }));
  const family = { family_id: familyId, created_by: '7', kids };
  vi.spyOn(FamilyModel, 'getFamilies').mockResolvedValue(FamilyData.fromJson({ data: [family] }));
  const model = await openMomentModel(familyId);
  const moments = states.map((end, index) => {
    const state = end === Uploaded ? Created : end;
    const medias = [buildPhoto(`/${index}`, state)];
    if (index === 1) medias.push(buildVideo('/video', state, state));
    return buildMoment(familyId, `${familyId}-${index}`, medias);
  });
  await model.addMomentList(moments);
  momentQueue.startUpload();
  for (const [index, moment] of moments.entries()) {
    momentQueue.addMomentItem(moment);
    if (states[index] === Uploaded) upload(moment);
  }
  momentQueue.endUpload();
  return { familyId, model, moments };
}

async function openPage(familyId: string) {
  await showTestPage(() => 'Album');
  const familyItem = JSON.stringify(FamilyItem.of({ familyId }));
  appRouter.pushWithParams('/flarn/uploadQueuePage', { familyItem });
  await expect.element(screen.getByRole('heading', { name: '备份队列' })).toBeVisible();
}

/** What the page says below its title. Each moment begins with a line. */
const getWords = () => {
  const words = screen.getByRole('main').elements().at(-1)?.textContent ?? '';
  return words.replaceAll('1970年1月1日', '|').replace('0:01', '');
};

const getProgress = () => screen.getByRole('progressbar').element().getAttribute('aria-valuenow');

const press = (name: string) => screen.getByRole('button', { name, exact: true }).click();

const { running, mobileNetwork, noNetwork, scanning, inBackground, inserting } = SwitchCode;

test.each([
  [[Created], running, '正在备份中...|等待备份', ['upload upload']],
  [[Uploaded, Created], running, '正在备份中...|等待备份', ['upload upload']],
  [
    [Created],
    mobileNetwork,
    '等待WiFi...未连接WiFi，备份暂停流量备份|等待备份',
    ['uploadnetworkpause', 'upload wifi'],
  ],
  [
    [Created],
    noNetwork,
    '等待网络连接...未连接网络，备份暂停|等待备份',
    ['uploadnetworkpause', 'upload network'],
  ],
  [[Created], scanning, '等待备份中..备份暂停|等待备份', ['upload none']],
  [[Created], inBackground, '等待备份中..备份暂停|等待备份', ['upload none']],
  [[Created], inserting, '等待备份中..备份暂停|等待备份', ['upload none']],
  [
    [Failed, Uploaded],
    running,
    '网络错误...1条记录备份失败重试|备份失败，点击重试',
    ['upload error'],
  ],
  [[Uploaded], running, '没有等待备份的记录啦', ['upload none']],
])('moments %j under the code %i: %s', async (states, code, words, told) => {
  const { familyId } = await startRun(states);
  momentQueue.setActiveNotifyState(familyId, code);
  await openPage(familyId);
  await expect.poll(getWords).toBe(words);
  await expect.poll(() => events).toEqual(told);
});

/** Has files of a moment reach the server. */
function upload(moment?: MomentItem, medias = moment?.medias) {
  for (const media of medias ?? []) {
    const { uploadInfo } = media;
    Object.assign(uploadInfo ?? {}, { state: Uploaded });
    Object.assign(uploadInfo?.thumbnailUploadInfo ?? {}, { state: Uploaded });
    if (moment) momentQueue.updateDetailByUploadState(moment, media);
  }
}

test('the page follows the uploads of its family until all are done', async () => {
  const other = await startRun([Created]);
  const { familyId, moments } = await startRun([Created, Created]);
  upload(moments[1], moments[1]?.medias.slice(0, 1));
  momentQueue.setActiveNotifyState(familyId, noNetwork);
  await openPage(familyId);
  await expect.poll(getWords).toContain('等待网络连接...');
  upload(other.moments[0]);
  await expect.poll(getWords).toBe('等待网络连接...未连接网络，备份暂停|等待备份|等待备份');

  momentQueue.setActiveNotifyState(familyId, running);
  upload(moments[0]);
  await expect.poll(getWords).toBe('正在备份中...|备份中');
  expect(getProgress()).toBe('50');
  upload(moments[1]);
  await expect.poll(getWords).toBe('2条记录已备份 其中有2张照片｜1个视频没有等待备份的记录啦');
});

test('what is being looked at stays in its place when others above it are uploaded', async () => {
  const { familyId, moments } = await startRun(Array(30).fill(Created));
  for (const [index, moment] of moments.entries()) moment.momentTime = -index * 86_400_000;
  await openPage(familyId);
  const getDay = () => screen.getByRole('heading', { name: '1969年12月15日' });
  const scroller = screen.getByRole('main').last().element();
  await expect.element(screen.getByRole('heading', { name: '1970年1月1日' })).toBeVisible();
  for (let i = 0; i < 40 && !getDay().query(); i++) {
    scroller.scrollTop += 300;
    await afterFrame();
  }
  getDay().element().scrollIntoView({ block: 'center' });
  const getTop = () => getDay().element().getBoundingClientRect().top;
  const before = getTop();
  // As on an iPhone.
  scroller.style.overflowAnchor = 'none';
  const height = scroller.scrollHeight;
  upload(moments[0]);
  await expect.poll(() => scroller.scrollHeight).toBeLessThan(height - 200);
  await expect.poll(getTop).toBeCloseTo(before, 0);
});

test('a backup is stopped only once the server has agreed', async () => {
  const say = vi.spyOn(Toast, 'show').mockReturnValue();
  const withdraw = vi.spyOn(MomentFetcher, 'deleteFeedMomentList').mockResolvedValue(undefined);
  const { familyId } = await startRun([Failed]);
  await openPage(familyId);
  await press('停止备份');
  await press('确定');
  await expect.poll(() => say.mock.calls).toHaveLength(1);
  expect(getWords()).toContain('备份失败，点击重试');

  withdraw.mockResolvedValue([]);
  await press('停止备份');
  await press('确定');
  await expect.poll(getWords).toBe('没有等待备份的记录啦');
  await expect.poll(() => events).toContain('uploadstop error');
});

test('what a scan has found without a network waits for that once the scan has ended', async () => {
  const { familyId, model } = await startRun([]);
  Object.assign(scanState, { isScanRunning: true, progress: 37, familyItem: { familyId } });
  onTestFinished(() => void Object.assign(scanState, { isScanRunning: false, progress: 0 }));
  await openPage(familyId);
  await expect.poll(getWords).toBe('智能扫描中... 37%没有等待备份的记录啦');

  const moment = buildMoment(familyId, 'local-1', [buildPhoto('/found')]);
  scanDetectNotifier.onScanDetectStart(familyId);
  scanDetectNotifier.onMomentItemReady(moment);
  await expect.poll(getWords).toBe('智能扫描中... 37%|等待备份');
  await model.addMomentList([moment], { isOpen: true });
  vi.spyOn(UploadSwitchConfig, 'getSwitchCode').mockReturnValue(noNetwork);
  scanState.isScanRunning = false;
  scanDetectNotifier.onScanDetectFinish(false, false);
  await expect.poll(getWords).toBe('等待网络连接...未连接网络，备份暂停|等待备份');
});

test('what the user has confirmed is there once while the backup takes its copy', async () => {
  const { familyId } = await startRun([Created]);
  Object.assign(scanState, { persistMode: true, familyItem: { familyId } });
  onTestFinished(() => void Object.assign(scanState, { persistMode: false }));
  await ScanFlowModel.insertMoment(
    familyId,
    buildMoment(familyId, 'local-1', [buildPhoto('/0')]),
    [],
  );
  await openPage(familyId);
  await expect.poll(getWords).toBe('正在备份中...|等待备份');
});

test('the backup begins at the top, while the list still glides to the end of a scan', async () => {
  const { familyId, moments } = await startRun(Array(30).fill(Created));
  momentQueue.setActiveNotifyState(familyId, scanning);
  await openPage(familyId);
  await expect.poll(getWords).toContain('等待备份中..');
  const scroller = screen.getByRole('main').last().element();
  scanDetectNotifier.onScanDetectStart(familyId);
  scanDetectNotifier.onScanDetectFinish(true, true);
  await expect.poll(() => scroller.scrollTop).toBeGreaterThan(10);
  momentQueue.setActiveNotifyState(familyId, running);
  upload(moments[0]);
  for (let i = 0; i < 10; i++) await afterFrame();
  expect(scroller.scrollTop).toBe(0);
});

test('the list follows a scan, but not under a finger', async () => {
  const { familyId } = await startRun(Array(30).fill(Created));
  momentQueue.setActiveNotifyState(familyId, scanning);
  await openPage(familyId);
  await expect.poll(getWords).toContain('等待备份中..');
  const scroller = screen.getByRole('main').last().element();
  const touched = screen.getByText('等待备份').first().element();
  const touch = (type: string) => touched.dispatchEvent(new TouchEvent(type, { bubbles: true }));
  scanDetectNotifier.onScanDetectStart(familyId);
  const find = async () => {
    scanDetectNotifier.onScanDetectFinish(true, true);
    for (let i = 0; i < 5; i++) await afterFrame();
    return scroller.scrollTop;
  };
  touch('touchstart');
  expect(await find()).toBe(0);
  // It may leave the list before the finger leaves the screen.
  touched.remove();
  touch('touchend');
  expect(await find()).toBe(0);
  await expect.poll(find).toBeGreaterThan(10);
});

test.each(['uploadQueuePage', 'scanConfirmPage', 'filePickerPage'])(
  'without its family the page "%s" closes',
  async (name) => {
    await showTestPage(() => 'Album');
    appRouter.push(`/flarn/${name}`);
    await expect.poll(() => appNavigator.top?.name).toBe('/');
  },
);

test('once a scan has ended the user is asked about its finds', async () => {
  const { familyId } = await startRun([]);
  await openPage(familyId);
  // By then it follows the scans.
  await expect.poll(() => events).toEqual(['upload none']);
  vi.spyOn(ScanOpenHelper, 'hasPendingScanResult').mockResolvedValue(true);
  const isAsked = () => appNavigator.top?.name?.startsWith('/flarn/scanConfirmPage');
  scanDetectNotifier.onScanDetectStart('other');
  scanDetectNotifier.onScanDetectFinish(true, false);
  await afterFrame();
  expect(isAsked()).toBe(false);
  scanDetectNotifier.onScanDetectStart(familyId);
  scanDetectNotifier.onScanDetectFinish(true, false);
  await expect.poll(isAsked).toBe(true);
});

test.each([2, 5])("a family's creator changes the picture of one of %i children", async (count) => {
  const upload = vi.spyOn(FamilyService, 'uploadBabyAvatar').mockResolvedValueOnce(undefined);
  vi.spyOn(PermissionHelper, 'requestImagePermissionWithDialog').mockImplementation((callback) =>
    callback(true),
  );
  let take: TakeAvatar | undefined;
  kidPages.openAvatarPicker = (onPicked) => {
    take = onPicked;
  };
  onTestFinished(() => {
    kidPages.openAvatarPicker = undefined;
  });
  const { familyId } = await startRun([], count);
  await openPage(familyId);
  const kids = screen.getByRole('button', { name: /第.个宝贝/ });
  await expect.element(kids).toHaveLength(count);
  const places = kids.elements().map((kid) => kid.getBoundingClientRect().left);
  expect(new Set(places).size).toBe(count);
  await press('第2个宝贝');
  const png = new Uint8Array([1]);
  expect(await take?.(png)).toBe(false);
  upload.mockResolvedValueOnce('/new.png');
  expect(await take?.(png)).toBe(true);
  expect(upload).toHaveBeenLastCalledWith(familyId, '1', png);
});

test('developers see the first run in numbers', async () => {
  const { moments } = await startRun([Failed, Uploaded]);
  Object.assign(moments[0] ?? {}, { momentContent: '海边' });
  await showTestPage(() => <MomentQueuePage />);
  await expect
    .poll(getWords)
    .toBe(
      [
        '备份出错',
        '总文件数:4,     总成功数:3',
        '[moment内容:海边][状态:完成][成功数:0][失败数:1]',
        '[moment内容:][状态:完成][成功数:3][失败数:0]',
      ].join('\n'),
    );
});
