import { createHash, randomUUID } from 'node:crypto';
import { MomentStatus } from '../src/moments/feed_item';
import type { Caller, Commands } from './commands';
import type { Database } from './database';
import type { Family, Member } from './families';
import type { Files } from './files';
import type { Talk } from './interactions';
import { arrange, fillIn, isWhole, type MediaList, type SentMedia } from './moment_medias';
import { isParent } from './roles';
import { isEarlier } from './schema';

export interface Moment extends MediaList, Talk {
  /** The phone's own name for it. */
  readonly clientId: string;
  /** A `MomentStatus`. That of a deleted one is 0. */
  readonly status: number;
  readonly momentTime: number;
  /** Its place in the timeline: a 64-bit integer as a text, since no number here can hold it. */
  readonly rank: string;
  readonly text: string;
  readonly isEdited: boolean;
}

/** What a phone says of a moment. Without a time or a text, that stays as it is. */
interface Content {
  readonly momentTime?: number;
  readonly text?: string;
  readonly medias: readonly SentMedia[];
}

type NewMoment = Content &
  Pick<Moment, 'clientId' | 'momentTime'> & {
    /** The phone gives this name to no other publication. */
    readonly once?: boolean;
  };

type MomentRow = Omit<Moment, 'medias' | 'likes' | 'comments' | 'isEdited'> & {
  readonly medias: string;
  readonly likes: string;
  readonly comments: string;
  readonly isEdited: number;
};

const selectMoment = `
  SELECT moment_id AS momentId, family_id AS familyId, client_id AS clientId, uid, status,
    moment_time AS momentTime, CAST(rank AS TEXT) AS rank, text, medias, next_index AS nextIndex,
    is_edited AS isEdited, coalesce(likes, '[]') AS likes, coalesce(comments, '[]') AS comments,
    coalesce(last_time, 0) AS lastInteractionTime
  FROM moments LEFT JOIN interactions USING (moment_id)`;

const noTalk = { likes: [], comments: [], lastInteractionTime: 0 };

const pageSize = 20;

/** So many moments of one time have their place in a timeline. */
const ranksPerTime = 2n ** 20n;

const highestRank = String(2n ** 63n - 1n);

/**
 * The families' moments. Whoever changes one does so in the transaction that has also read it, and
 * is a member who may.
 */
export class Moments {
  readonly #database: Database;
  readonly #files: Files;
  readonly #commands: Commands;

  constructor(database: Database, files: Files, commands: Commands) {
    this.#database = database;
    this.#files = files;
    this.#commands = commands;
  }

  find(familyId: string, momentId: string) {
    return this.#list('moment_id = ? AND family_id = ?', momentId, familyId)[0];
  }

  /** Deleted or not. Older apps publish under the name of a deleted one anew: then that one counts. */
  findByClientId(familyId: string, clientId: string) {
    const condition = 'family_id = ? AND client_id = ? ORDER BY status DESC LIMIT 1';
    return this.#list(condition, familyId, clientId)[0];
  }

  /** Whether a phone has given up one of these publications. */
  hasWithdrawn(familyId: string, clientIds: readonly string[]) {
    const found = this.#database.get(
      `SELECT 1 FROM withdrawn
      WHERE family_id = ? AND client_id IN (SELECT value FROM json_each(?)) LIMIT 1`,
      ...[familyId, JSON.stringify(clientIds)],
    );
    return found !== undefined;
  }

  /** Remembers which publications a phone gives up, as they may still be on their way. */
  keepWithdrawn(familyId: string, clientIds: readonly string[]) {
    if (clientIds.length > 0) this.#files.checkRoomForText();
    this.#database.run(
      'INSERT OR IGNORE INTO withdrawn (family_id, client_id) SELECT ?, value FROM json_each(?)',
      ...[familyId, JSON.stringify(clientIds)],
    );
  }

  /** The code that opens a moment to anybody: the same one each time. */
  share({ momentId }: Moment) {
    const found = this.#database.get<{ code: string }>(
      `INSERT INTO shares (moment_id, code) VALUES (?, ?)
      ON CONFLICT (moment_id) DO UPDATE SET code = code RETURNING code`,
      ...[momentId, randomUUID()],
    );
    if (!found) throw new Error('A moment has got no code');
    return found.code;
  }

  findShared(code: string) {
    return this.#list('moment_id = (SELECT moment_id FROM shares WHERE code = ?)', code)[0];
  }

  /** The family's newest moments, or the next ones below a rank. */
  listPage(familyId: string, rank = highestRank) {
    const condition =
      'family_id = ? AND status <> 0 AND rank < ? ORDER BY moments.rank DESC LIMIT ?';
    return this.#list(condition, familyId, rank, pageSize);
  }

  /** The number of the family's last publication, 0 before the first. */
  getLastNumber(familyId: string) {
    const last = this.#database.get<{ number: number }>(
      'SELECT rowid AS number FROM moments WHERE family_id = ? ORDER BY rowid DESC LIMIT 1',
      familyId,
    );
    return last?.number ?? 0;
  }

  /** How many moments others have published since a number, at least a day after their dates. */
  countEarlier(familyId: string, uid: string, since: string) {
    const found = this.#database.get<{ count: number }>(
      `SELECT count(*) AS count FROM moments INDEXED BY earlier_moments
      WHERE family_id = ? AND uid <> ? AND ${isEarlier} AND rowid > ?`,
      ...[familyId, uid, since],
    );
    return found?.count ?? 0;
  }

  /** Those that `countEarlier` counts, highest rank first. */
  listEarlier(familyId: string, uid: string, since: string, size: number, rank = highestRank) {
    const condition = `family_id = ? AND uid <> ? AND ${isEarlier} AND moments.rowid > ?
      AND rank < ? ORDER BY moments.rank DESC LIMIT ?`;
    return this.#list(condition, familyId, uid, since, rank, size);
  }

  /** When the family has last created a moment, in epoch milliseconds. */
  getLastCreation(familyId: string) {
    const last = this.#database.get<{ time: number }>(
      `SELECT created_at AS time FROM moments WHERE family_id = ? AND status <> 0
      ORDER BY created_at DESC LIMIT 1`,
      familyId,
    );
    return last?.time ?? 0;
  }

  /**
   * Creates a moment. A phone that has missed the answer sends it again, perhaps changed: that counts
   * until the moment has a file or an edit. With `once` the moment stays as it is, deleted or not.
   */
  create(family: Family, me: Caller, sent: NewMoment) {
    const { clientId, momentTime, text = '', medias, once } = sent;
    const { familyId } = family;
    const known = this.findByClientId(familyId, clientId);
    if (known && once) return known;
    if (isThere(known)) {
      const isTaken = known.isEdited || known.medias.some(({ file, cover }) => file || cover);
      if (isTaken || !mayChange(me, known)) return known;
      return this.#change(family, me, known, { momentTime, text, ...arrange(known, medias) });
    }
    const list = arrange({ medias: [], nextIndex: 0 }, medias);
    const moment: Moment = {
      momentId: randomUUID(),
      familyId,
      clientId,
      uid: me.uid,
      status: getStatus(list),
      momentTime,
      rank: this.#findRank(familyId, momentTime),
      text,
      ...list,
      isEdited: false,
      ...noTalk,
    };
    return this.#save(family, me, 'ADD', moment);
  }

  /** Takes the files that have come, and drops the medias whose files never will. */
  finish(family: Family, me: Caller, moment: Moment, sent: readonly SentMedia[]) {
    const medias = fillIn(moment.medias, sent, (fid) => this.#findFile(moment, fid));
    const hasLostAll = moment.medias.length > 0 && medias.length === 0;
    if (hasLostAll && !moment.text) return this.delete(family, me, moment);
    return this.#change(family, me, moment, { medias });
  }

  edit(family: Family, me: Caller, moment: Moment, sent: Content) {
    const { momentTime = moment.momentTime, text = moment.text } = sent;
    const list = arrange(moment, sent.medias, { isAdded: true });
    return this.#change(family, me, moment, { momentTime, text, ...list, isEdited: true });
  }

  /**
   * Takes out what phones were still to bring, and deletes the moment if it has nothing else. A text may
   * have been there before the photos, if they came by an edit. Whoever goes by the phone's name for the
   * moment gives up its publication alone, and not what an edit has added since.
   */
  withdraw(family: Family, me: Caller, moment: Moment, phoneIds: string[], isByName: boolean) {
    const medias = moment.medias.filter(({ file, clientId, isAdded }) => {
      const isToCome = !file && phoneIds.some((id) => clientId.startsWith(`${id}/`));
      return !isToCome || (isByName && isAdded);
    });
    const hasText = moment.isEdited && moment.text;
    if (medias.length === 0 && !hasText) return this.delete(family, me, moment);
    return this.#change(family, me, moment, { medias });
  }

  delete(family: Family, me: Caller, moment: Moment) {
    this.#files.deleteOfMoment(moment.momentId);
    for (const table of ['interactions', 'notices']) {
      this.#database.run(`DELETE FROM ${table} WHERE moment_id = ?`, moment.momentId);
    }
    const deleted = { ...moment, ...noTalk, status: MomentStatus.deleted, text: '', medias: [] };
    return this.#save(family, me, 'DELETE', deleted);
  }

  /** Their files go with those of the family. */
  deleteOfFamily(familyId: string) {
    for (const table of ['interactions', 'shares']) {
      this.#database.run(
        `DELETE FROM ${table}
        WHERE moment_id IN (SELECT moment_id FROM moments WHERE family_id = ?)`,
        familyId,
      );
    }
    for (const table of ['moments', 'withdrawn', 'commands', 'notices']) {
      this.#database.run(`DELETE FROM ${table} WHERE family_id = ?`, familyId);
    }
  }

  /** A call that comes again changes nothing more, and nobody is told. */
  #change(family: Family, me: Caller, moment: Moment, changes: Partial<Moment>) {
    const changed = { ...moment, ...changes };
    const { familyId, momentTime } = changed;
    changed.status = getStatus(changed);
    if (momentTime !== moment.momentTime) changed.rank = this.#findRank(familyId, momentTime);
    if (changed.status === MomentStatus.complete) this.#deleteUnusedFiles(changed);
    const isSame = JSON.stringify(changed) === JSON.stringify(moment);
    return isSame ? moment : this.#save(family, me, 'UPDATE', changed);
  }

  #save(family: Family, me: Caller, actionType: 'ADD' | 'UPDATE' | 'DELETE', moment: Moment) {
    const { momentId, familyId, clientId, uid, status, momentTime, rank, text } = moment;
    this.#database.run(
      `INSERT INTO moments (moment_id, family_id, client_id, uid, status, moment_time, rank, text,
        medias, next_index, is_edited, created_at)
      VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?)
      ON CONFLICT (moment_id) DO UPDATE SET status = excluded.status,
        moment_time = excluded.moment_time, rank = excluded.rank, text = excluded.text,
        medias = excluded.medias, next_index = excluded.next_index, is_edited = excluded.is_edited`,
      ...[momentId, familyId, clientId, uid, status, momentTime, rank, text],
      ...[JSON.stringify(moment.medias), moment.nextIndex, Number(moment.isEdited), Date.now()],
    );
    this.#commands.add(family, me, actionType, moment);
    return moment;
  }

  /** The next free rank of a time. Deleted moments keep theirs. */
  #findRank(familyId: string, momentTime: number) {
    const first = BigInt(momentTime) * ranksPerTime;
    const last = this.#database.get<{ rank: string }>(
      `SELECT CAST(rank AS TEXT) AS rank FROM moments WHERE family_id = ? AND rank >= ? AND rank < ?
      ORDER BY moments.rank DESC LIMIT 1`,
      ...[familyId, String(first), String(first + ranksPerTime)],
    );
    return String(last ? BigInt(last.rank) + 1n : first);
  }

  /** Only files that were uploaded for the moment. */
  #findFile({ momentId }: Moment, fid: string) {
    const file = this.#files.get(fid);
    if (file?.moment_id !== momentId) return undefined;
    const { type, size, width, height, duration } = file;
    return { fid, type, size, width, height, duration };
  }

  /**
   * Files of medias that were removed. As long as others are missing, one of them may have the same
   * content, which its phone then doesn't send again.
   */
  #deleteUnusedFiles({ momentId, medias }: Moment) {
    const used = new Set(medias.flatMap(({ file, cover }) => [file?.fid, cover?.fid]));
    const files = this.#database.all<{ fid: string }>(
      'SELECT fid FROM files WHERE moment_id = ?',
      momentId,
    );
    for (const { fid } of files) if (!used.has(fid)) this.#files.delete(fid);
  }

  #list(condition: string, ...values: (string | number)[]): Moment[] {
    const rows = this.#database.all<MomentRow>(`${selectMoment} WHERE ${condition}`, ...values);
    return rows.map(({ medias, likes, comments, isEdited, ...row }) => ({
      ...row,
      medias: JSON.parse(medias),
      likes: JSON.parse(likes),
      comments: JSON.parse(comments),
      isEdited: Boolean(isEdited),
    }));
  }
}

/** Whether there is such a moment. A deleted one is only known. */
export function isThere<Item extends Pick<Moment, 'status'>>(
  moment: Item | undefined,
): moment is Item {
  return moment !== undefined && moment.status !== MomentStatus.deleted;
}

/** Editing, finishing and deleting are for the author and for parents. */
export function mayChange(me: Member, { uid }: Moment) {
  return me.uid === uid || isParent(me);
}

/** Another one whenever what an edit replaces has changed. Files that arrive don't count. */
export function getRevision({ momentTime, text, medias }: Moment) {
  const content = JSON.stringify([momentTime, text, medias.map(({ index }) => index)]);
  return createHash('sha256').update(content).digest('base64url');
}

function getStatus({ medias }: MediaList) {
  return medias.every(isWhole) ? MomentStatus.complete : MomentStatus.preCreated;
}
