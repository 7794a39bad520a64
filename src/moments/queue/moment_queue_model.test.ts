import { expect, test, vi } from 'vitest';
import { openDatabase } from '../../platform/database';
import { takeErrors } from '../../platform/test_errors';
import { wakeLock } from '../../platform/wake_lock';
import { zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';
import type { MediaItem } from '../media/media_item';
import type { MomentItem } from '../media/moment_item';
import { MomentModel } from '../stores/moment_model';
import { buildMoment, buildPhoto, buildVideo, refuseRows } from '../stores/test_moments';
import { MomentQueueModel } from './moment_queue_model';

/** The runs of a family that has these moments. */
async function open(familyId: string, ...moments: MomentItem[]) {
  const model = new MomentModel(familyId);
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
  if (media.uploadInfo) media.uploadInfo.state = state;
  queue.updateDetailByUploadState(moment, media);
}

/** Waits until the file has all the runs. */
const settle = (familyId: string, active: number) =>
  expect
    .poll(async () => {
      const database = await openDatabase('moment_queue', '');
      const sql = 'SELECT active FROM moment_queue WHERE family_id = ?';
      return (await database.all(sql, [familyId])).at(-1);
    })
    .toEqual({ active });

test('a run counts files, tells of each step, and ends with the last result', async () => {
  const published = Object.assign(buildVideo('/old', 3, 3), { feedMediaIndex: 0 });
  const [photo, video] = [buildPhoto('/a', 0), buildVideo('/b', 0, 3)];
  const familyId = crypto.randomUUID();
  const first = buildMoment(familyId, '1', [photo]);
  const second = buildMoment(familyId, '2', [published, video]);
  const { queue, ends } = await open(familyId, first, second);
  const codes: number[] = [];
  queue.momentQueueNotifier.subscribe(({ code }) => codes.push(code));
  queue.startUpload();
  for (const moment of [first, second]) queue.addMomentItem(moment);
  queue.endUpload();
  expect(queue.currentQueueMediaCount(familyId)).toBe(3);
  expect(queue.currentQueueVideoMediaCount(familyId)).toBe(1);
  expect(queue.currentQueueImageMediaCount(familyId)).toBe(1);
  expect(queue.currentUploadingRecordIdList(familyId)).toEqual(['/a', '/b']);
  expect(queue.getMomentItemUploadState(first)).toBe(0);
  expect(queue.getMomentItemUploadState(second)).toBe(1);

  report(queue, first, photo, 1);
  report(queue, first, photo, 3);
  expect(codes.splice(0)).toEqual([3, 4, 1]);
  expect(queue.currentProgress(familyId)).toBeCloseTo(66.7, 1);
  expect(queue.currentActiveState(familyId)).toBe(0);
  report(queue, second, video, 3);
  report(queue, second, video, 3);
  expect(codes).toEqual([4, 1, 2]);
  expect(ends).toEqual([[familyId, 2]]);
  expect(queue.currentActiveState(familyId)).toBe(2);
});

test('a run with failures takes them up again, alone or with new moments', async () => {
  const familyId = crypto.randomUUID();
  const [a, b, c] = [buildPhoto('/a', 0), buildPhoto('/b', 0), buildPhoto('/c', 0)];
  const first = buildMoment(familyId, '1', [a]);
  const second = buildMoment(familyId, '2', [b]);
  const third = buildMoment(familyId, '3', [c]);
  const { queue, ends } = await open(familyId, first, second, third);
  queue.addMomentItem(first);
  queue.addMomentItem(second);
  report(queue, first, a, -1);
  report(queue, second, b, -1);
  expect(ends.splice(0)).toEqual([[familyId, 1]]);
  expect(queue.currentFailList(familyId)).toEqual(['/a', '/b']);

  queue.retryActiveMoment(first);
  expect(queue.currentUploadingRecordIdList(familyId)).toEqual(['/a']);
  report(queue, first, a, 3);
  expect(ends.splice(0)).toEqual([[familyId, 1]]);

  queue.addMomentItem(third);
  queue.retryActiveItem(familyId);
  expect(queue.currentUploadingRecordIdList(familyId)).toEqual(['/b', '/c']);
  report(queue, third, c, 3);
  expect(ends).toEqual([]);
  queue.deleteMomentItemList(familyId, [second]);
  expect(ends).toEqual([[familyId, 2]]);
});

test('what is tried again is still to be uploaded after a restart', async () => {
  const familyId = crypto.randomUUID();
  const moment = buildMoment(familyId, '1', [buildPhoto('/a', -1)]);
  const { queue } = await open(familyId, moment);
  queue.addMomentItem(moment);
  queue.retryActiveItem(familyId);
  await settle(familyId, 0);

  const model = new MomentModel(familyId);
  await model.loadFromDatabase();
  const next = start(model).queue;
  await next.loadFromDatabase();
  next.countMoments(familyId);
  expect(next.currentUploadingRecordIdList(familyId)).toEqual(['/a']);
});

test.each([
  ['uploaded', 3, 2],
  ['failed', -1, 1],
])('what was %s during a hand-over ends the run after it', async (_, state, active) => {
  const familyId = crypto.randomUUID();
  const photo = buildPhoto('/a', 0);
  const moment = buildMoment(familyId, '1', [photo]);
  const { queue, ends } = await open(familyId, moment);
  queue.addMomentItem(moment);
  queue.startUpload();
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
    await settle(family.familyId, 0);
    return family;
  };
  const photo = buildPhoto('/b', 0);
  const [a, b] = [await begin(buildPhoto('/a', 0)), await begin(photo)];
  // Its result has come, but the app was killed before it was counted.
  Object.assign(photo.uploadInfo ?? {}, { state: 3 });

  const { queue, ends } = start(a.model, b.model);
  await queue.loadFromDatabase();
  expect(queue.currentProgress(a.familyId)).toBe(-1);
  for (const { familyId } of [a, b]) queue.countMoments(familyId);
  expect(queue.currentUploadingRecordIdList(a.familyId)).toEqual(['/a']);
  expect(ends).toEqual([[b.familyId, 2]]);
  await settle(b.familyId, 2);
});

test('a run that can not be written goes on all the same, and is written later', async () => {
  const familyId = crypto.randomUUID();
  const photo = buildPhoto('/a', 0);
  const first = buildMoment(familyId, '1', [photo]);
  const second = buildMoment(familyId, '2', [buildPhoto('/b', 0)]);
  const { queue, ends } = await open(familyId, first, second);
  await queue.loadFromDatabase();
  const makeRoom = await refuseRows('moment_queue', 'moment_queue');
  queue.addMomentItem(first);
  await expect.poll(takeErrors).toHaveLength(1);
  await makeRoom();
  report(queue, first, photo, 3);
  expect(ends).toEqual([[familyId, 2]]);
  await settle(familyId, 2);

  queue.addMomentItem(second);
  await settle(familyId, 0);
  expect(queue.loadActiveItem(familyId)?.momentList).toEqual([second.momentId]);
});

test('a pause lets the screen sleep, and holds for runs that begin meanwhile', async () => {
  const users = new Set<string>();
  vi.spyOn(wakeLock, 'enable').mockImplementation((user) => users.add(user));
  vi.spyOn(wakeLock, 'disable').mockImplementation((user) => users.delete(user));
  const [photo, other] = [buildPhoto('/a', 0), buildPhoto('/b', 0)];
  const familyId = crypto.randomUUID();
  const moment = buildMoment(familyId, '1', [photo, other]);
  const { queue } = await open(familyId, moment);
  queue.setActiveNotifyState(familyId, 3);
  expect(queue.currentActiveState(familyId)).toBe(2);
  queue.addMomentItem(moment);
  expect(queue.currentActiveState(familyId)).toBe(3);
  queue.setActiveNotifyState(familyId, 0);
  report(queue, moment, photo, 1);
  expect(users.size).toBe(1);
  queue.setActiveNotifyState(familyId, 4);
  report(queue, moment, photo, 3);
  expect(users.size).toBe(0);
  queue.setActiveNotifyState(familyId, 0);
  report(queue, moment, other, 1);
  expect(users.size).toBe(1);
  zqAccountPlugin.changes.notify();
  expect(users.size).toBe(0);
  report(queue, moment, other, 1);
  report(queue, moment, other, 3);
  expect(users.size).toBe(0);
});
