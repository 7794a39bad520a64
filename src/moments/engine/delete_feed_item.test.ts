import { beforeEach, expect, test, vi } from 'vitest';
import { TestServer } from '../../family/test_server';
import { deletedIds } from '../../feed/deleted_ids';
import { UploadState } from '../../platform/host_api/upload_channel';
import { ULog } from '../../shell/plugins/ulog';
import { MomentControllerManager } from '../cards/moment_controller_manager';
import { FeedItem, MomentStatus } from '../feed_item';
import { buildMoment, buildPhoto } from '../stores/test_moments';
import { QivUploader } from '../upload/qiv_uploader';
import { deleteFeedItem, discardCurrentMomentQueue } from './delete_feed_item';
import { momentQueue, openMomentModel } from './moment_stores';

const { Started, Uploaded, Failed } = UploadState;

const withdraw = 'DELETE /1/vog/moment/multi/del';

let server: TestServer;

beforeEach(() => {
  vi.spyOn(console, 'info').mockReturnValue();
  vi.spyOn(ULog, 'i').mockReturnValue();
  vi.spyOn(QivUploader, 'deleteUpload').mockResolvedValue();
  deletedIds.clear();
  server = new TestServer();
});

/** A family whose run has these moments, each with its own photo and the state of that. */
async function startRun(states: Record<string, number>) {
  const familyId = crypto.randomUUID();
  const model = await openMomentModel(familyId);
  const moments = Object.entries(states).map(([id, state]) => {
    const photo = Object.assign(buildPhoto(`/${id}`, state), { clientId: `me/${id}` });
    return buildMoment(familyId, id, [photo]);
  });
  await model.addMomentList(moments);
  for (const moment of moments) momentQueue.addMomentItem(moment);
  const cards = moments.map(({ momentId: id }) => FeedItem.of({ id, rank: id }));
  await MomentControllerManager.insertCard(familyId, cards);
  const read = async () => [
    model.getMomentItems().map(({ momentId }) => momentId),
    momentQueue.currentMomentItemList(familyId).map(({ momentId }) => momentId),
    (await MomentControllerManager.getCacheItems(familyId)).map(({ id }) => id),
  ];
  return { familyId, read };
}

test.each([
  [{ status: 200, code: 0 }, true, []],
  [undefined, false, ['a']],
])('a moment leaves the phone once the server answers %j', async (answer, isGone, left) => {
  server.answers['DELETE /1/vog/moment'] = answer;
  const { familyId, read } = await startRun({ a: Failed });
  expect(await deleteFeedItem(familyId, 'a')).toBe(isGone);
  expect(await read()).toEqual([left, left, left]);
});

test('a stopped backup takes back what it was still to bring, and nothing else', async () => {
  const { familyId, read } = await startRun({ 1: Failed, 2: Uploaded, 3: Failed });
  server.answers[withdraw] = undefined;
  expect(await discardCurrentMomentQueue(familyId)).toBe(false);
  expect(await read()).toEqual([
    ['1', '2', '3'],
    ['1', '2', '3'],
    ['3', '2', '1'],
  ]);

  // Somebody else has a photo in the third one.
  const thumbnails = [{ index: 0, src_file_type: 1, client_id: 'dad/1', fid: 'p' }];
  const card = {
    id: '3',
    family_id: familyId,
    rank: '3',
    status: MomentStatus.complete,
    thumbnails,
  };
  server.answers[withdraw] = { status: 200, data: [card] };
  expect(await discardCurrentMomentQueue(familyId)).toBe(true);
  expect(JSON.parse(String(server.requests.at(-1)?.body))).toEqual(['1', '3']);
  expect(await read()).toEqual([['2'], [], ['3', '2']]);
  expect((await MomentControllerManager.getTopItem(familyId))?.thumbnails).toHaveLength(1);
});

test('a backup that still runs can not be stopped', async () => {
  const { familyId } = await startRun({ 1: Started });
  expect(await discardCurrentMomentQueue(familyId)).toBe(false);
  expect(server.requests).toEqual([]);
});
