import { fork } from 'node:child_process';
import { once } from 'node:events';
import { writeFileSync } from 'node:fs';
import sharp from 'sharp';
import { expect, test } from 'vitest';
import { measureMedia } from './measure_media';
import { getTestPath } from './test_album';
import { takePhoto, takeVideo } from './test_media';

/** A list that names a video outside. */
async function listVideo() {
  const path = getTestPath('other.mp4');
  writeFileSync(path, await takeVideo());
  return `#EXTM3U\n#EXT-X-TARGETDURATION:1\n#EXTINF:1,\n${path}\n#EXT-X-ENDLIST\n`;
}

/** A WebP picture of a hundred thousand frames. To count them takes the square of that. */
async function forgeAnimation() {
  const frames = { width: 1, height: 2, pageHeight: 1, channels: 3 } as const;
  const picture = await sharp(Buffer.from([0, 0, 0, 9, 9, 9]), { raw: frames })
    .webp()
    .toBuffer();
  const last = picture.subarray(picture.lastIndexOf('ANMF'));
  const animation = Buffer.concat([picture, ...Array(1e5).fill(last)]);
  animation.writeUInt32LE(animation.length - 8, 4);
  return animation;
}

/** Two kilobytes that describe twenty million frames. */
async function forgeVideo() {
  const numbers = (...values: number[]) => Buffer.from(Uint32Array.from(values).buffer).swap32();
  const box = (type: string, ...parts: Buffer[]) => {
    const content = Buffer.concat(parts);
    return Buffer.concat([numbers(content.length + 8), Buffer.from(type), content]);
  };
  const track = box('tfhd', numbers(0x20038, 1, 1, 1, 0));
  const frames = box('trun', numbers(0, 2 ** 20));
  const fragment = box('moof', box('traf', track, frames));
  const video = await takeVideo({ fastStart: 'fragmented' });
  return Buffer.concat([video, ...Array(20).fill(fragment)]);
}

test.each([
  ['image/jpeg', takePhoto, { width: 48, height: 64 }],
  ['video/mp4', takeVideo, { width: 48, height: 64, duration: 1000 }],
  [
    'video/mp4',
    () => takeVideo({ fastStart: 'fragmented' }),
    { width: 48, height: 64, duration: 1000 },
  ],
  ['video/mp4', takePhoto, {}],
  ['video/mp4', listVideo, {}],
  ['image/jpeg', takeVideo, {}],
])('%s is measured as one sees it', async (type, take, measures) => {
  const path = getTestPath('media');
  writeFileSync(path, await take());
  expect(await measureMedia(path, type, '')).toEqual(measures);
});

test.each([
  ['video/mp4', forgeVideo],
  ['image/webp', forgeAnimation],
])(
  '%s that would take a minute is not measured, and nobody else waits for it',
  async (type, forge) => {
    const path = getTestPath('media');
    writeFileSync(path, await forge());
    let turns = 0;
    const timer = setInterval(() => (turns += 1), 10);
    expect(await measureMedia(path, type, '')).toEqual({});
    clearInterval(timer);
    expect(turns).toBeGreaterThan(20);
  },
);

// An orderly exit would wait for the picture.
test.skipIf(process.platform === 'win32')(
  'what reads a picture ends with the server, at once',
  async () => {
    const path = getTestPath('media');
    writeFileSync(path, await forgeAnimation());
    const reader = fork(new URL('./picture_program.js', import.meta.url));
    await once(reader, 'message');
    reader.send({ path });
    reader.disconnect();
    expect(await once(reader, 'exit')).toEqual([null, 'SIGKILL']);
  },
);
