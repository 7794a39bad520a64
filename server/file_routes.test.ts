/*
 * Loads files from a server that listens on a real port, and checks the size of pictures, byte
 * ranges, headers and access. `openFamily` opens the server's database a second time and adds
 * files with `Files` directly, so a test can store what it likes without uploading. `load` then
 * fetches them as a signed-in account, mama unless told otherwise.
 */
import type { AddressInfo } from 'node:net';
import { crc32 } from 'node:zlib';
import sharp from 'sharp';
import { expect, onTestFinished, test } from 'vitest';
import { encrypt } from './cipher';
import { Database } from './database';
import { Files } from './files';
import { getTestPath, openAlbum } from './test_album';

/** A server that listens, with somebody's family. What is loaded comes through the media gateway. */
async function openFamily() {
  const path = getTestPath('album.db');
  const { app, openPhone } = await openAlbum({}, path);
  const database = new Database(path);
  onTestFinished(() => database.close());
  // Has to be the folder and the database that the server uses, or `load` would not find what
  // `add` has stored.
  const files = new Files(`${path}-files`, database);
  // Port 0 lets the system choose a free one, so tests can run side by side.
  await app.listen({ host: '127.0.0.1', port: 0 });
  const { port } = app.server.address() as AddressInfo;

  const mama = await openPhone('13800000001');
  const kids = [{ nickname: '小米', borned_date: 0 }];
  const { data } = await mama.call('POST family/info', {}, { role_type: 'mother', kids });
  const add = (type: string, content: Buffer) =>
    files.add({ type, familyId: data.family_id }, content);

  const load = async (address: string, { credentials } = mama, headers = {}) => {
    const time = Math.trunc(Date.now() / 1000);
    const token = await encrypt(credentials?.secret ?? '', `time=${time}`);
    const cookie = `__uus=${credentials?.ticket}.${token};`;
    // Older addresses name a port, which may be another one today.
    const url = encodeURIComponent(`http://storage.localhost:1/files/${address}`);
    const answer = await fetch(`http://127.0.0.1:${port}/media?url=${url}`, {
      headers: { cookie, ...headers },
    });
    const content = Buffer.from(await answer.arrayBuffer());
    return { status: answer.status, headers: answer.headers, content };
  };
  return { add, load, openPhone, database };
}

// The picture is stored 400 by 200, and orientation 6 turns it to 200 by 400. A width of 100 gives
// 100 by 200, a height of 100 gives 50 by 100; larger or senseless sizes give 200 by 400.
test.each([
  ['?&width=100&quality=100', 100, 200],
  ['?width=1440&width=100&height=100', 50, 100],
  ['?&width=1440&quality=60', 200, 400],
  ['?&width=1440&quality=100', 200, 400],
  ['?&width=-1&height=1e9', 200, 400],
])(
  'a picture that is asked for with "%s" comes upright and never enlarged',
  async (query, width, height) => {
    const { add, load } = await openFamily();
    const picture = await sharp({
      create: { width: 400, height: 200, channels: 3, background: 'red' },
    })
      .withMetadata({ orientation: 6 })
      .jpeg()
      .toBuffer();
    const { content } = await load(add('image/jpeg', picture) + query);
    const { autoOrient } = await sharp(content).metadata();
    expect(autoOrient).toEqual({ width, height });
  },
);

test('a panorama comes as high as its middle is shown', async () => {
  const { add, load, database } = await openFamily();
  const [width, height] = [3000, 600];
  const picture = sharp({ create: { width, height, channels: 3, background: 'red' } }).png();
  const fid = add('image/png', await picture.toBuffer());
  // `add` passes no size, so the row gets it by hand; this is the one file there is.
  database.run('UPDATE files SET width = ?, height = ?', width, height);
  const { content } = await load(`${fid}?width=540`);
  // For a width of 540 it comes 270 high and, at 5 to 1, 1350 wide. Fitted to the width it would
  // be 108 high.
  expect(await sharp(content).metadata()).toMatchObject({ width: 1350, height: 270 });
});

test('no picture comes larger than screens are', async () => {
  const { add, load } = await openFamily();
  const panorama = { create: { width: 3000, height: 2, channels: 3, background: 'red' } } as const;
  const fid = add('image/png', await sharp(panorama).png().toBuffer());
  const { content } = await load(`${fid}?width=10000`);
  // The picture is 3000 wide itself, so it is the limit of 2048 that holds here and not the rule
  // against enlarging.
  expect(await sharp(content).metadata()).toMatchObject({ width: 2048 });
});

test('a small file that would fill the memory as a picture is no picture', async () => {
  const { add, load } = await openFamily();
  const one = { create: { width: 1, height: 1, channels: 3, background: 'red' } } as const;
  const picture = await sharp(one).png().toBuffer();
  // The head of a PNG picture, and what it is checked by.
  picture.writeUInt32BE(16_000, 16);
  picture.writeUInt32BE(16_000, 20);
  // The checksum covers the chunk's type and its data, bytes 12 to 28. Made anew, it leaves a
  // valid head that claims 16,000 by 16,000, or 256 million pixels.
  picture.writeUInt32BE(crc32(picture.subarray(12, 29)), 29);
  expect(await load(`${add('image/png', picture)}?width=100`)).toMatchObject({ status: 413 });
});

/**
 * Each digit is its own offset, so the content shows which bytes came.
 */
const video = Buffer.from('0123456789');

// Both ends of a range count: 2-4 is three bytes. -2 means the last two, an end behind the file is
// cut to 9, and several ranges at once get the whole file with 200.
test.each([
  ['bytes=2-4', 206, 'bytes 2-4/10', '234'],
  ['bytes=7-', 206, 'bytes 7-9/10', '789'],
  ['bytes=-2', 206, 'bytes 8-9/10', '89'],
  ['bytes=8-99', 206, 'bytes 8-9/10', '89'],
  ['bytes=0-1,4-5', 200, null, '0123456789'],
])('a player asks for "%s" and can seek', async (range, status, contentRange, content) => {
  const { add, load } = await openFamily();
  const answer = await load(add('video/mp4', video), undefined, { range });
  expect(answer).toMatchObject({ status, content: Buffer.from(content) });
  expect(answer.headers.get('content-range')).toBe(contentRange);
  expect(answer.headers.get('accept-ranges')).toBe('bytes');
});

test('a range behind the end is refused, and no browser keeps that', async () => {
  const { add, load } = await openFamily();
  const answer = await load(add('video/mp4', video), undefined, { range: 'bytes=10-' });
  expect(answer.status).toBe(416);
  expect(answer.headers.get('cache-control')).toBeNull();
});

test('only the family loads its files', async () => {
  const { add, load, openPhone } = await openFamily();
  const fid = add('video/mp4', video);
  expect((await load(fid)).status).toBe(200);
  expect((await load(fid, await openPhone('13800000002'))).status).toBe(403);
});

test.each(['text/html', 'image/svg+xml'])('%s comes as a download and never runs', async (type) => {
  const { add, load } = await openFamily();
  const page = Buffer.from('<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>');
  // The width must not turn the page into a picture: the bytes come back as they were.
  const { headers, content } = await load(`${add(type, page)}?width=5`);
  expect(headers.get('content-type')).toBe('application/octet-stream');
  expect(headers.get('content-disposition')).toBe('attachment');
  expect(content).toEqual(page);
});
