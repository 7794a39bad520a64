import { expect, test } from 'vitest';
import { files } from '../../src/platform/files';
import type { UploadRequest } from '../../src/platform/host_api/upload_channel';
import { findFile, type MediaFiles } from './find_file';

/** Has one video, by its path and by its identifier, and lists another one whose file is gone. */
const gallery = {
  find: (path: string) =>
    ['/media/video', 'id', '/media/lost'].includes(path)
      ? { path, mimeType: 'video/mp4' }
      : undefined,
  getFileToSend: async ({ path }) =>
    path === '/media/lost' ? files.open(path) : new File(['video'], ''),
  getCoverToSend: async ({ path }) =>
    path === '/media/lost' ? files.open(path) : new File(['cover'], ''),
} as MediaFiles;

const cover = { ext_info: { is_video_cover: true } };
const ios = { local_identity: 'id', is_iCloud: true };
const cached = { file_path: '/Library/Caches/made.jpg', is_iCloud: false };

test.each<[string | undefined, object]>([
  ['video', { file_path: '/media/video' }],
  ['cover', { file_path: '/media/video', ...cover }],
  ['made', { file_path: '/media/video', ...cover, video_cover_file_path: '/temporary/made.jpg' }],
  ['cover', { file_path: '/media/video', ...cover, video_cover_file_path: '/temporary/gone.jpg' }],
  ['made', { file_path: '/temporary/made.jpg' }],
  [undefined, { file_path: '/media/gone' }],
  [undefined, { file_path: '/media/gone', ...cover }],
  [undefined, { file_path: '/media/lost' }],
  [undefined, { file_path: '/media/lost', ...cover }],
  ['video', { file_path: '', ...ios }],
  ['cover', { file_path: '', ...ios, ...cover }],
  ['made on iOS', { ...ios, ...cached }],
  ['made on iOS', { ...ios, ...cached, file_path: '/container/Library/Caches/made.jpg', ...cover }],
  ['video', { ...ios, ...cached, file_path: '/Library/Caches/gone.jpg' }],
  [undefined, { file_path: '', ...ios, local_identity: 'gone' }],
])('finds %s for %o', async (content, request) => {
  await files.write('/temporary/made.jpg', 'made');
  await files.write('/container/Library/Caches/made.jpg', 'made on iOS');
  const photo = { ext_info: { is_video_cover: false }, ...request } as UploadRequest;
  expect(await (await findFile(gallery, photo))?.file.text()).toBe(content);
});
