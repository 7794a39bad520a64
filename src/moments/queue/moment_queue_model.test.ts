/*
 * Runs the backup queue against real moment models and the queue's table, with the uploader played
 * by report. Moments go into a model first, then join a run through addMomentItem, and reported
 * results move the run until it ends. A restart is a second queue built over the same table, which
 * must load its rows and then count the moments. Saving goes on in the background, so settle polls
 * the table before a test relies on it. Each test uses random family ids, which keeps its runs
 * apart from the others.
 */
import { expect, test, vi } from 'vitest';
import { openDatabase } from '../../platform/database';
import { UploadState } from '../../platform/host_api/upload_channel';
import { takeErrors } from '../../platform/test_errors';
import { wakeLock } from '../../platform/wake_lock';
import { zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';
import type { MediaItem } from '../media/media_item';
import type { MomentItem } from '../media/moment_item';
import { MomentModel } from '../stores/moment_model';
import { buildMoment, buildPhoto, buildVideo, refuseRows } from '../stores/test_moments';
import { MomentQueueModel } from './moment_queue_model';
import { MomentQueueEvent } from './moment_queue_notifier';
import { MomentQueueActiveState, MomentUploadState, SwitchCode } from './queue_state';

const { Created, Started, Uploaded, Failed } = UploadState;

const { processing, waitFailConfirm, finished } = MomentQueueActiveState;

/** The runs of a family that has these moments. */
async function open(familyId: string, ...moments: MomentItem[]) {
  const model = new MomentModel(familyId);
  // The moments must be in the model before they join a run, since addMomentItem looks them up
  // there and ignores those it can't find.
  await model.addMomentList(moments);
  return { familyId, model, ...start(model) };
}

/** The runs as they are when the app starts. */
function start(...models: MomentModel[]) {
  const ends: [familyId: string, active: number][] = [];
  const queue = new MomentQueueModel({
    findMomentModel: (familyId) => models.find((model) => model.familyId === familyId),
    onEnd: ({ familyId, active }) => ends.push([familyId, active]),
  });
  return { queue, ends };
}

/** What the uploader tells of a media. */
function report(queue: MomentQueueModel, moment: MomentItem, media: MediaItem, state: number) {
  // The queue gets no state as an argument and counts the records anew, so the record has to
  // change before the queue is told.
  if (media.uploadInfo) media.uploadInfo.state = state;
  queue.updateDetailByUploadState(moment, media);
}

/** Waits until the file has all the runs. */
const settle = (familyId: string, active: number) =>
  expect
    .poll(async () => {
      const database = await openDatabase('moment_queue', '');
      const sql = 'SELECT active FROM moment_queue WHERE family_id = ?';
      // A family gets a new row for each new run, and the last one is compared.
      return (await database.all(sql, [familyId])).at(-1);
    })
    .toEqual({ active });

test('a run counts files, tells of each step, and ends with the last result', async () => {
  const published = Object.assign(buildVideo('/old', Uploaded, Uploaded), { feedMediaIndex: 0 });
  const [photo, video] = [buildPhoto('/a', Created), buildVideo('/b', Created, Uploaded)];
  const familyId = crypto.randomUUID();
  const first = buildMoment(familyId, '1', [photo]);
  const second = buildMoment(familyId, '2', [published, video]);
  const { queue, ends } = await open(familyId, first, second);
  const codes: number[] = [];
  queue.momentQueueNotifier.subscribe(({ code }) => codes.push(code));
  queue.startUpload();
  for (const moment of [first, second]) queue.addMomentItem(moment);
  queue.endUpload();
  // The photo is one file and the new video two, with its cover. The published video adds nothing.
  expect(queue.currentQueueMediaCount(familyId)).toBe(3);
  expect(queue.currentQueueVideoMediaCount(familyId)).toBe(1);
  expect(queue.currentQueueImageMediaCount(familyId)).toBe(1);
  expect(queue.currentUploadingRecordIdList(familyId)).toEqual(['/a', '/b']);
  expect(queue.getMomentItemUploadState(first)).toBe(MomentUploadState.waiting);
  // The video's cover is already uploaded, so its moment has one success and counts as begun.
  expect(queue.getMomentItemUploadState(second)).toBe(MomentUploadState.uploading);

  const {
    ON_MOMENT_UPLOAD_START: start,
    ON_MOMENT_MEDIA_UPLOAD_RESULT: result,
    ON_MOMENT_UPLOAD_STATE: end,
  } = MomentQueueEvent;
  report(queue, first, photo, Started);
  report(queue, first, photo, Uploaded);
  expect(codes.splice(0)).toEqual([start, result, end]);
  // The photo and the cover are done, 2 of 3 files.
  expect(queue.currentProgress(familyId)).toBeCloseTo(66.7, 1);
  // While a run is processing, the model answers with the switch code, so this also needs
  // SwitchCode.running to equal processing.
  expect(queue.currentActiveState(familyId)).toBe(processing);
  report(queue, second, video, Uploaded);
  // The repeated result finds the moment finished and is ignored; otherwise the codes would come
  // twice.
  report(queue, second, video, Uploaded);
  expect(codes).toEqual([result, end, MomentQueueEvent.ON_MOMENT_QUEUE_STATE]);
  expect(ends).toEqual([[familyId, finished]]);
  expect(queue.currentActiveState(familyId)).toBe(finished);
});

test('a run with failures takes them up again, alone or with new moments', async () => {
  const familyId = crypto.randomUUID();
  const [a, b, c] = [
    buildPhoto('/a', Created),
    buildPhoto('/b', Created),
    buildPhoto('/c', Created),
  ];
  const first = buildMoment(familyId, '1', [a]);
  const second = buildMoment(familyId, '2', [b]);
  const third = buildMoment(familyId, '3', [c]);
  const { queue, ends } = await open(familyId, first, second, third);
  queue.addMomentItem(first);
  queue.addMomentItem(second);
  report(queue, first, a, Failed);
  report(queue, second, b, Failed);
  // The first failure leaves one moment pending, so the run ends once, with the second.
  expect(ends.splice(0)).toEqual([[familyId, waitFailConfirm]]);
  expect(queue.currentFailList(familyId)).toEqual(['/a', '/b']);

  queue.retryActiveMoment(first);
  // Only the first moment's record goes back to Created; /b stays failed and isn't listed.
  expect(queue.currentUploadingRecordIdList(familyId)).toEqual(['/a']);
  report(queue, first, a, Uploaded);
  // One of two files is uploaded and none is pending, so the run ends a second time, still with a
  // failure.
  expect(ends.splice(0)).toEqual([[familyId, waitFailConfirm]]);

  queue.addMomentItem(third);
  queue.retryActiveItem(familyId);
  // The run hasn't finished, so the third moment joins it instead of opening another, and the
  // retry adds /b to what is pending.
  expect(queue.currentUploadingRecordIdList(familyId)).toEqual(['/b', '/c']);
  report(queue, third, c, Uploaded);
  expect(ends).toEqual([]);
  // Taking out the last pending moment ends the run just as a result would: 2 of 2 files are left,
  // both uploaded.
  queue.deleteMomentItemList(familyId, [second]);
  expect(ends).toEqual([[familyId, finished]]);
});

test('of a moment that comes back with a new photo only that one counts', async () => {
  const familyId = crypto.randomUUID();
  const old = [buildPhoto('/a', Uploaded), buildVideo('/b', Uploaded, Uploaded)];
  const moment = buildMoment(familyId, '1', [...old, buildPhoto('/c', Created)]);
  const { queue, model } = await open(familyId, moment);
  queue.addMomentItem(moment);
  await settle(familyId, processing);
  const next = start(model).queue;
  await next.loadFromDatabase();
  next.countMoments(familyId);
  // The ids of the files done before joining are stored with the run, so both queues count 0 of 1.
  // Without them it would be 3 of 4 files, or 75 percent.
  for (const each of [queue, next]) {
    expect(each.currentQueueImageMediaCount(familyId)).toBe(1);
    expect(each.currentQueueVideoMediaCount(familyId)).toBe(0);
    expect(each.currentProgress(familyId)).toBe(0);
  }
});

test('what is tried again is still to be uploaded after a restart', async () => {
  const familyId = crypto.randomUUID();
  const moment = buildMoment(familyId, '1', [buildPhoto('/a', Failed)]);
  const { queue } = await open(familyId, moment);
  queue.addMomentItem(moment);
  queue.retryActiveItem(familyId);
  await settle(familyId, processing);

  // A fresh model has to read the record from storage; the old one already has the new state in
  // memory and would hide a missing write.
  const model = new MomentModel(familyId);
  await model.loadFromDatabase();
  const next = start(model).queue;
  await next.loadFromDatabase();
  next.countMoments(familyId);
  expect(next.currentUploadingRecordIdList(familyId)).toEqual(['/a']);
});

test.each([
  ['uploaded', Uploaded, finished],
  ['failed', Failed, waitFailConfirm],
])('what was %s during a hand-over ends the run after it', async (_, state, active) => {
  const familyId = crypto.randomUUID();
  const photo = buildPhoto('/a', Created);
  const moment = buildMoment(familyId, '1', [photo]);
  const { queue, ends } = await open(familyId, moment);
  queue.addMomentItem(moment);
  queue.startUpload();
  // Hand-overs are counted, not just flagged: after two starts the first endUpload still holds the
  // run open, and the second one lets it end with the result that came meanwhile.
  queue.startUpload();
  report(queue, moment, photo, state);
  queue.endUpload();
  expect(ends).toEqual([]);
  queue.endUpload();
  expect(ends).toEqual([[familyId, active]]);
});

test("after a restart each family's last run goes on, once its moments are there", async () => {
  const begin = async (photo: MediaItem) => {
    const moment = buildMoment(crypto.randomUUID(), '1', [photo]);
    const family = await open(moment.familyId, moment);
    family.queue.addMomentItem(moment);
    await settle(family.familyId, processing);
    return family;
  };
  const photo = buildPhoto('/b', Created);
  // One begins after the other's row is written. Each queue numbers its rows from the highest id
  // it has read, so two at once could take the same id, and the later row would replace the
  // earlier.
  const [a, b] = [await begin(buildPhoto('/a', Created)), await begin(photo)];
  // Its result has come, but the app was killed before it was counted.
  Object.assign(photo.uploadInfo ?? {}, { state: Uploaded });

  const { queue, ends } = start(a.model, b.model);
  await queue.loadFromDatabase();
  // The run is loaded, but there is no progress before countMoments has built its detail.
  expect(queue.currentProgress(a.familyId)).toBe(-1);
  for (const { familyId } of [a, b]) queue.countMoments(familyId);
  expect(queue.currentUploadingRecordIdList(a.familyId)).toEqual(['/a']);
  // Counting finds b's only file uploaded, so the run ends without any report from the uploader.
  expect(ends).toEqual([[b.familyId, finished]]);
  await settle(b.familyId, finished);
});

test('a run that can not be written goes on all the same, and is written later', async () => {
  const familyId = crypto.randomUUID();
  const photo = buildPhoto('/a', Created);
  const first = buildMoment(familyId, '1', [photo]);
  const second = buildMoment(familyId, '2', [buildPhoto('/b', Created)]);
  const { queue, ends } = await open(familyId, first, second);
  // With the runs already read, what fails next is the write. The run then goes back among the
  // unsaved ones and one error is reported.
  await queue.loadFromDatabase();
  const makeRoom = await refuseRows('moment_queue', 'moment_queue');
  queue.addMomentItem(first);
  await expect.poll(takeErrors).toHaveLength(1);
  await makeRoom();
  // Nothing retries the refused write by itself; the change to finished triggers the next one.
  report(queue, first, photo, Uploaded);
  expect(ends).toEqual([[familyId, finished]]);
  await settle(familyId, finished);

  // The last run has finished, so this opens a new one that holds only the second moment.
  queue.addMomentItem(second);
  await settle(familyId, processing);
  expect(queue.loadActiveItem(familyId)?.momentList).toEqual([second.momentId]);
});

test('a pause lets the screen sleep, and holds for runs that begin meanwhile', async () => {
  const users = new Set<string>();
  vi.spyOn(wakeLock, 'enable').mockImplementation((user) => users.add(user));
  vi.spyOn(wakeLock, 'disable').mockImplementation((user) => users.delete(user));
  // Two photos, because the end of a run also releases the lock: while the second is pending, only
  // the pause can explain a release.
  const [photo, other] = [buildPhoto('/a', Created), buildPhoto('/b', Created)];
  const familyId = crypto.randomUUID();
  const moment = buildMoment(familyId, '1', [photo, other]);
  const { queue } = await open(familyId, moment);
  queue.setActiveNotifyState(familyId, SwitchCode.mobileNetwork);
  // Without a run the state is finished, but the code is kept and shows as soon as one is
  // processing.
  expect(queue.currentActiveState(familyId)).toBe(finished);
  queue.addMomentItem(moment);
  expect(queue.currentActiveState(familyId)).toBe(SwitchCode.mobileNetwork);
  queue.setActiveNotifyState(familyId, SwitchCode.running);
  report(queue, moment, photo, Started);
  expect(users.size).toBe(1);
  queue.setActiveNotifyState(familyId, SwitchCode.noNetwork);
  // A late result is still counted, but it must not take the lock again during the pause.
  report(queue, moment, photo, Uploaded);
  expect(users.size).toBe(0);
  // The code alone doesn't take the lock; the next report does.
  queue.setActiveNotifyState(familyId, SwitchCode.running);
  report(queue, moment, other, Started);
  expect(users.size).toBe(1);
  // A change of account releases the lock and drops the run's detail, so the reports below return
  // before they reach the lock.
  zqAccountPlugin.changes.notify();
  expect(users.size).toBe(0);
  report(queue, moment, other, Started);
  report(queue, moment, other, Uploaded);
  expect(users.size).toBe(0);
});
