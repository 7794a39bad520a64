import { readFile, stat, writeFile } from 'node:fs/promises';
import sharp from 'sharp';
import { answerServer } from './answer_server.js';

/** @import { Size } from './pictures' */

/** What can't be read in parts takes four bytes of memory for each. */
const maxPixels = 100_000_000;

/** In bytes. No phone takes larger pictures in HEIC. */
const maxHeic = 64 * 1024 * 1024;

/** The boxes of a HEIC file that make up its picture. Some phones hang a whole video on it. */
const pictureBoxes = ['ftyp', 'meta', 'mdat'];

// The server keeps what was made, and an SVG picture is nothing to draw here.
sharp.cache(false);
sharp.block({ operation: ['VipsForeignLoadSvg'] });

/**
 * As one sees it, upright.
 * @param {string} path
 */
async function measure(path) {
  return (await sharp(path).metadata()).autoOrient;
}

/**
 * Upright and never enlarged.
 * @param {string} path
 * @param {Size} size
 */
async function resize(path, { width, height, quality = 80 }) {
  // Phones save damaged pictures too, and show as much of them as there is.
  const picture = sharp(path, { failOn: 'none' });
  const { hasAlpha, format, isProgressive, ...full } = await picture.metadata();
  const isInParts = format === 'jpeg' && !isProgressive;
  if (!isInParts && full.width * full.height > maxPixels) return { isTooLarge: true };
  const { data, info } = await picture
    .autoOrient()
    .resize({ width, height, fit: 'inside', withoutEnlargement: true })
    .toFormat(hasAlpha ? 'webp' : 'jpeg', { quality })
    .toBuffer({ resolveWithObject: true });
  return { type: `image/${info.format}`, content: data };
}

/**
 * Copies a HEIC picture, which nobody can draw here, with zeros in place of all that tells where and
 * when it was taken. Of other files there is nothing for strangers.
 * @param {string} path
 * @param {string} copyPath
 */
async function copy(path, copyPath) {
  const { mediaType, exif, xmp } = await sharp(path).metadata();
  if (mediaType !== 'image/heic') throw new Error('This is another picture');
  if ((await stat(path)).size > maxHeic) throw new Error('This is more than a picture');
  const content = await readFile(path);
  for (const tags of [exif, xmp]) {
    const start = tags ? content.indexOf(tags) : 0;
    if (start < 0) throw new Error('The tags lie there in another way');
    content.fill(0, start, start + (tags?.length ?? 0));
  }
  for (const { type, start, end } of listBoxes(content)) {
    if (!pictureBoxes.includes(type)) content.fill(0, start, end);
  }
  await writeFile(copyPath, content);
  return {};
}

/**
 * The parts of a file that is built of boxes, each with where its content lies.
 * @param {Buffer} content
 */
function* listBoxes(content) {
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

answerServer((/** @type {{ path: string, size?: Size, copyPath?: string }} */ question) => {
  const { path, size, copyPath } = question;
  if (copyPath) return copy(path, copyPath);
  return size ? resize(path, size) : measure(path);
});
