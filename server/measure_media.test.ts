import { writeFileSync } from 'node:fs';
import {
  BufferTarget,
  EncodedPacket,
  EncodedVideoPacketSource,
  Mp4OutputFormat,
  Output,
} from 'mediabunny';
import sharp from 'sharp';
import { expect, test } from 'vitest';
import { measureMedia } from './measure_media';
import { getTestPath } from './test_album';

const size = { width: 64, height: 48 };

function takePhoto() {
  return sharp({ create: { ...size, channels: 3, background: 'red' } })
    .withMetadata({ orientation: 6 })
    .jpeg()
    .toBuffer();
}

/** A second of a phone that was held upright. Nobody will play it. */
async function takeVideo() {
  const target = new BufferTarget();
  const output = new Output({ format: new Mp4OutputFormat(), target });
  const source = new EncodedVideoPacketSource('vp9');
  output.addVideoTrack(source, { rotation: 90 });
  await output.start();
  await source.add(new EncodedPacket(new Uint8Array(9), 'key', 0, 1), {
    decoderConfig: { codec: 'vp09.00.10.08', codedWidth: size.width, codedHeight: size.height },
  });
  await output.finalize();
  return new Uint8Array(target.buffer ?? []);
}

/** A list that names a video outside. */
async function listVideo() {
  const path = getTestPath('other.mp4');
  writeFileSync(path, await takeVideo());
  return `#EXTM3U\n#EXT-X-TARGETDURATION:1\n#EXTINF:1,\n${path}\n#EXT-X-ENDLIST\n`;
}

test.each([
  ['image/jpeg', takePhoto, { width: 48, height: 64 }],
  ['video/mp4', takeVideo, { width: 48, height: 64, duration: 1000 }],
  ['video/mp4', takePhoto, {}],
  ['video/mp4', listVideo, {}],
  ['image/jpeg', takeVideo, {}],
])('%s is measured as one sees it', async (type, take, measures) => {
  const path = getTestPath('media');
  writeFileSync(path, await take());
  expect(await measureMedia(path, type)).toEqual(measures);
});
