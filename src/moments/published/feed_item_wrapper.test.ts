/*
 * Checks how an edit pairs a card's medias with the phone's own, what it counts as a change, and
 * what it hands to the phone's copy. The tests build a fresh card, copy and wrapper with
 * openMoment, so edits in one don't reach the next. They then edit the wrapper and read back its
 * lists.
 */
import { expect, test } from 'vitest';
import { MediaType } from '../../platform/host_api/gallery_channel';
import { UploadState } from '../../platform/host_api/upload_channel';
import { FeedItem } from '../feed_item';
import { ItemViewType, MediaItem } from '../media/media_item';
import { MomentItem } from '../media/moment_item';
import { FeedItemWrapper } from './feed_item_wrapper';

const { Uploaded, Failed } = UploadState;

const cover = { index: 2, src_file_type: 3, client_id: 'dad/1', fid: 'c', url: 'http://a/c' };
const photo = { index: 1, src_file_type: 1, client_id: 'mum/2', fid: 'p', url: 'http://a/p' };
const awaited = { index: 4, src_file_type: 1, client_id: 'mum/3' };
const video = { index: 2, fid: 'v', length: 3000, width: 4, height: 3, play_url: '/v' };

/** A moment of mum's phone, whose first photo somebody has removed. */
function openMoment() {
  const card = FeedItem.fromJson({
    id: '1',
    content: '早安',
    publish_time: 5,
    thumbnails: [cover, photo, awaited],
    videos: [{ index: 1 }, video],
  });
  const moment = new MomentItem(5, '1');
  const own = ['mum/1', 'mum/2', 'mum/3'].map((clientId) =>
    MediaItem.of({ clientId, mediaType: MediaType.photo, path: clientId }),
  );
  // Dad's entry has a client id but no file, so findLocalMedia passes over it although the id
  // matches the cover's.
  moment.medias = [MediaItem.of({ clientId: 'dad/1', feedMediaIndex: 2 }), ...own];
  return { own, wrapper: new FeedItemWrapper('7', card, moment) };
}

test("the phone's own medias are found whatever others have added or removed", () => {
  const { own, wrapper } = openMoment();
  const medias = wrapper.mediaWrappers;
  expect(medias.map(({ mediaItem }) => mediaItem)).toEqual([undefined, own[1], own[2]]);
  expect(medias.map(({ videoPlayUrl }) => videoPlayUrl)).toEqual(['/v', 'mum/2', 'mum/3']);

  wrapper.removeByDragDelete(2);
  wrapper.removeByDragDelete(0);
  // Without the guard for negative places, splice(-1, 1) would take out the one media that is
  // left.
  wrapper.removeByDragDelete(-1);
  expect(wrapper.mediaWrappers).toHaveLength(1);
  // The cover has been taken out too, but it has no media item to give.
  expect(wrapper.getDeletedMedia()).toEqual([own[2]]);
});

test('only what the user changes counts as a change', () => {
  const { wrapper } = openMoment();
  const more = MediaItem.of({});
  more.itemViewType = ItemViewType.addMore;
  wrapper.addOrReplaceLocalMedia([more]);
  expect(wrapper.hasModify).toBe(false);

  const [first, second, ...others] = wrapper.mediaWrappers;
  if (!first || !second) throw new Error('The moment has medias');
  // The length is the same, so only the comparison of images place by place can notice the swap.
  wrapper.mediaWrappers = [second, first, ...others];
  expect(wrapper.hasModify).toBe(true);
  wrapper.mediaWrappers = [first, second, ...others];
  expect(wrapper.hasModify).toBe(false);

  // An empty text replaces the old one; only undefined falls back to it.
  wrapper.content = '';
  expect(wrapper.hasModify).toBe(true);
  wrapper.content = undefined;
  wrapper.publishTime = 6;
  expect(wrapper.hasModify).toBe(true);
});

test('picking again keeps who stays in its place, and forgets the others', () => {
  const { wrapper } = openMoment();
  const [a, b, c] = ['a', 'b', 'c'].map((path) => MediaItem.of({ path })) as [
    MediaItem,
    MediaItem,
    MediaItem,
  ];
  wrapper.addOrReplaceLocalMedia([a, b]);
  // Moves b from the end to the front: b, the three published ones, a. The second pick then drops
  // a, leaves b there and appends c.
  wrapper.mediaWrappers.unshift(...wrapper.mediaWrappers.splice(-1));
  wrapper.addOrReplaceLocalMedia([c, b]);
  expect(wrapper.newAddedMedias).toEqual([b, c]);
  expect(wrapper.mediaWrappers[0]?.mediaItem).toBe(b);

  wrapper.removeByDragDelete(0);
  expect(wrapper.newAddedMedias).toEqual([c]);
  expect(wrapper.deletedMediaWrappers).toEqual([]);
});

test("the phone's copy gets its own medias, and records for those of other phones", () => {
  const { own, wrapper } = openMoment();
  const [record, ...others] = wrapper.mediaWrappers.map((media) => media.buildLocalMediaRecord());
  expect(others).toEqual([own[1], own[2]]);
  // The file's id, size and length come from the video, the thumbnail and its id from the cover.
  expect(record).toMatchObject({
    clientId: 'dad/1',
    feedMediaIndex: 2,
    mediaType: MediaType.video,
    duration: 3000,
    ratio: 4 / 3,
    thumbnailInfo: { thumbnail: 'http://a/c' },
    uploadInfo: { fid: 'v', state: Uploaded, thumbnailUploadInfo: { fid: 'c', state: Uploaded } },
  });

  const { feedItem } = wrapper;
  // Without the phone's copy the third image has no own media, and as it has no fid either, its
  // record counts as failed.
  const elsewhere = new FeedItemWrapper('7', feedItem).mediaWrappers[2]?.buildLocalMediaRecord();
  expect(elsewhere).toMatchObject({ feedMediaIndex: 4, uploadInfo: { fid: '', state: Failed } });
});
