/*
 * Runs `QivUploader` against a pretended phone that keeps each call in `asked` and answers with
 * one record per entry of `ids`. Records belong to uploads by their place alone, so a test sets
 * `ids` in the order of the requests before it asks for uploads. `asked` is emptied before each
 * test, but `ids` keeps its last value.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { device } from '../../platform/device';
import { UploadState } from '../../platform/host_api/upload_channel';
import { connectTestHost } from '../../platform/test_host';
import { MediaItem } from '../media/media_item';
import { MomentItem } from '../media/moment_item';
import { QivUploader } from './qiv_uploader';

const { Created, Failed } = UploadState;

interface Request {
  data: Record<string, unknown>[];
  record_ids: string[];
}

let asked: [method: string, request: Request][] = [];
/** The ids that the phone gives to the next uploads. */
let ids: string[] = [];

beforeEach(() => {
  asked = [];
  connectTestHost().handle('jux_qiv_plugin', (method, request) => {
    asked.push([method, request as Request]);
    return { data: ids.map((record_id) => ({ record_id })) };
  });
});

afterEach(() => device.change({ os: 'android' }));

function createMoment(...medias: Parameters<typeof MediaItem.of<MediaItem>>[0][]) {
  // The fraction shows that the time is cut to a whole number: 1000.5 goes out as 1000.
  const moment = new MomentItem(1000.5, 'm');
  moment.familyId = 'f';
  moment.medias = medias.map((media) => MediaItem.of(media));
  return moment;
}

const photo = { mediaType: 1, path: '/a.jpg', width: 4, height: 3, dateAdded: 9 };
const video = { mediaType: 3, path: '/b.mp4', duration: 2000 };

test('all files go out in one call, and each media gets its ids', async () => {
  const moment = createMoment(photo, video, { feedMediaIndex: 0 });
  // These go to the photo, the video's cover and the video. An empty id counts as refused, so only
  // the video itself ends as failed.
  ids = ['1', '2', ''];
  await QivUploader.createUploadList([moment, createMoment()], { pauseUpload: true });
  expect(asked).toEqual([['createUpload', expect.objectContaining({ pause: true })]]);
  const sent = asked[0]?.[1].data;
  expect(sent?.[0]).toEqual({
    source: 'vog_scan',
    file_path: '/a.jpg',
    space_id: 'f',
    parent_type: 'moment',
    parent_id: 'm',
    parent_time: 1000,
    file_type: 'image',
    ext_info: {
      is_video_cover: false,
      height: 3,
      width: 4,
      duration: 0,
      latitude: null,
      longitude: null,
      photo_time: 9,
    },
  });
  expect(sent?.slice(1)).toMatchObject([
    { file_type: 'image', ext_info: { is_video_cover: true } },
    { file_type: 'video', ext_info: { is_video_cover: false } },
  ]);
  expect(moment.medias.map(({ uploadInfo }) => uploadInfo)).toMatchObject([
    { recordId: '1', state: Created },
    { state: Failed, thumbnailUploadInfo: { recordId: '2', state: Created } },
    undefined,
  ]);

  // Only what the phone hasn't taken is asked for again.
  ids = ['3', '4'];
  // The video lacks its own id, so its cover is asked for anew as well: 3 replaces the cover's 2,
  // and the video gets 4. The second call then finds nothing lacking and sends nothing.
  await QivUploader.createUploadList([moment], { pauseUpload: false });
  await QivUploader.createUploadList([moment], { pauseUpload: false });
  expect(asked.map(([, { data }]) => data.length)).toEqual([3, 2]);

  await QivUploader.deleteUpload(moment.medias);
  // The video gives only its own id 4, not its cover's 3.
  expect(asked[2]).toEqual(['deleteUpload', { record_ids: ['1', '4'] }]);
  await QivUploader.deleteUpload([MediaItem.of(photo)]);
  expect(asked).toHaveLength(3);
});

const temporary = '/Library/Caches/brennTemp/c';

// On an iPhone a media without a copy of its original counts as lying in iCloud and keeps its own
// path. On Android a cover without a thumbnail names the video's file.
test.each<['android' | 'ios', Parameters<typeof createMoment>[0], object[]]>([
  ['android', video, [{ file_path: '/b.mp4' }, { file_path: '/b.mp4' }]],
  [
    'ios',
    { mediaType: 1, localIdentifier: 'A/1', originalMediaPath: `/app${temporary}` },
    [{ is_iCloud: false, file_path: temporary, local_identity: 'A/1' }],
  ],
  ['ios', { ...photo, localIdentifier: 'A/1' }, [{ is_iCloud: true, file_path: '/a.jpg' }]],
])('on %s the phone is told where %j lies', async (os, media, files) => {
  device.change({ os });
  // With no records in the answer the uploads end as failed, but the requests are kept all the
  // same.
  ids = [];
  await QivUploader.createUploadList([createMoment(media)], { pauseUpload: false });
  expect(asked[0]?.[1].data).toMatchObject(files);
});
