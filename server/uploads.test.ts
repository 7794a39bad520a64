import { createHash } from 'node:crypto';
import {
  closeSync,
  existsSync,
  fstatSync,
  opendirSync,
  openSync,
  readdirSync,
  readFileSync,
  statfsSync,
  writeFileSync,
} from 'node:fs';
import { Readable } from 'node:stream';
import { expect, onTestFinished, test, vi } from 'vitest';
import { Commands } from './commands';
import { Database } from './database';
import { Families } from './families';
import { Files } from './files';
import { Moments } from './moments';
import { Phones } from './phones';
import { getTestPath } from './test_album';
import { Turns } from './turns';
import { Uploads } from './uploads';

vi.mock(import('node:fs'), { spy: true });

/** A server on some data. */
function openUploads(path = getTestPath('album.db')) {
  const database = new Database(path);
  onTestFinished(() => database.close());
  const files = new Files(`${path}-files`, database);
  const families = new Families(database, files);
  const moments = new Moments(database, files, new Commands(database, new Phones()));
  const album = { database, families, files, moments };
  return { ...album, path, uploads: new Uploads(album) };
}

const content = Buffer.from('0123456789');

/** Creates a moment in a family and tells what phones send of a photo for it. */
function addMoment({ database }: ReturnType<typeof openUploads>) {
  database.run("INSERT INTO families VALUES ('1', 'mum', '[]', '[]')");
  for (const [uid, role] of Object.entries({ author: 'aunt', mum: 'mother', uncle: 'uncle' })) {
    database.run("INSERT INTO accounts VALUES (?1, ?1, ?1, '', 0, 0)", uid);
    database.run(
      `INSERT INTO members (family_id, uid, role_type, nickname, created_at, updated_at)
      VALUES ('1', ?, ?, ?, 0, 0)`,
      ...[uid, role, uid],
    );
  }
  database.run(
    `INSERT INTO moments (moment_id, family_id, client_id, uid, status, moment_time, rank, text,
      medias, next_index, is_edited, created_at)
    VALUES ('1', '1', '1', 'author', 2, 0, 0, '', '[]', 0, 0, 0)`,
  );
  return {
    family_id: '1',
    moment_id: '1',
    hash: createHash('sha256').update(content).digest('hex'),
    size: content.length,
    type: 'image/jpeg',
  };
}

function start(uploads: Uploads, photo: ReturnType<typeof addMoment>, uid = 'author') {
  const started = uploads.start(uid, photo);
  if ('fid' in started) throw new Error('The moment has it already');
  return started;
}

const cut = (from: number, to?: number) => Readable.from([content.subarray(from, to)]);

/** A phone that loses its connection after some bytes. */
async function* breakOff(to: number) {
  yield content.subarray(0, to);
  throw new Error('The phone has gone');
}

test('an upload goes on where it was, whatever has happened, and becomes one file', async () => {
  const first = openUploads();
  const photo = addMoment(first);
  const { upload_id: id, offset } = start(first.uploads, photo);
  expect(offset).toBe(0);
  await expect(first.uploads.write('author', id, 0, Readable.from(breakOff(3)))).rejects.toThrow(
    'The phone has broken off',
  );
  await expect(first.uploads.finish('author', id)).rejects.toMatchObject({ statusCode: 409 });

  // Another server starts on the same data, and another phone sends the same.
  const { path, files, uploads } = openUploads(first.path);
  expect(start(uploads, photo, 'mum')).toEqual({ upload_id: id, offset: 3 });
  expect(await uploads.write('mum', id, 3, cut(3, 6))).toBe(6);
  expect(await first.uploads.write('author', id, 3, cut(3, 6))).toBe(6);
  expect(await uploads.write('mum', id, 8, cut(8))).toBe(6);
  const ends = [uploads.write('mum', id, 6, cut(6)), first.uploads.write('author', id, 6, cut(6))];
  expect(await Promise.all(ends)).toEqual([10, 10]);

  const fids = await Promise.all([uploads.finish('mum', id), first.uploads.finish('author', id)]);
  expect(fids).toEqual([id, id]);
  expect(uploads.start('mum', photo)).toEqual({ fid: id });
  expect(await uploads.write('mum', id, 0, Readable.from(['late']))).toBe(10);
  uploads.abort('mum', id);
  expect(files.get(id)).toMatchObject(photo);
  expect(readFileSync(files.getPath(id))).toEqual(content);
  expect(readdirSync(`${path}-files`)).toEqual([id]);
});

test('what has not arrived as it was announced is refused and leaves nothing', async () => {
  const album = openUploads();
  const photo = addMoment(album);
  const { path, uploads } = album;
  const { upload_id: id } = start(uploads, photo);
  const tooMuch = Readable.from([content, content]);
  await expect(uploads.write('mum', id, 0, tooMuch)).rejects.toMatchObject({ statusCode: 413 });
  uploads.abort('mum', id);
  uploads.abort('mum', id);

  const { upload_id: other, offset } = start(uploads, photo);
  expect(offset).toBe(0);
  await uploads.write('mum', other, 0, Readable.from([Buffer.from('9876543210')]));
  await expect(uploads.finish('mum', other)).rejects.toMatchObject({ statusCode: 400 });
  await expect.poll(() => readdirSync(`${path}-files`)).toEqual([]);
  expect(start(uploads, photo).offset).toBe(0);
});

test('a moment that is deleted meanwhile takes along what has come, and phones hear of it', async () => {
  const album = openUploads();
  const photo = addMoment(album);
  const { path, database, files, uploads } = album;
  const { upload_id: id } = start(uploads, photo);
  async function* deleteMeanwhile() {
    yield content.subarray(0, 5);
    database.run('UPDATE moments SET status = 0');
    files.deleteOfMoment('1');
    await expect.poll(() => readdirSync(`${path}-files`)).toEqual([]);
    yield content.subarray(5);
  }
  const gone = { statusCode: 410 };
  await expect(uploads.write('mum', id, 0, Readable.from(deleteMeanwhile()))).rejects.toMatchObject(
    gone,
  );
  await expect(uploads.finish('mum', id)).rejects.toMatchObject(gone);
  expect(() => start(uploads, photo)).toThrow(expect.objectContaining(gone));
  expect(readdirSync(`${path}-files`)).toEqual([]);
});

test('what arrives for a photo that was taken out meanwhile never becomes a file', async () => {
  const album = openUploads();
  const photo = addMoment(album);
  const { upload_id: id } = start(album.uploads, photo);
  await album.uploads.write('mum', id, 0, cut(0));
  album.database.run('UPDATE moments SET status = 1');
  expect(await album.uploads.finish('mum', id)).toBe(id);
  expect(album.files.get(id)).toBeUndefined();

  // It is put back.
  album.database.run('UPDATE moments SET status = 2');
  expect(start(album.uploads, photo)).toEqual({ upload_id: id, offset: 10 });
  await album.uploads.finish('mum', id);
  expect(album.files.get(id)).toMatchObject(photo);
});

test('only the author and parents upload to a moment', () => {
  const album = openUploads();
  const photo = addMoment(album);
  for (const uid of ['uncle', 'stranger']) {
    expect(() => start(album.uploads, photo, uid)).toThrow(
      expect.objectContaining({ statusCode: 403 }),
    );
  }
});

test('an upload that nobody has finished within a week is dropped', async () => {
  const album = openUploads();
  const photo = addMoment(album);
  const { upload_id: id } = start(album.uploads, photo);
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 8 * 24 * 3600 * 1000);
  const { upload_id: next } = start(album.uploads, photo);
  await expect.poll(() => readdirSync(`${album.path}-files`)).toEqual([next]);
  await expect(album.uploads.finish('mum', id)).rejects.toMatchObject({ statusCode: 404 });
});

test('nothing fills the disk, or nothing could be deleted any more', async () => {
  const album = openUploads();
  const photo = addMoment(album);
  const { upload_id: id } = start(album.uploads, photo);
  const isFull = { statusCode: 507 };
  vi.mocked(statfsSync).mockReturnValue({ ...statfsSync('.'), bavail: 1 });
  await expect(album.uploads.write('mum', id, 0, cut(0))).rejects.toMatchObject(isFull);
  const addAvatar = () => album.files.add({ type: 'image/png' }, content);
  expect(addAvatar).toThrow(expect.objectContaining(isFull));
  vi.mocked(statfsSync).mockReset();
  expect(await album.uploads.write('mum', id, 0, cut(0))).toBe(10);

  // Others fill it while the piece comes.
  const film = { ...photo, hash: 'film', size: 3 * content.length };
  const { upload_id: filmId } = start(album.uploads, film);
  const disk = statfsSync('.');
  vi.mocked(statfsSync)
    .mockReturnValueOnce(disk)
    .mockReturnValueOnce(disk)
    .mockReturnValue({ ...disk, bavail: 1 });
  const piece = Readable.from([content, content, content]);
  await expect(album.uploads.write('mum', filmId, 0, piece)).rejects.toMatchObject(isFull);
  expect(start(album.uploads, film).offset).toBe(content.length);
});

test('copies for strangers make way for what families keep, as many as it takes', () => {
  vi.mocked(statfsSync).mockReset();
  const { files } = openUploads();
  const copies = ['clip', 'film'].map((fid) => files.getCopyPath(fid));
  for (const copy of copies) writeFileSync(copy, content);
  // Somebody has begun to load them, and reads no further.
  const readers = copies.map((copy) => openSync(copy, 'r'));
  onTestFinished(() => readers.forEach(closeSync));
  const getSize = () => readers.reduce((size, reader) => size + fstatSync(reader).size, 0);
  const disk = statfsSync('.');
  vi.mocked(statfsSync).mockImplementation(() => {
    return { ...disk, bavail: 100 * 2 ** 20 + 2 * content.length - getSize(), bsize: 1 };
  });
  files.add({ type: 'image/png' }, content);
  expect(getSize()).toBe(content.length);
  expect(copies.filter(existsSync)).toHaveLength(1);
});

test('a video that the disk has no room for leaves it to photos', async () => {
  const album = openUploads();
  const { uploads } = album;
  const photo = addMoment(album);
  const room = 100 * 2 ** 20 + photo.size;
  vi.mocked(statfsSync).mockReturnValue({ ...statfsSync('.'), bavail: room, bsize: 1 });
  const copy = album.files.getCopyPath('film');
  writeFileSync(copy, content);
  const { upload_id: film } = start(uploads, { ...photo, hash: 'film', size: 3 * photo.size });
  await expect(uploads.write('mum', film, 0, cut(0))).rejects.toMatchObject({ statusCode: 507 });
  const { upload_id: clip } = start(uploads, { ...photo, hash: 'clip', size: 2 * photo.size });
  vi.mocked(opendirSync).mockClear();
  await uploads.write('mum', clip, 0, Readable.from([...content].map((byte) => Buffer.of(byte))));
  // Anybody can announce a large file, and send it byte by byte.
  expect(existsSync(copy)).toBe(true);
  expect(vi.mocked(opendirSync).mock.calls.length).toBeLessThan(content.length);
  const { upload_id: id } = start(uploads, photo);
  expect(await uploads.write('mum', id, 0, cut(0))).toBe(photo.size);
});

test('a file is read once, however often its phone asks for the end', async () => {
  vi.mocked(statfsSync).mockReset();
  const album = openUploads();
  const { uploads } = album;
  const { upload_id: id } = start(uploads, addMoment(album));
  await uploads.write('mum', id, 0, cut(0));
  const turns = vi.spyOn(Turns.prototype, 'take');
  const finish = () => uploads.finish('mum', id);
  expect(await Promise.all([finish(), finish()])).toEqual([id, id]);
  expect(turns).toHaveBeenCalledTimes(1);
});
