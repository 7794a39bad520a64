import { readFile } from 'node:fs/promises';
import {
  BufferTarget,
  EncodedPacket,
  EncodedVideoPacketSource,
  type IsobmffOutputFormatOptions,
  Mp4OutputFormat,
  Output,
} from 'mediabunny';
import sharp from 'sharp';

const size = { width: 64, height: 48 };

/** Where all of these were taken. Their files say so. */
export const place = 'Shanghai';

/** By a phone that was held upright. */
export function takePhoto() {
  return sharp({ create: { ...size, channels: 3, background: 'red' } })
    .withExif({ IFD0: { ImageDescription: place } })
    .withMetadata({ orientation: 6 })
    .jpeg()
    .toBuffer();
}

/** By an iPhone, with a film of the moment. */
export async function takeHeic() {
  const film = `____mpvd ${place}`;
  const box = Buffer.from(film);
  box.writeUInt32BE(box.length);
  return Buffer.concat([await readFile(new URL('./test_photo.heic', import.meta.url)), box]);
}

/** Some seconds of a phone that was held upright, a frame for each. Nobody will play it. */
export async function takeVideo(options?: IsobmffOutputFormatOptions, seconds = 1) {
  const target = new BufferTarget();
  const output = new Output({ format: new Mp4OutputFormat(options), target });
  const source = new EncodedVideoPacketSource('vp9');
  output.addVideoTrack(source, { rotation: 90 });
  output.setMetadataTags({ title: place });
  await output.start();
  for (let second = 0; second < seconds; second += 1) {
    await source.add(new EncodedPacket(new Uint8Array(9), 'key', second, 1), {
      decoderConfig: { codec: 'vp09.00.10.08', codedWidth: size.width, codedHeight: size.height },
    });
  }
  await output.finalize();
  return Buffer.from(target.buffer ?? new ArrayBuffer());
}
