import { randomUUID } from 'node:crypto';
import {
  mkdirSync,
  opendirSync,
  readdirSync,
  rmSync,
  statfsSync,
  statSync,
  writeFileSync,
} from 'node:fs';
import { rm } from 'node:fs/promises';
import { join } from 'node:path';
import type { Database } from './database';
import { Refusal } from './requests';

/** What is known of a stored file. One of a moment goes with the moment. */
export interface StoredFile {
  readonly fid: string;
  /** The only family that may see it. */
  readonly family_id: string | null;
  readonly moment_id: string | null;
  readonly type: string;
  readonly size: number;
  readonly hash: string | null;
  /** Of a picture or video as one sees it, upright. */
  readonly width: number | null;
  readonly height: number | null;
  /** Of a video, in milliseconds. */
  readonly duration: number | null;
}

/**
 * How many bytes of the disk all files leave free. On a full one the database could write nothing, and
 * so delete nothing either.
 */
const reserve = 100 * 1024 * 1024;

/** How many of them what people write leaves free, too: for logins and deletions. */
const lastReserve = 20 * 1024 * 1024;

/** Pictures and videos: a row for each, and what is in them in a folder, each under its id. */
export class Files {
  readonly #folder: string;
  readonly #copies: string;
  readonly #database: Database;

  constructor(folder: string, database: Database) {
    this.#folder = folder;
    this.#database = database;
    this.#copies = `${folder}-for-strangers`;
    mkdirSync(folder, { recursive: true });
    for (const path of this.#findCopies()) deleteCopy(path);
    this.#deleteNameless();
  }

  /** Refuses what the disk has no room for. It is asked before anything is written to the folder. */
  checkRoom(size: number) {
    this.#checkFree(reserve + size);
  }

  /**
   * The same for what families keep. Copies for strangers make way, as they can be made again: as many
   * as it takes for what has come, and none for the rest of what is announced.
   */
  makeRoom(size: number, announced = size) {
    const wanted = reserve + announced;
    let free = this.#getFree();
    if (free >= wanted) return;
    for (const path of this.#findCopies()) {
      // One that has just been made has another name.
      free += statSync(path, { throwIfNoEntry: false })?.size ?? 0;
      if (free >= wanted) break;
    }
    this.#checkFree(wanted, free);
    for (const path of this.#findCopies()) {
      if (this.#getFree() >= reserve + size) break;
      deleteCopy(path);
    }
  }

  /** The same for what people write, which goes into the database, also where something was deleted. */
  checkRoomForText() {
    const wanted = lastReserve - this.#database.getFreeBytes();
    // Each change goes through the database's log, which needs room, too.
    this.#checkFree(Math.max(wanted, lastReserve / 2));
  }

  #checkFree(wanted: number, free = this.#getFree()) {
    if (free < wanted) throw new Refusal(507, 'The disk is full');
  }

  #getFree() {
    const { bavail, bsize } = statfsSync(this.#folder);
    return bavail * bsize;
  }

  /** One by one: there may be thousands, and the first often have enough room. */
  *#findCopies() {
    mkdirSync(this.#copies, { recursive: true });
    const folder = opendirSync(this.#copies);
    try {
      for (let copy = folder.readSync(); copy; copy = folder.readSync()) {
        yield join(this.#copies, copy.name);
      }
    } finally {
      folder.closeSync();
    }
  }

  /** Keeps a small file at once and gives its id. */
  add({ type, familyId }: { type: string; familyId?: string }, content: Buffer) {
    this.makeRoom(content.length);
    const fid = randomUUID();
    const path = this.getPath(fid);
    try {
      this.#database.transaction(() => {
        writeFileSync(path, content, { flush: true });
        this.#database.run(
          'INSERT INTO files (fid, family_id, type, size) VALUES (?, ?, ?, ?)',
          ...[fid, familyId, type, content.length],
        );
      });
    } catch (error) {
      rmSync(path, { force: true });
      throw error;
    }
    return fid;
  }

  get(fid: string) {
    return this.#database.get<StoredFile>('SELECT * FROM files WHERE fid = ?', fid);
  }

  /** Where the content lies. Only for ids that were given out: any other may lead elsewhere. */
  getPath(fid: string) {
    return join(this.#folder, fid);
  }

  /** Where a copy for strangers lies, until the file goes or it has to make way. */
  getCopyPath(fid: string) {
    return join(this.#copies, fid);
  }

  delete(fid: string) {
    this.#database.transaction(() => {
      if (!this.#database.run('DELETE FROM files WHERE fid = ?', fid)) return;
      this.#database.run('DELETE FROM uploads WHERE upload_id = ?', fid);
      this.deleteContent([{ fid }]);
    });
  }

  deleteOfMoment(momentId: string) {
    this.#deleteWhere('moment_id = ?', momentId);
  }

  deleteOfFamily(familyId: string) {
    this.#deleteWhere('family_id = ?', familyId);
  }

  /** The uploads stay known: phones that still send are to hear that the moment is gone. */
  #deleteWhere(condition: string, id: string) {
    this.#database.transaction(() => {
      this.deleteContent([
        ...this.#database.all<Named>(`DELETE FROM files WHERE ${condition} RETURNING fid`, id),
        ...this.#database.all<Named>(`SELECT upload_id AS fid FROM uploads WHERE ${condition}`, id),
      ]);
    });
  }

  /** The disk follows once nothing names the files any more, and holds nobody up. */
  deleteContent(files: readonly Named[]) {
    this.#database.afterCommit(async () => {
      for (const { fid } of files) {
        // What stays goes at the next start.
        for (const path of [this.getPath(fid), this.getCopyPath(fid)]) {
          await rm(path, { force: true }).catch(console.error);
        }
      }
    });
  }

  /**
   * Deletes what a crash has left behind. Another server on the same data may be writing: but files
   * are only created within the transaction that names them, and those of now have ended here.
   */
  #deleteNameless() {
    const found = JSON.stringify(readdirSync(this.#folder));
    this.#database.transaction(() => {
      const nameless = this.#database.all<Named>(
        `SELECT value AS fid FROM json_each(?)
        WHERE NOT EXISTS (SELECT 1 FROM files WHERE fid = value) AND NOT EXISTS (
          SELECT 1 FROM uploads JOIN moments USING (moment_id) WHERE upload_id = value AND status <> 0
        )`,
        found,
      );
      for (const { fid } of nameless) rmSync(this.getPath(fid), { force: true });
    });
  }
}

function deleteCopy(path: string) {
  // Somebody may be loading it, or have stopped doing so: its room would stay taken.
  writeFileSync(path, '');
  rmSync(path, { force: true });
}

type Named = Pick<StoredFile, 'fid'>;
