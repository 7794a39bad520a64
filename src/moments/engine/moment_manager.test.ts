import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { FamilyItem } from '../../family/family_item';
import { FamilyModel } from '../../family/family_model';
import { openDatabase } from '../../platform/database';
import { device } from '../../platform/device';
import { MediaType } from '../../platform/host_api/gallery_channel';
import { UploadState } from '../../platform/host_api/upload_channel';
import { lifecycle } from '../../platform/lifecycle';
import { network } from '../../platform/network';
import { preferences } from '../../platform/preferences';
import { takeErrors } from '../../platform/test_errors';
import { JuxBaseframeworkPlugin } from '../../shell/plugins/jux_baseframework_plugin';
import { JuxMediaPlugin } from '../../shell/plugins/jux_media_plugin';
import { JuxQivPlugin } from '../../shell/plugins/jux_qiv_plugin';
import { ULog } from '../../shell/plugins/ulog';
import { zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';
import { MomentControllerManager } from '../cards/moment_controller_manager';
import { FeedItem } from '../feed_item';
import type { MediaItem } from '../media/media_item';
import { MomentItem } from '../media/moment_item';
import { UploadInfo } from '../media/upload_info';
import { FeedItemWrapper } from '../published/feed_item_wrapper';
import { MomentQueueActiveState, SwitchCode } from '../queue/queue_state';
import { MomentModel } from '../stores/moment_model';
import { buildPhoto, buildVideo } from '../stores/test_moments';
import { QivUploader } from '../upload/qiv_uploader';
import { UploadSwitchConfig } from '../upload/upload_switch_config';
import { VogUploadStat } from '../upload/vog_upload_stat';
import { takeUpLater } from './backup_control';
import { MomentCmdManager } from './moment_cmd_manager';
import { MomentFetcher } from './moment_fetcher';
import { MomentManager } from './moment_manager';
import { MomentEvent } from './moment_notifier';
import { followChanges, takeUpMoments } from './open_moments';
import { TestBackup } from './test_backup';

const { Created, Uploaded, Failed } = UploadState;
const { momentQueueModel: momentQueue } = MomentManager;
const { waitFailConfirm, finished } = MomentQueueActiveState;

let backup: TestBackup;

beforeEach(() => {
  vi.spyOn(console, 'info').mockImplementation(() => {});
  vi.spyOn(ULog, 'i').mockImplementation(() => {});
  // Tests don't wait for it.
  vi.spyOn(UploadSwitchConfig, 'appStart').mockImplementation(() => {});
  backup = new TestBackup();
  return () => {
    network.change('wifi');
    vi.useRealTimers();
  };
});

const load = () => MomentManager.loadAllFamilyData([FamilyItem.of({ familyId: backup.familyId })]);
const getModel = () => MomentManager.findMomentModel(backup.familyId);
const publish = (moments: MomentItem[], options = {}) =>
  MomentManager.addMomentList(backup.familyId, moments, options);

/** What happens when the app comes back, or the network. */
function resume() {
  network.change('none');
  network.change('wifi');
}

/** As the user or a scan puts it together, of medias that the uploader has never seen. */
function build(...medias: MediaItem[]) {
  const moment = MomentItem.buildMoment(1000);
  moment.familyId = backup.familyId;
  moment.medias = medias.map((media) => Object.assign(media, { uploadInfo: undefined }));
  return moment;
}

/** The moments that the family has, each with the files of its medias. */
const getFiles = () =>
  backup.moments
    .filter(({ isDeleted }) => !isDeleted)
    .map(({ files }) => files.map(({ fid = '' }) => fid));

/** The timeline, which isn't open, has cards of these ranks. */
const showCards = (...ranks: string[]) =>
  MomentControllerManager.insertCard(
    backup.familyId,
    ranks.map((rank) => FeedItem.of({ id: rank, rank, recoTime: 1 })),
  );

/** Whether it asks for its newest page once it opens. */
const isTimelineOutdated = async () =>
  (await MomentControllerManager.getTopItem(backup.familyId))?.recoTime === undefined;

/** Waits until nothing is left to do, and gives what the family has then. */
async function settle() {
  await expect.poll(() => getModel()?.getOpenMomentItems()).toEqual([]);
  await expect.poll(() => getModel()?.getWithdrawnMomentIds()).toEqual([]);
  await expect.poll(() => momentQueue.currentActiveState(backup.familyId)).toBe(finished);
  return getFiles();
}

test('after each login the host works for its user', async () => {
  const configure = vi.spyOn(QivUploader, 'setupConfig');
  const follow = vi.spyOn(MomentCmdManager, 'setConfig');
  for (const uid of ['8', '7', '7']) {
    await backup.logIn(uid);
    await load();
    await load();
  }
  expect(follow.mock.calls).toEqual([['8'], ['7'], ['7']]);
  expect(configure).toHaveBeenCalledTimes(3);
});

test('published moments arrive whole, and the caller keeps the originals', async () => {
  const moments = [build(buildPhoto('/a'), buildVideo('/b')), build(buildPhoto('/c'))];
  const ids = moments.map(({ momentId }) => momentId);
  expect(await publish(moments)).toBe(true);
  expect(await settle()).toEqual([['/a', '/b'], ['/c']]);
  expect(backup.moments[0]?.files[1]?.poster_fid).toBe('/b.cover');
  expect(backup.told).toEqual(['create 4', 'resume 4']);
  expect(moments.map(({ momentId }) => momentId)).toEqual(ids);
});

test('many moments are created and withdrawn in pieces, or not at all', async () => {
  const create = () => {
    const moments = Array.from({ length: 501 }, () => build());
    return MomentFetcher.preCreateMomentList(backup.familyId, moments);
  };
  expect(await create()).toHaveLength(501);
  expect(backup.requests).toHaveLength(2);
  const ids = backup.moments.map(({ id }) => id);
  expect(await MomentFetcher.deleteFeedMomentList(backup.familyId, ids)).toHaveLength(501);
  expect(backup.requests).toHaveLength(4);
  backup.loses = 'answers';
  expect(await create()).toBeUndefined();
});

test.each([
  [[700, 500, 900], 3, false, false],
  [[400, 700], 1, false, true],
  [[950, 400], 0, true, false],
])('of moments with the ranks %j %i fit between the cards, outdated: %s', async (...row) => {
  const [times, count, isOutdated, loadsMore] = row;
  await showCards('900', '500');
  const heard: number[] = [];
  onTestFinished(MomentManager.momentNotifier.subscribe(({ code }) => heard.push(code)));
  const moments = times.map((_, place) => build(buildPhoto(`/${place}`)));
  for (const [place, moment] of moments.entries()) moment.momentTime = times[place];
  await publish(moments);
  expect(await MomentControllerManager.getCacheItems(backup.familyId)).toHaveLength(2 + count);
  expect(await isTimelineOutdated()).toBe(isOutdated);
  expect(heard.includes(MomentEvent.LOAD_MORE_DATA)).toBe(loadsMore);
});

test.each(['requests', 'answers'] as const)(
  'without the %s of a hand-over the user publishes again, or the server forgets it',
  async (lost) => {
    const [first, second] = [build(buildPhoto('/a')), build(buildPhoto('/b'))];
    backup.loses = lost;
    expect(await Promise.all([publish([first]), publish([second])])).toEqual([false, false]);
    expect(getModel()?.hasMomentItems()).toBe(false);
    backup.loses = undefined;
    // The timeline has loaded what the server has made of them.
    const cards = backup.moments.map(({ id }) => FeedItem.of({ id }));
    await MomentControllerManager.insertCard(backup.familyId, cards);
    resume();
    await expect.poll(() => MomentControllerManager.getCacheItems(backup.familyId)).toEqual([]);
    second.medias = build(buildPhoto('/b'), buildPhoto('/c')).medias;
    expect(await publish([second])).toBe(true);
    expect(await settle()).toEqual([['/b', '/c']]);
  },
);

test.each([
  ['in the background', () => lifecycle.change('paused'), () => lifecycle.change('resumed')],
  ['after a logout', () => backup.logIn('8'), () => backup.logIn('7')],
])('what fails %s, where nobody hears of it, is published later', async (_, leave, comeBack) => {
  backup.loses = 'requests';
  // Right with the request: the app gives up a second later.
  const left = new Promise((resolve) => {
    const listen = vi.spyOn(backup.requests, 'push').mockImplementation((call) => {
      // The test before this one may still ask for something.
      if (call !== 'POST precreate/multi') return 1;
      listen.mockRestore();
      resolve(leave());
      return 1;
    });
  });
  expect(await publish([build(buildPhoto('/a'))])).toBe(true);
  await left;
  backup.loses = undefined;
  await comeBack();
  await load();
  resume();
  expect(await settle()).toEqual([['/a']]);
});

test('what is stored right before a logout is published after the next login', async () => {
  await load();
  const model = getModel();
  const store = model?.addMomentList.bind(model);
  vi.spyOn(MomentModel.prototype, 'addMomentList').mockImplementationOnce(async (...moments) => {
    await store?.(...moments);
    await backup.logIn('8');
  });
  backup.loses = 'requests';
  expect(await publish([build(buildPhoto('/a'))])).toBe(true);
  backup.loses = undefined;
  await backup.logIn('7');
  await load();
  resume();
  expect(await settle()).toEqual([['/a']]);
});

test('nobody publishes for a user who has logged out meanwhile', async () => {
  vi.spyOn(momentQueue, 'countMoments').mockImplementationOnce(() =>
    zqAccountPlugin.changes.notify(),
  );
  expect(await publish([build(buildPhoto('/a'))])).toBe(false);
  expect(backup.requests).toEqual([]);
  expect(getModel()?.hasMomentItems()).toBe(false);
});

test('what the family has deleted before the phone knew of it is not uploaded', async () => {
  backup.loses = 'answers';
  await publish([build(buildPhoto('/a'))], { firstAuthScan: true });
  for (const moment of backup.moments) moment.isDeleted = true;
  backup.loses = undefined;
  await showCards('900');
  resume();
  expect(await settle()).toEqual([]);
  expect(getModel()?.hasMomentItems()).toBe(false);
  expect(backup.told).toEqual([]);
  await expect.poll(() => momentQueue.isUploading(backup.familyId)).toBe(false);
  expect(await isTimelineOutdated()).toBe(false);
});

test('what a first scan has found stays until the server answers, and nobody has to resume it', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true });
  backup.loses = 'answers';
  expect(await publish([build(buildPhoto('/a'))], { firstAuthScan: true })).toBe(true);
  expect(getModel()?.getMediaItem('/a')).toBeDefined();
  backup.loses = undefined;
  vi.advanceTimersByTime(30_000);
  expect(await settle()).toEqual([['/a']]);
});

test('a moment that the server refuses for good holds up no others', async () => {
  const moments = ['/a', '/b', '/c', '/d', '/e'].map((path) => build(buildPhoto(path)));
  Object.assign(moments[3] ?? {}, { momentContent: 'refused' });
  backup.refusedText = 'refused';
  await publish(moments, { firstAuthScan: true });
  await expect.poll(() => getFiles().sort()).toEqual([['/a'], ['/b'], ['/c'], ['/e']]);
  await expect.poll(() => getModel()?.getOpenMomentItems()).toEqual([moments[3]]);
});

test.each([
  ['its creation', undefined],
  ['its uploads', () => undefined],
  ['its run', (recordId: string) => UploadInfo.of({ recordId, state: Created })],
  ['its completion', (recordId: string) => UploadInfo.of({ recordId, state: Uploaded, fid: '/a' })],
])('a moment whose app was closed before %s goes on', async (_, getUpload) => {
  const moment = build(Object.assign(buildPhoto('/a'), { clientId: 'phone/a' }));
  if (getUpload) {
    backup.create(moment);
    const recordId = backup.addRecord(moment.momentId, '/a');
    for (const media of moment.medias) media.uploadInfo = getUpload(recordId);
  }
  await new MomentModel(backup.familyId).addMomentList([moment], { isOpen: true });
  await load();
  resume();
  expect(await settle()).toEqual([['/a']]);
});

test('an edit without an answer is settled by what the server says', async () => {
  const moment = build(buildPhoto('/a'), buildPhoto('/b'));
  backup.create(moment);
  const [known, unknown] = [moment.medias[1], buildPhoto('/c')];
  if (known) known.serverIndex = undefined;
  Object.assign(unknown, { clientId: 'phone/c', uploadInfo: undefined });
  moment.medias.push(unknown);
  await new MomentModel(backup.familyId).addMomentList([moment], { isOpen: true });
  await load();
  resume();
  expect(await settle()).toEqual([['/a', '/b']]);
  expect(getModel()?.getMediaItem('/c')).toBeUndefined();
});

test('however many moments have such an edit, few requests settle them', async () => {
  const moments = Array.from({ length: 21 }, () => build());
  for (const moment of moments) {
    backup.create(moment);
    moment.medias.push(Object.assign(buildPhoto('/a'), { uploadInfo: undefined }));
  }
  await new MomentModel(backup.familyId).addMomentList(moments, { isOpen: true });
  await takeUpMoments(backup.familyId);
  expect(getModel()?.hasMomentItems()).toBe(false);
  expect(backup.requests).toEqual(['POST multi/get', 'POST multi/get']);
});

/** Hears whether moments are backed up or have failed. */
function followResults() {
  const results: boolean[] = [];
  const stop = MomentManager.momentNotifier.subscribe(({ code, data }) => {
    if (code === MomentEvent.ON_MOMENT_UPLOAD_STATE) results.push(data.upload_success);
  });
  onTestFinished(stop);
  return results;
}

test('a photo that the phone has lost keeps nobody waiting, and is no failure', async () => {
  const results = followResults();
  backup.failures.set('/a', { state: Failed, fail_code: 1 });
  await publish([build(buildPhoto('/a'), buildPhoto('/b'))]);
  expect(await settle()).toEqual([['/b']]);
  await expect.poll(() => results).toContain(true);
  expect(results).not.toContain(false);
});

/** The app's data has come from another iPhone. Gives what lists the photos of this one. */
function moveToIphone() {
  device.change({ os: 'ios' });
  onTestFinished(() => device.change({ os: 'android' }));
  return vi.spyOn(JuxMediaPlugin, 'loadMediasWithOption');
}

const date_added = 1_600_000_000_000;

/** One that was published from the last phone. All of them are of the same time. */
const buildMoved = (path: string) =>
  Object.assign(buildPhoto(path), {
    clientId: `old${path}`,
    localIdentifier: `old${path}`,
    displayName: path,
    dateAdded: date_added,
  });

/** The same photo as this phone lists it. */
const listPhoto = (path: string) => ({
  media_type: MediaType.photo,
  localIdentifier: `new${path}`,
  display_name: path,
  date_added,
});

test('what waits when the data moves to another iPhone is sent from there', async () => {
  const results = followResults();
  const list = moveToIphone();
  const gone = { state: Failed, fail_code: 1 };
  for (const path of ['/a', '/b']) backup.failures.set(path, gone);
  list.mockResolvedValue({ result: 'denied' });
  await publish([build(buildMoved('/a'), buildMoved('/b'))]);
  await expect.poll(() => list.mock.calls.length).toBeGreaterThan(0);

  backup.failures.delete('/a');
  list.mockResolvedValue({ result: 'success', medias: [listPhoto('/c'), listPhoto('/a')] });
  // What is still at work hears of no return.
  const getState = () => {
    resume();
    return getModel()?.getMediaItem(`/a ${date_added}`)?.uploadInfo?.state;
  };
  await expect.poll(getState).toBe(Uploaded);
  // Nobody has chosen that one, which is of the same second.
  expect(getModel()?.getMediaItem(`/c ${date_added}`)).toBeUndefined();
  // The other one is looked for again and again.
  const looks = list.mock.calls.length;
  const countLooks = () => {
    resume();
    return list.mock.calls.length - looks;
  };
  await expect.poll(countLooks).toBeGreaterThan(1);
  // The family doesn't wait for it, and is told once.
  expect(getFiles()).toEqual([['/a', '']]);
  expect(backup.requests.filter((call) => call === 'PATCH moment/finish')).toHaveLength(1);
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 8 * 86_400_000 });
  onTestFinished(() => void vi.useRealTimers());
  const isDone = () => {
    resume();
    return getModel()?.getOpenMomentItems().length === 0;
  };
  await expect.poll(isDone).toBe(true);
  expect(await settle()).toEqual([['/a']]);
  expect(getModel()?.getMediaItem(`/a ${date_added}`)).toBeDefined();
  expect(results).not.toContain(false);
});

test.each([
  ['comes to another Android phone after its moment', 'old', []],
  ['is put into another folder', 'phone', [{ path: '/camera/b' }, { path: '/album/a' }]],
])('a photo that %s is sent from there', async (_, phoneId, first) => {
  backup.failures.set('/camera/a', { state: Failed, fail_code: 1 });
  const list = vi.spyOn(JuxMediaPlugin, 'loadMediasWithOption');
  const answer = (files: { path: string }[]) => {
    const medias = files.map((file) => ({ media_type: MediaType.photo, date_added, ...file }));
    list.mockResolvedValue({ result: 'success', medias });
  };
  answer(first);
  const clientId = `${phoneId}/a`;
  await publish([
    build(Object.assign(buildPhoto('/camera/a'), { clientId, dateAdded: date_added })),
  ]);
  await expect.poll(() => list.mock.calls.length).toBeGreaterThan(0);
  answer([{ path: '/album/a' }]);
  const getOpen = () => {
    resume();
    return getModel()?.getOpenMomentItems();
  };
  await expect.poll(getOpen).toEqual([]);
  expect(await settle()).toEqual([['/album/a']]);
});

test.each([
  ['another moment has the same', ['/b']],
  ['others were taken in the same second', ['/a', '/b']],
])('on another iPhone a moment gets its own photo, though %s', async (_, paths) => {
  backup.failures.set('/b', { state: Failed, fail_code: 1 });
  moveToIphone().mockImplementation(async () => {
    backup.failures.clear();
    return { result: 'success', medias: paths.map(listPhoto) };
  });
  await publish([build(buildMoved('/a'), buildMoved('/b')), build(buildMoved('/b'))]);
  expect(await settle()).toEqual([['/a', '/b'], ['/b']]);
  const medias = getModel()
    ?.getMomentItems()
    .flatMap(({ medias }) => medias);
  expect(medias?.map((media) => media.localIdentifier)).toEqual(['old/a', 'new/b', 'new/b']);
});

test('on another iPhone an edited copy leaves the place of its original to that', async () => {
  for (const path of ['/a', '/b']) backup.failures.set(path, { state: Failed, fail_code: 1 });
  const list = moveToIphone().mockImplementation(async () => {
    backup.failures.clear();
    return { result: 'success', medias: [listPhoto('/a')] };
  });
  const copy = Object.assign(buildMoved('/b'), { displayName: '/a' });
  await publish([build(buildMoved('/a'), copy)]);
  await expect.poll(getFiles).toEqual([['/a', '']]);
  const original = { ...listPhoto('/b'), display_name: '/a' };
  list.mockResolvedValue({ result: 'success', medias: [listPhoto('/a'), original] });
  const getOpen = () => {
    resume();
    return getModel()?.getOpenMomentItems();
  };
  await expect.poll(getOpen).toEqual([]);
  expect(
    getModel()
      ?.getMomentItems()[0]
      ?.medias.map((media) => media.localIdentifier),
  ).toEqual(['new/a', 'new/b']);
});

test('the next phone can stop what waits, and publishes nothing twice', async () => {
  const phone = vi.spyOn(JuxBaseframeworkPlugin, 'getXdvid').mockResolvedValue('first');
  network.change('mobile');
  await publish([build(buildPhoto('/a'))]);
  phone.mockResolvedValue('second');
  await publish([build(buildPhoto('/b'))]);
  backup.loses = 'answers';
  await publish([build(buildPhoto('/c'))], { firstAuthScan: true });
  backup.loses = undefined;

  phone.mockResolvedValue('third');
  // Older apps have noted no phones.
  preferences.remove('PhonesOfMoments');
  expect(await MomentManager.discardCurrentMomentQueue(backup.familyId)).toBe(true);
  expect(getFiles()).toEqual([['']]);
  network.change('wifi');
  expect(await settle()).toEqual([['/c']]);
});

test('what another iPhone has and can not send is looked for only a few times', async () => {
  const paths = Array.from({ length: 20 }, (_, index) => `/${index}`);
  for (const path of paths) backup.failures.set(path, { state: Failed, fail_code: 1 });
  const list = moveToIphone();
  list.mockResolvedValue({ result: 'success', medias: paths.map(listPhoto) });
  const countReport = vi.spyOn(VogUploadStat, 'statFile');
  await publish([build(...paths.slice(10).map(buildMoved))]);
  // Each photo fails once more after it was found.
  const getState = () => momentQueue.currentActiveState(backup.familyId);
  const follow = () => [countReport.mock.calls.length, getState()];
  await expect.poll(follow).toEqual([20, finished]);
  expect(list.mock.calls.length).toBeLessThan(50);
});

test.each<[string, (card: FeedItem) => unknown]>([
  ['here', (card) => MomentManager.deleteFeedItemMedia(card, 1)],
  [
    'on another phone',
    ({ id }) => {
      backup.moments[0]?.files.pop();
      return followChanges(backup.familyId, [id]);
    },
  ],
  [
    'on another phone while this one was off',
    () => {
      backup.moments[0]?.files.pop();
      resume();
    },
  ],
])('once a failed video is deleted %s, the family gets the other photos', async (_, remove) => {
  backup.failures.set('/b', { state: Failed, fail_code: 500 });
  await publish([build(buildPhoto('/a'), buildVideo('/b'))]);
  await expect.poll(() => momentQueue.currentActiveState(backup.familyId)).toBe(waitFailConfirm);
  const card = await MomentFetcher.getMoment(backup.familyId, backup.moments[0]?.id ?? '');
  await remove(card ?? new FeedItem());
  expect(await settle()).toEqual([['/a']]);
});

test('after a logout nobody tries again', () => {
  vi.useFakeTimers();
  vi.spyOn(FamilyModel, 'lastFamilies', 'get').mockReturnValue(undefined);
  takeUpLater(backup.familyId);
  vi.advanceTimersByTime(60_000);
  expect(getModel()).toBeUndefined();
});

test('a moment that the server has deleted leaves the phone, and is no failure', async () => {
  const results = followResults();
  backup.failures.set('/a', { state: Failed, fail_code: 410 });
  await publish([build(buildPhoto('/a'))]);
  await settle();
  expect(getModel()?.hasMomentItems()).toBe(false);
  expect(results).toEqual([]);
});

test('failed files wait for a retry, and unknown ones are created anew', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true });
  backup.failures.set('/a', { state: Failed, fail_code: 500 });
  await publish([build(buildPhoto('/a'), buildPhoto('/b'))]);
  await expect.poll(() => momentQueue.currentActiveState(backup.familyId)).toBe(waitFailConfirm);
  resume();
  backup.failures.clear();
  backup.forgetRecords();
  MomentManager.retryCurrentMomentQueue(backup.familyId);
  const getRecordId = () => getModel()?.getMediaItem('/a')?.uploadInfo?.recordId;
  await expect.poll(getRecordId).toBeUndefined();
  vi.advanceTimersByTime(30_000);
  expect(await settle()).toEqual([['/a', '/b']]);
});

test('a file that the phone begins anew by itself counts again', async () => {
  backup.failures.set('/a', { state: Failed, fail_code: 0 });
  await publish([build(buildPhoto('/a'))]);
  await expect.poll(() => momentQueue.currentActiveState(backup.familyId)).toBe(waitFailConfirm);
  const recordId = getModel()?.getMediaItem('/a')?.uploadInfo?.recordId ?? '';
  await backup.report(recordId, { state: Created });
  await backup.report(recordId, { state: Uploaded });
  expect(await settle()).toEqual([['/a']]);
});

test('on mobile data a run waits, also with its retries, until the user lets it go', async () => {
  network.change('mobile');
  await publish([build(buildPhoto('/a'))]);
  expect(momentQueue.currentActiveState(backup.familyId)).toBe(SwitchCode.mobileNetwork);
  MomentManager.retryCurrentMomentQueue(backup.familyId);
  await expect.poll(() => backup.told).toEqual(['create 1', 'pause 1']);
  MomentManager.forceMobileUpload(backup.familyId);
  expect(await settle()).toEqual([['/a']]);
  // The permission ends with the run.
  expect(UploadSwitchConfig.uploadSwitchFamilyEnable(backup.familyId)).toBe(false);
});

test('on mobile data a file that the phone refuses is not tried without end', async () => {
  network.change('mobile');
  const create = vi.spyOn(JuxQivPlugin, 'createUpload');
  create.mockResolvedValue({ data: [{ record_id: '', ext_info: { is_video_cover: false } }] });
  await publish([build(buildPhoto('/a'))]);
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(create.mock.calls.length).toBeLessThan(5);
});

test('on mobile data the server hears of new moments, and gets no photo', async () => {
  backup.loses = 'requests';
  await publish([build(buildPhoto('/a'))], { firstAuthScan: true });
  backup.loses = undefined;
  network.change('mobile');
  await expect.poll(getFiles).toEqual([['']]);
  // So whoever stops the backup means it, too.
  const stop = () => MomentManager.discardCurrentMomentQueue(backup.familyId);
  await expect.poll(stop).toBe(true);
  expect(getFiles()).toEqual([]);
});

test("what another user has left on the phone waits for them, also beside one's own photos", async () => {
  const { familyId } = backup;
  network.change('mobile');
  await publish([build(buildPhoto('/a'))]);
  const [{ id = '' } = {}] = backup.moments;
  await backup.logIn('8');
  await load();
  resume();
  expect(momentQueue.currentActiveState(familyId)).toBe(finished);
  expect(await MomentManager.discardCurrentMomentQueue(familyId)).toBe(false);

  const add = async (path: string) => {
    const card = await MomentFetcher.getMoment(familyId, id);
    const wrapper = new FeedItemWrapper(
      familyId,
      card ?? new FeedItem(),
      getModel()?.getMomentItem(id),
    );
    wrapper.addOrReplaceLocalMedia(build(buildPhoto(path)).medias);
    await MomentManager.editFeedMoment(wrapper);
  };
  backup.failures.set('/b', { state: Failed, fail_code: 500 });
  await add('/b');
  await expect.poll(() => momentQueue.currentActiveState(familyId)).toBe(waitFailConfirm);
  expect(await MomentManager.discardCurrentMomentQueue(familyId)).toBe(true);
  await add('/c');
  expect(await settle()).toEqual([['', '/c']]);

  await backup.logIn('7');
  await load();
  resume();
  expect(await settle()).toEqual([['/a', '/c']]);
});

test('what a full disk refuses counts all the same', async () => {
  await load();
  const database = await openDatabase(`moment_${backup.familyId}`, '');
  await database.run(
    `CREATE TRIGGER full BEFORE UPDATE ON moment BEGIN SELECT RAISE(ABORT, 'full'); END`,
  );
  await publish([build(buildPhoto('/a'))]);
  expect(await settle()).toEqual([['/a']]);
  expect(takeErrors().length).toBeGreaterThan(0);
});
