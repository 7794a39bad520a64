/*
 * Tests the gallery in a real browser, with its files, locks, painters and decoders. Most tests
 * make a Gallery, pick a media from its list by some trait, and compare the files and pictures
 * they get with what the list says of it. The expected counts, 299 after a deletion and 301 after
 * an import, start from the 300 samples of an empty storage, so a test must not find what another
 * has left there.
 */
import {
  BufferTarget,
  EncodedPacket,
  EncodedVideoPacketSource,
  Mp4OutputFormat,
  Output,
} from 'mediabunny';
import { expect, test } from 'vitest';
import { files } from '../../src/platform/files';
import { Gallery } from './gallery';
import { readFile } from './read_file';

/** 4 by 2 pixels, to be turned to the right, taken in the west by a clock two hours ahead. */
const turnedPhoto =
  '/9j/4QFiRXhpZgAASUkqAAgAAAAHABIBAwABAAAABgAAABoBBQABAAAAYgAAABsBBQABAAAAagAAACgBAwABAAAAAgAAABMCAwABAAAAAQAAAGmHBAABAAAAcgAAACWIBAABAAAA9AAAAAAAAAA4YwAA6AMAADhjAADoAwAACAAAkAcABAAAADAyMTADkAIAFAAAAOAAAAARkAIABwAAANgAAAABkQcABAAAAAECAwAAoAcABAAAADAxMDABoAMAAQAAAP//AAACoAQAAQAAAAQAAAADoAQAAQAAAAIAAAAAAAAAKzAyOjAwAAAyMDIxOjA2OjAxIDEwOjE1OjAwAAQAAQACAAIAAABOAAAAAgAFAAMAAABCAQAAAwACAAIAAABXAAAABAAFAAMAAAAqAQAAAAAAAA0AAAABAAAADwAAAAEAAAAAAAAAAQAAADQAAAABAAAAHgAAAAEAAAAAAAAAAQAAAP/bAEMAKBweIx4ZKCMhIy0rKDA8ZEE8Nzc8e1hdSWSRgJmWj4CMiqC05sOgqtqtiozI/8va7vX///+bwf////r/5v3/+P/bAEMBKy0tPDU8dkFBdviljKX4+Pj4+Pj4+Pj4+Pj4+Pj4+Pj4+Pj4+Pj4+Pj4+Pj4+Pj4+Pj4+Pj4+Pj4+Pj4+Pj4+P/AABEIAAIABAMBEQACEQEDEQH/xAAUAAEAAAAAAAAAAAAAAAAAAAAD/8QAFBABAAAAAAAAAAAAAAAAAAAAAP/EABUBAQEAAAAAAAAAAAAAAAAAAAME/8QAFBEBAAAAAAAAAAAAAAAAAAAAAP/aAAwDAQACEQMRAD8AUC5//9k=';

/**
 * Joined to a text because toBe compares arrays by identity, but texts by their content.
 */
const hash = async (file: Blob) =>
  new Uint8Array(await crypto.subtle.digest('SHA-256', await file.arrayBuffer())).join();

/** The colours of a picture, as a few large pixels. */
async function sample(picture: Blob) {
  const context = new OffscreenCanvas(8, 8).getContext('2d');
  if (!context) throw new Error('There is nothing to draw on');
  context.imageSmoothingQuality = 'high';
  context.drawImage(await createImageBitmap(picture), 0, 0, 8, 8);
  // Gives 256 numbers: four channels for each of 64 pixels.
  return [...context.getImageData(0, 0, 8, 8).data];
}

test('a sample is drawn once, in the size that is listed, and is gone for good when deleted', async () => {
  const gallery = new Gallery();
  const [photo] = gallery.medias;
  if (!photo) throw new Error('The gallery is empty');
  // Both ask before the file exists. The lock on its path lets the second wait and then open what
  // the first has written.
  const drawn = await Promise.all([gallery.getFile(photo), gallery.getFile(photo)]);
  const [bytes, same] = await Promise.all(drawn.map(hash));
  expect(same).toBe(bytes);
  const { width, height } = photo;
  expect(await createImageBitmap(drawn[0])).toMatchObject({ width, height });
  // Another phone draws it anew.
  expect(await hash(await gallery.drawPicture(photo, Math.max(width, height)))).toBe(bytes);

  // Two newer photos push the sample to index 2, so deleting three takes both of them and one
  // sample: 300 - 1 = 299.
  gallery.takeChildPhotos(2);
  expect([...gallery.medias][2]).toEqual(photo);
  await gallery.deleteNewest(3);
  // The new gallery reads its list from the storage, which shows that the deletion was kept and
  // not only made in memory.
  for (const each of [gallery, new Gallery()]) {
    expect(each.count).toBe(299);
    expect(each.medias).toHaveLength(299);
    expect(each.find(photo.path)).toBeUndefined();
    await expect(each.getFile(photo)).rejects.toThrow(photo.path);
  }
  await expect(files.open(photo.path)).rejects.toThrow();
});

test('a photo that is stored on its side is shown upright', async () => {
  const gallery = new Gallery();
  const photo = [...gallery.medias].find(({ orientation }) => orientation);
  if (!photo) throw new Error('All samples are stored upright');
  const file = await gallery.getFile(photo);
  expect(await readFile(file, true)).toMatchObject({
    width: photo.width,
    height: photo.height,
    orientation: 90,
  });

  // The browser turns the file upright by its EXIF data while decoding, so it must look like the
  // picture that was drawn upright. Shrinking both to 8 by 8 evens out the traces of compression;
  // a mean difference below 5 of 255 allows for the rest.
  const shown = await sample(file);
  const expected = await sample(await gallery.drawPicture(photo, 512));
  const differences = shown.map((value, index) => Math.abs(value - (expected[index] ?? 0)));
  const sum = differences.reduce((sum, difference) => sum + difference, 0);
  expect(sum / differences.length).toBeLessThan(5);
});

test('the gallery holds as many as it is told, also when the phone has taken some', async () => {
  const gallery = new Gallery();
  gallery.takeChildPhotos(3);
  // With three photos taken, 5 means these and two samples, 2 means the two newest of them and no
  // sample, and 0 leaves nothing.
  for (const count of [5, 2, 0]) {
    await gallery.setCount(count);
    expect([gallery.count, gallery.medias.length]).toEqual([count, count]);
  }
});

test('a video plays with its sound as long as it says, and begins with its cover', async () => {
  const gallery = new Gallery();
  const video = [...gallery.medias].find(({ duration }) => duration === 150_000);
  if (!video) throw new Error('There is no long video');
  const file = await gallery.getFile(video);
  const player = document.createElement('video');
  player.src = URL.createObjectURL(file);
  player.currentTime = 149;
  // Above 1 the player has a frame for its current position, so the video can be decoded up to its
  // last second.
  await expect.poll(() => player.readyState).toBeGreaterThan(1);
  expect(player.duration).toBeCloseTo(150, 1);
  expect(player).toMatchObject({ videoWidth: video.width, videoHeight: video.height });
  // Serves only to decode, so a length of one frame is enough: nothing is rendered with it.
  const listener = new OfflineAudioContext(1, 1, 48_000);
  const sound = await listener.decodeAudioData(await file.arrayBuffer());
  expect(sound.duration).toBeCloseTo(150, 1);
  expect(sound.getChannelData(0).some((sample) => sample > 0.1)).toBe(true);
  const cover = await createImageBitmap(await gallery.getCoverToSend(video));
  expect(cover).toMatchObject({ width: video.width, height: video.height });
});

test('an upload leaves no file of a photo behind, and sends the same bytes each time', async () => {
  const gallery = new Gallery();
  const photo = [...gallery.medias].find(({ motif }) => motif?.place === 'birthday');
  if (!photo) throw new Error('Nobody has a birthday');
  const sent = await gallery.getFileToSend(photo);
  await expect(files.open(photo.path)).rejects.toThrow();
  expect(await hash(await gallery.getFileToSend(photo))).toBe(await hash(sent));
  // This one is drawn by the app's painter and the two before by that for uploads, so both have to
  // agree to the byte.
  expect(await hash(await gallery.getFile(photo))).toBe(await hash(sent));
});

test('the app waits for no upload, not even for one of the same photo', async () => {
  const gallery = new Gallery();
  // A photo just taken has no file yet, so getFile really has to draw it.
  gallery.takeChildPhotos(1);
  const [photo] = gallery.medias;
  const video = [...gallery.medias].find(({ duration }) => duration === 40_000);
  if (!video || !photo) throw new Error('There is nothing to upload');
  let isSent = false;
  // Both start at once, and the video gets the lock for uploads first. The photo's upload waits
  // behind it, without holding the lock on the photo's path that getFile needs. The test relies on
  // 40 seconds of video taking longer to make than one photo.
  const uploads = [video, photo].map(async (media) => {
    await gallery.getFileToSend(media);
    isSent = true;
  });
  await gallery.getFile(photo);
  expect(isSent).toBe(false);
  // Keeps the uploads from running on into the next test, and lets it fail if one of them does.
  await Promise.all(uploads);
});

test('a photo from the computer was taken when, where and how its EXIF data say', async () => {
  const gallery = new Gallery();
  const bytes = Uint8Array.from(atob(turnedPhoto), (letter) => letter.charCodeAt(0));
  const photo = new File([bytes], 'a.jpg', { type: 'image/jpeg', lastModified: 5 });
  // Name and modification time make up the path, so the second import replaces the first entry and
  // the count rises by one only.
  for (const _ of ['once', 'again']) await gallery.importFile(photo);
  await expect(gallery.importFile(new File(['?'], 'notes.txt'))).rejects.toThrow();

  expect(gallery.count).toBe(301);
  // The list has the newest first, and a photo of 2021 comes after the samples.
  const media = [...gallery.medias].at(-1);
  expect(media).toMatchObject({
    width: 2,
    height: 4,
    orientation: 90,
    latitude: 52.5,
    longitude: -13.25,
    dateAdded: Date.parse('2021-06-01T10:15:00+02:00'),
    dateModified: Date.parse('2021-06-01T10:15:00+02:00'),
  });
  if (!media) return;
  expect(await hash(await gallery.getFile(media))).toBe(await hash(photo));
  // The upright picture is 2 by 4, so a longest side of 2 halves it.
  expect(await createImageBitmap(await gallery.drawPicture(media, 2))).toMatchObject({
    width: 1,
    height: 2,
  });

  // Of a picture that was scanned in, the date and its zone stand under the next numbers.
  const scanned = bytes.map((byte, at) =>
    [0x03, 0x11].includes(byte) && bytes[at + 1] === 0x90 ? byte + 1 : byte,
  );
  const { dateTaken } = media;
  // The file claims to be image/heif, yet image/jpeg is expected: the type has to come from the
  // bytes.
  expect(await readFile(new File([scanned], '', { type: 'image/heif' }), true)).toMatchObject({
    dateTaken,
    mimeType: 'image/jpeg',
  });
});

test('the phone takes photos that are cut off, and videos that the browser can not decode', async () => {
  const gallery = new Gallery();
  const [sample] = gallery.medias;
  const photo = sample && (await gallery.drawPicture(sample, 100));
  // Hides the imported files inside this test.
  const files = [
    new File([photo?.slice(0, photo.size / 2) ?? ''], 'a\\b.jpg', { type: 'image/jpeg' }),
    new File([await createHevcVideo()], 'new.mp4', { type: 'video/mp4' }),
  ];
  for (const file of files) {
    // The new media is found by its id, since its place in the list depends on its date.
    const others = new Set([...gallery.medias].map(({ id }) => id));
    await gallery.importFile(file);
    const media = [...gallery.medias].find(({ id }) => !others.has(id));
    if (!media) throw new Error(`The phone lacks "${file.name}"`);
    const { width, height } = media;
    expect((await gallery.getFileToSend(media)).size).toBe(file.size);
    // Even without a picture that can be decoded in full, the cover must have the size that the
    // list gives.
    expect(await createImageBitmap(await gallery.getCoverToSend(media))).toMatchObject({
      width,
      height,
    });
  }
});

/** One picture, or what stands for it: nobody here can decode it. */
async function createHevcVideo() {
  const target = new BufferTarget();
  const output = new Output({ format: new Mp4OutputFormat(), target });
  const video = new EncodedVideoPacketSource('hevc');
  output.addVideoTrack(video);
  await output.start();
  const decoderConfig = {
    codec: 'hvc1.1.6.L93.B0',
    codedWidth: 32,
    codedHeight: 16,
    description: new Uint8Array(23),
  };
  // The muxer learns the codec's details from the config that comes with the first packet.
  await video.add(new EncodedPacket(new Uint8Array(8), 'key', 0, 1), { decoderConfig });
  await output.finalize();
  // The buffer is null until finalize is through.
  return target.buffer ?? '';
}
