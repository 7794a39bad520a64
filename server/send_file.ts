import { open } from 'node:fs/promises';
import type { FastifyReply, FastifyRequest } from 'fastify';
import type { Files, StoredFile } from './files';
import { type Picture, Pictures, type Size, type Viewer } from './pictures';
import { Refusal } from './requests';

/** More than any screen wants of a picture, in width or height. */
const maxSize = 2048;

/** What does no harm when it is opened as a page of its own. An SVG picture could run scripts. */
const harmlessType = /^(image|video|audio)\/[\w.-]+$/;

const pictures = new Pictures();

/** Answers somebody with a picture in the size that the address asks for, or with the file itself. */
export async function sendFile(
  request: FastifyRequest,
  reply: FastifyReply,
  files: Files,
  file: StoredFile,
  viewer: Viewer,
) {
  const path = files.getPath(file.fid);
  const size = keepHeight(readSize(request.url), file);
  // What can't be read here goes out as it is: some browsers know more kinds of pictures.
  const picture =
    isOther(size, file) &&
    (await pictures.resize(path, size, request.signal, viewer).catch((error) => {
      if (error instanceof Refusal) throw error;
    }));
  if (picture) return sendPicture(reply, file.fid, picture);
  if (request.signal.aborted) return undefined;
  return sendContent(request, reply, path, file);
}

/** Draws a picture for strangers, with nothing of the file but what one sees, if it can be read here. */
export async function drawPublicPicture(
  { url, signal }: FastifyRequest,
  path: string,
  uid: string,
) {
  const { width = maxSize, ...size } = readSize(url);
  const stranger = { uid, isStranger: true };
  return pictures.resize(path, { width, ...size }, signal, stranger).catch(() => undefined);
}

export function sendPicture(reply: FastifyReply, fid: string, { type, content }: Picture) {
  return setHeaders(reply, fid, type).send(content);
}

/** Answers with a file or a range of it. */
export async function sendContent(
  request: FastifyRequest,
  reply: FastifyReply,
  path: string,
  { fid, type, size }: Pick<StoredFile, 'fid' | 'type' | 'size'>,
) {
  const range = readRange(request.headers.range, size);
  if (range && range.start > range.end) {
    reply.header('Content-Range', `bytes */${size}`);
    throw new Refusal(416, 'The file has no such range');
  }
  const content = await open(path);
  setHeaders(reply, fid, type).header('Accept-Ranges', 'bytes');
  if (range) {
    const { start, end } = range;
    reply.code(206).header('Content-Range', `bytes ${start}-${end}/${size}`);
  }
  const length = range ? range.end - range.start + 1 : size;
  return reply.header('Content-Length', length).send(content.createReadStream(range));
}

/** Whatever somebody has uploaded, no browser runs what is sent with this type. */
export function setHarmlessType(reply: FastifyReply, type: string) {
  reply.header('X-Content-Type-Options', 'nosniff');
  if (harmlessType.test(type)) return reply.type(type);
  return reply.type('application/octet-stream').header('Content-Disposition', 'attachment');
}

/** An address has one content for ever. */
function setHeaders(reply: FastifyReply, fid: string, type: string) {
  return setHarmlessType(reply, type)
    .header('Cache-Control', 'private, max-age=31536000, immutable')
    .header('ETag', `"${fid}"`);
}

/** Where an address got a size twice, the last one counts. */
function readSize(url: string): Size {
  const query = new Map(new URLSearchParams(url.replace(/^[^?]*/, '')));
  const readNumber = (name: string, highest: number) => {
    const value = Number(query.get(name));
    return Number.isInteger(value) && value > 0 ? Math.min(value, highest) : undefined;
  };
  return {
    width: readNumber('width', maxSize),
    height: readNumber('height', maxSize),
    quality: readNumber('quality', 100),
  };
}

/** Phones show the middle of a panorama, which would be blurred if its width alone counted. */
function keepHeight(size: Size, { width, height }: StoredFile): Size {
  const isPanorama = width && height && width > 2 * height;
  if (!isPanorama || !size.width || size.height) return size;
  return { ...size, width: maxSize, height: Math.ceil(size.width / 2) };
}

/** Whether a picture is asked for in another way than it lies there. */
function isOther({ width = Infinity, height = Infinity, quality = 100 }: Size, file: StoredFile) {
  const isSmaller = width < (file.width ?? Infinity) || height < (file.height ?? Infinity);
  return file.type.startsWith('image/') && (isSmaller || quality < 100);
}

/** The only range that is asked for. Several at once are answered with the whole file. */
function readRange(header = '', size: number) {
  const [, first, last] = /^bytes=(\d*)-(\d*)$/.exec(header) ?? [];
  if (!first && !last) return undefined;
  if (!first) return { start: Math.max(size - Number(last), 0), end: size - 1 };
  return { start: Number(first), end: Math.min(Number(last || Infinity), size - 1) };
}
