/*
 * Runs savePhoto with the album, the toast and the writing of files replaced by spies, and follows
 * the two ways a photo takes: bytes are written to a new file first, while a file of the host goes
 * to the album by its own path. The last test checks that a failed decoding stops everything after
 * it.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { files } from '../../platform/files';
import { connectTestHost } from '../../platform/test_host';
import { JuxMediaPlugin } from '../../shell/plugins/jux_media_plugin';
import { Toast } from '../../ui/toast/toast';
import { savePhoto } from './save_photo';

const url = '/temporary/saved.png';

beforeEach(() => {
  vi.spyOn(files, 'write').mockResolvedValue();
  vi.spyOn(Toast, 'show').mockReturnValue();
});

test.each([
  [null, [['保存成功']]],
  [{ result: false }, []],
])('a photo is saved, and the album answers %j', async (answer, toasts) => {
  // savePhoto decodes the bytes before it writes them, so the test needs a real picture.
  const canvas = new OffscreenCanvas(2, 2);
  canvas.getContext('2d');
  const photo = await canvas.convertToBlob();
  vi.spyOn(files, 'open').mockResolvedValue(new File([photo], 'saved.png', { type: photo.type }));
  const save = vi.spyOn(JuxMediaPlugin, 'saveToAlbum').mockResolvedValue(answer);
  await savePhoto({ isLocal: true, url });
  // The name holds the current time, so just the ending is fixed: image/png becomes .png.
  expect(files.write).toHaveBeenCalledWith(expect.stringMatching(/\.png$/), expect.any(Blob));
  expect(save).toHaveBeenCalledOnce();
  // Only an explicit false holds the toast back; null counts as saved.
  expect(vi.mocked(Toast.show).mock.calls).toEqual(toasts);
});

test('a photo that the host has gets into the album from where it lies', async () => {
  connectTestHost().handle('host', () => 'https://host.test/1.jpg');
  const save = vi.spyOn(JuxMediaPlugin, 'saveToAlbum').mockResolvedValue(null);
  const path = '/storage/1A2B-3C4D/1.jpg';
  await savePhoto({ isLocal: true, url: path });
  expect(save).toHaveBeenCalledWith(path, true);
  expect(files.write).not.toHaveBeenCalled();
});

test('what is no photo does not get into the album', async () => {
  vi.spyOn(files, 'open').mockResolvedValue(new File(['<html>'], 'saved.png'));
  const save = vi.spyOn(JuxMediaPlugin, 'saveToAlbum').mockResolvedValue(null);
  await expect(savePhoto({ isLocal: true, url })).rejects.toThrow();
  expect(files.write).not.toHaveBeenCalled();
  expect(save).not.toHaveBeenCalled();
});
