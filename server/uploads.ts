import { createHash, randomUUID } from 'node:crypto';
import { appendFileSync, statSync } from 'node:fs';
import { open, stat } from 'node:fs/promises';
import type { Readable } from 'node:stream';
import { MomentStatus } from '../src/moments/feed_item';
import { SharedRuns } from '../src/toolkit/shared_runs';
import type { Album } from './album';
import { findMember } from './families';
import { measureMedia } from './measure_media';
import { isThere, mayChange } from './moments';
import { Refusal } from './requests';

interface Upload {
  readonly upload_id: string;
  readonly family_id: string;
  readonly moment_id: string;
  readonly type: string;
  readonly size: number;
  readonly hash: string;
}

/** How long an upload stays known, in milliseconds. */
const lifetime = 7 * 24 * 3600 * 1000;

/** After so many bytes it is asked again whether the rest still fits. That takes a look at all copies. */
const lookInterval = 4 * 2 ** 20;

type UploadAlbum = Pick<Album, 'database' | 'families' | 'files' | 'moments'>;

/**
 * Files on their way from phones to moments. How far one has come is the length of what lies on the
 * disk, so it goes on after a restart. Two phones that send the same file to the same moment share
 * the upload: both write the same bytes to the same places.
 */
export class Uploads {
  readonly #album: UploadAlbum;
  readonly #finishing = new SharedRuns<string, string>();

  constructor(album: UploadAlbum) {
    this.#album = album;
  }

  /** Begins an upload or goes on with it, unless the moment has that content already. */
  start(uid: string, sent: Omit<Upload, 'upload_id'>) {
    const found = this.#album.database.transaction(() => {
      const { family_id, moment_id, hash, size, type } = sent;
      this.#check(uid, family_id, moment_id);
      this.#deleteOld();
      const file = this.#album.database.get<{ fid: string }>(
        'SELECT fid FROM files WHERE moment_id = ? AND hash = ?',
        ...[moment_id, hash],
      );
      if (file) return file;
      const known = this.#album.database.get<Upload>(
        'SELECT * FROM uploads WHERE moment_id = ? AND hash = ? AND size = ?',
        ...[moment_id, hash, size],
      );
      if (known) return known;
      const upload_id = randomUUID();
      this.#album.database.run(
        `INSERT INTO uploads (upload_id, family_id, moment_id, type, size, hash, created_at)
        VALUES (?, ?, ?, ?, ?, ?, ?)`,
        ...[upload_id, family_id, moment_id, type, size, hash, Date.now()],
      );
      return { upload_id };
    });
    if ('fid' in found) return found;
    const { upload_id } = found;
    const path = this.#album.files.getPath(upload_id);
    appendFileSync(path, '');
    return { upload_id, offset: statSync(path).size };
  }

  /** Takes the next piece and tells where the one after it begins. */
  async write(uid: string, id: string, offset: number, piece: Readable) {
    const { size } = this.#get(uid, id);
    const path = this.#album.files.getPath(id);
    try {
      const { size: end } = await stat(path);
      // What is there whole never changes again.
      if (end < size && offset <= end) {
        await writeAt(path, offset, this.#limit(piece, size - offset));
      }
      return (await stat(path)).size;
    } catch (error) {
      this.#get(uid, id);
      throw piece.errored ? new Refusal(400, 'The phone has broken off') : error;
    } finally {
      // The rest of a refused piece would block the connection.
      piece.resume();
    }
  }

  /**
   * Makes a file of the moment out of what has come, once it is all there. To read a long video takes
   * seconds: whoever asks again meanwhile waits for the same.
   */
  async finish(uid: string, id: string) {
    const upload = this.#get(uid, id);
    return this.#finishing.run(id, () => this.#finish(uid, id, upload));
  }

  async #finish(uid: string, id: string, { size, hash, type }: Upload) {
    if (this.#album.files.get(id)) return id;
    const path = this.#album.files.getPath(id);
    const found = await inspect(path).catch((error) => {
      this.#get(uid, id);
      throw error;
    });
    if (found.size !== size) throw new Refusal(409, `${found.size} of ${size} bytes have come`);
    if (found.hash !== hash) {
      this.#drop(id);
      throw new Refusal(400, 'The file has not arrived as it was announced');
    }
    const { width, height, duration } = await measureMedia(path, type, uid);

    this.#album.database.transaction(() => {
      // Much can have happened meanwhile.
      const { family_id, moment_id } = this.#get(uid, id);
      if (this.#album.files.get(id)) return;
      // The photo was taken out. As a file nobody would delete it, as an upload it goes in time.
      if (this.#album.moments.find(family_id, moment_id)?.status === MomentStatus.complete) return;
      this.#album.database.run(
        `INSERT INTO files (fid, family_id, moment_id, type, size, hash, width, height, duration)
        VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?)`,
        ...[id, family_id, moment_id, type, size, hash, width, height, duration],
      );
    });
    return id;
  }

  /** Drops what has come. A finished file stays: its moment may show it already. */
  abort(uid: string, id: string) {
    this.#album.database.transaction(() => {
      if (!this.#find(id)) return;
      this.#get(uid, id);
      if (!this.#album.files.get(id)) this.#drop(id);
    });
  }

  async *#limit(piece: Readable, length: number) {
    let rest = length;
    let nextLook = rest;
    // Destroyed, it would take along the connection, and the phone would hear no reason.
    for await (const chunk of piece.iterator({ destroyOnReturn: false })) {
      if (chunk.length > rest) throw new Refusal(413, 'This is more than was announced');
      // A video that doesn't fit would only take the room that others' photos need.
      if (rest <= nextLook) {
        this.#album.files.makeRoom(0, rest);
        nextLook = rest - lookInterval;
      }
      // Many phones may send at once, and fill the disk while a piece comes.
      this.#album.files.makeRoom(chunk.length);
      rest -= chunk.length;
      yield chunk as Buffer;
    }
  }

  #find(id: string) {
    return this.#album.database.get<Upload>('SELECT * FROM uploads WHERE upload_id = ?', id);
  }

  /** Fails once the moment is deleted, which also explains why its files are gone. */
  #get(uid: string, id: string) {
    const upload = this.#find(id);
    if (!upload) throw new Refusal(404, 'There is no such upload');
    this.#check(uid, upload.family_id, upload.moment_id);
    return upload;
  }

  /** Only whoever may finish a moment uploads to it, and nobody once it is deleted. */
  #check(uid: string, familyId: string, momentId: string) {
    const { families, moments } = this.#album;
    const family = families.get(familyId);
    const moment = moments.find(familyId, momentId);
    // A family takes its moments along.
    if (!family || !isThere(moment)) throw new Refusal(410, 'The moment is deleted');
    const me = findMember(family, uid);
    if (!me || !mayChange(me, moment))
      throw new Refusal(403, 'Only for the author and for parents');
  }

  #drop(id: string) {
    this.#album.database.run('DELETE FROM uploads WHERE upload_id = ?', id);
    this.#album.files.deleteContent([{ fid: id }]);
  }

  #deleteOld() {
    const old = this.#album.database.all<{ fid: string }>(
      'DELETE FROM uploads WHERE created_at < ? RETURNING upload_id AS fid',
      Date.now() - lifetime,
    );
    this.#album.files.deleteContent(old.filter(({ fid }) => !this.#album.files.get(fid)));
  }
}

async function writeAt(path: string, start: number, chunks: AsyncIterable<Buffer>) {
  const file = await open(path, 'r+');
  try {
    let position = start;
    for await (const chunk of chunks) {
      // A disk that is nearly full takes less than it is given, and then fails.
      for (let rest = chunk; rest.length > 0; ) {
        const { bytesWritten } = await file.write(rest, 0, rest.length, position);
        position += bytesWritten;
        rest = rest.subarray(bytesWritten);
      }
    }
  } finally {
    await file.close();
  }
}

/** What really lies on the disk, and stays there whatever happens now. */
async function inspect(path: string) {
  const file = await open(path, 'r+');
  try {
    await file.sync();
    const hash = createHash('sha256');
    let size = 0;
    for await (const chunk of file.createReadStream({ autoClose: false })) {
      hash.update(chunk);
      size += chunk.length;
    }
    return { size, hash: hash.digest('hex') };
  } finally {
    await file.close();
  }
}
