import { beforeEach, expect, test, vi } from 'vitest';
import { TestServer } from '../../family/test_server';
import { deletedIds } from '../../feed/deleted_ids';
import { UploadState } from '../../platform/host_api/upload_channel';
import { takeErrors } from '../../platform/test_errors';
import { ULog } from '../../shell/plugins/ulog';
import { MomentControllerManager } from '../cards/moment_controller_manager';
import { FeedItem, MomentStatus } from '../feed_item';
import { FeedItemWrapper } from '../published/feed_item_wrapper';
import { buildMoment, buildPhoto, refuseRows } from '../stores/test_moments';
import { QivUploader } from '../upload/qiv_uploader';
import { deleteFeedItemMedia, editFeedMoment } from './edit_feed_moment';
import { MomentEvent, momentNotifier } from './moment_notifier';
import { findMomentModel, openMomentModel } from './moment_stores';

const { Uploaded } = UploadState;

const edit = 'PATCH /1/vog/moment/edit';

let server: TestServer;
let familyId: string;

beforeEach(() => {
  vi.spyOn(console, 'info').mockReturnValue();
  vi.spyOn(ULog, 'i').mockReturnValue();
  vi.spyOn(QivUploader, 'createUploadList').mockResolvedValue();
  vi.spyOn(QivUploader, 'resumeUploads').mockResolvedValue(undefined);
  vi.spyOn(QivUploader, 'deleteUpload').mockResolvedValue();
  deletedIds.clear();
  server = new TestServer();
  familyId = crypto.randomUUID();
});

const photo = { index: 0, src_file_type: 1, client_id: 'dad/1', fid: 'p', width: 4, height: 3 };
const cover = { index: 4, src_file_type: 3, client_id: 'dad/2', fid: 'c' };
const video = { index: 4, fid: 'v', length: 3000 };

/** A moment of another phone, as the server shows it. */
const createCard = (more = {}) => ({
  id: '1',
  family_id: familyId,
  status: MomentStatus.complete,
  rank: '7',
  publish_time: 7,
  content: '早安',
  thumbnails: [photo, cover],
  videos: [video],
  ...more,
});

/** The moment under edit, with a new photo on top. */
function addPhoto() {
  const wrapper = new FeedItemWrapper(familyId, FeedItem.fromJson(createCard()));
  const media = buildPhoto('/new');
  wrapper.addOrReplaceLocalMedia([media]);
  wrapper.mediaWrappers.reverse();
  return { wrapper, media };
}

const getCopy = () => findMomentModel(familyId)?.getMomentItem('1');

test('a new photo is stored, then published, then uploaded', async () => {
  const { wrapper, media } = addPhoto();
  wrapper.content = '晚安';
  server.answers[edit] = () => {
    const [open] = findMomentModel(familyId)?.getOpenMomentItems() ?? [];
    expect(open?.medias.at(-1)).toBe(media);
    const added = { index: 9, src_file_type: 1, client_id: media.clientId };
    const thumbnails = [added, cover, photo];
    return {
      status: 200,
      data: createCard({ content: '晚安', thumbnails, status: MomentStatus.preCreated }),
    };
  };
  expect(await editFeedMoment(wrapper)).toMatchObject({
    content: '晚安',
    status: MomentStatus.preCreated,
  });

  const [{ body, query } = {}] = server.requests;
  expect(query).toMatchObject({ family_id: familyId, moment_id: '1' });
  const { client_id: _, ...kept } = photo;
  expect(JSON.parse(String(body))).toEqual({
    moment_time: 7,
    content: {
      text: '晚安',
      files: [
        { index: 5, src_file_type: 1, client_id: media.clientId },
        { index: 4, src_file_type: 3, fid: 'v', length: 3000, poster_fid: 'c' },
        kept,
      ],
    },
  });
  expect(getCopy()).toMatchObject({ momentContent: '晚安', familyId });
  expect(getCopy()?.medias.map((media) => media.feedMediaIndex)).toEqual([undefined, 4, 0]);
  expect(media.serverIndex).toBe(9);
  expect(QivUploader.createUploadList).toHaveBeenCalledWith([getCopy()], { pauseUpload: true });
});

test.each([
  ['refuses', { status: 403, code: 403 }, false],
  ['calls the moment deleted', { status: 410, code: 410 }, false],
  ['gives no answer', undefined, true],
  ['is in trouble', () => Response.json({ code: 500 }, { status: 500 }), true],
])('when the server %s, is the new photo still to be uploaded?', async (_, answer, isOpen) => {
  server.answers[edit] = answer;
  const { wrapper } = addPhoto();
  expect(await editFeedMoment(wrapper)).toBeUndefined();
  expect(findMomentModel(familyId)?.getOpenMomentItems()).toHaveLength(Number(isOpen));
  expect(Boolean(getCopy())).toBe(isOpen);
});

test('a refusal takes back no photo that the server may have from an earlier try', async () => {
  const { wrapper, media } = addPhoto();
  for (const answer of [undefined, { status: 403, code: 403 }]) {
    server.answers[edit] = answer;
    expect(await editFeedMoment(wrapper)).toBeUndefined();
  }
  expect(getCopy()?.medias).toContain(media);
});

test('a photo for which the phone has no room is not announced', async () => {
  const model = await openMomentModel(familyId);
  const makeRoom = await refuseRows(`moment_${familyId}`, 'moment');
  expect(await editFeedMoment(addPhoto().wrapper)).toBeUndefined();
  expect(takeErrors()).toHaveLength(1);
  await makeRoom();
  expect(server.requests).toEqual([]);
  expect(model.hasMomentItems()).toBe(false);
});

test("the phone's copy loses what the family has removed", async () => {
  const own = ['a', 'b'].map((name, index) =>
    Object.assign(buildPhoto(name, Uploaded), { clientId: `me/${name}`, serverIndex: index }),
  );
  const images = own.map(({ clientId, serverIndex }) => ({
    ...photo,
    index: serverIndex,
    client_id: clientId,
  }));
  const card = FeedItem.fromJson(createCard({ thumbnails: images }));
  const model = await openMomentModel(familyId);
  const copy = buildMoment(familyId, '1', own);
  await model.addMomentList([copy]);
  server.answers[edit] = { status: 200, data: createCard({ thumbnails: images.slice(1) }) };
  await deleteFeedItemMedia(card, 0);
  expect(JSON.parse(String(server.requests[0]?.body)).content.files).toHaveLength(1);
  expect(copy.medias).toEqual([own[1]]);
  expect(QivUploader.deleteUpload).toHaveBeenCalledWith([own[0]]);
});

test.each([
  ['9 7 5', '6', '9 6 5', false, undefined],
  ['9 7 5', '12', '9 5', true, undefined],
  ['9 7 5', '2', '9 5', false, MomentEvent.LOAD_MORE_DATA],
  ['7', '12', '', false, MomentEvent.REQUEST_CLEAN_DATA],
])('among the cards %s, one that moves to %s leaves %s, outdated: %s', async (...row) => {
  const [ranks, rank, left, isOutdated, code] = row;
  const cards = ranks
    .split(' ')
    .map((rank) => FeedItem.of({ id: rank === '7' ? '1' : rank, rank, recoTime: 1 }));
  await MomentControllerManager.insertCard(familyId, cards);
  const codes: number[] = [];
  const end = momentNotifier.subscribe((event) => codes.push(event.code));
  server.answers[edit] = { status: 200, data: createCard({ rank }) };
  await editFeedMoment(new FeedItemWrapper(familyId, FeedItem.fromJson(createCard())));
  const read = async () => {
    const cards = await MomentControllerManager.getCacheItems(familyId);
    const [top] = cards;
    return [cards.map(({ rank }) => rank).join(' '), Boolean(top && !top.recoTime)];
  };
  await expect.poll(read).toEqual([left, isOutdated]);
  await expect.poll(() => codes).toEqual([MomentEvent.ON_MOMENT_EDIT, ...(code ? [code] : [])]);
  end();
});
