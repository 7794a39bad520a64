import { readFile } from 'node:fs/promises';
import sharp from 'sharp';
import type { Picture } from './pictures';
import { Refusal } from './requests';

/** The boxes of a HEIC file that make up its picture. Some phones hang a whole video on it. */
const pictureBoxes = ['ftyp', 'meta', 'mdat'];

/**
 * A HEIC picture, which nobody can draw here, with zeros in place of all that tells where and when it
 * was taken. Of other files there is nothing for strangers.
 */
export async function readPublicPicture(path: string): Promise<Picture> {
  const { mediaType, exif, xmp } = await sharp(path).metadata().catch(refuse);
  if (mediaType !== 'image/heic') return refuse();
  const content = await readFile(path);
  for (const tags of [exif, xmp]) {
    const start = tags ? content.indexOf(tags) : 0;
    if (start < 0) return refuse();
    content.fill(0, start, start + (tags?.length ?? 0));
  }
  for (const { type, start, end } of listBoxes(content)) {
    if (!pictureBoxes.includes(type)) content.fill(0, start, end);
  }
  return { type: mediaType, content };
}

function refuse(): never {
  throw new Refusal(404, 'The picture is for the family only');
}

/** The parts of a file that is built of boxes, each with where its content lies. */
function* listBoxes(content: Buffer) {
  for (let place = 0; place + 16 <= content.length; ) {
    const type = content.toString('latin1', place + 4, place + 8);
    const size = content.readUInt32BE(place);
    const length = size === 1 ? Number(content.readBigUInt64BE(place + 8)) : size;
    // The last one may leave it open.
    const end = length < 8 ? content.length : place + length;
    yield { type, start: place + 8, end };
    place = end;
  }
}
