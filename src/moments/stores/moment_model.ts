import { type Database, openDatabase, type Statement } from '../../platform/database';
import { device } from '../../platform/device';
import { UploadState } from '../../platform/host_api/upload_channel';
import type { MediaItem } from '../media/media_item';
import { MomentItem } from '../media/moment_item';
import { phoneUser } from '../phone_user';
import { runOnce } from './run_once';
import { SettledKeys } from './settled_keys';
import { readMedia, writeMedia } from './stored_media';

const create = `
  CREATE TABLE moment (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    moment_id TEXT,
    family_id TEXT,
    moment_time DOUBLE,
    content TEXT,
    media TEXT
  );
  CREATE INDEX medias_by_moment ON moment (moment_id);
  CREATE TABLE open_moment (moment_id TEXT PRIMARY KEY, state TEXT);
  CREATE TABLE past_media (media_key TEXT PRIMARY KEY)`;

const tellUsersApart = `
  CREATE TABLE task (moment_id TEXT, uid TEXT, state TEXT, PRIMARY KEY (moment_id, uid));
  INSERT INTO task SELECT moment_id, '', state FROM open_moment;
  DROP TABLE open_moment`;

const noteUnseen = 'ALTER TABLE past_media ADD COLUMN unseen_day INTEGER';

/** So many rows are read at once. The page draws and hears the user in between. */
const portion = 500;

/** One media, with what its whole moment shares. An open moment that is only a text has one without. */
interface MediaRow {
  readonly id: number;
  readonly moment_id: string;
  readonly moment_time: number | null;
  readonly content: string | null;
  readonly media: string | null;
}

/**
 * What is left to do for a moment. An open one isn't complete on the server yet. One that is withdrawn
 * has left the phone, but the server may have it.
 */
type OpenState = 'open' | 'withdrawn';

/**
 * What the users of the phone have to do for a moment, by their ids. What older apps have left has no
 * user: whoever is logged in does it.
 */
type Tasks = ReadonlyMap<string, OpenState>;

/** What the store has under an id. */
type Entry = [id: string, moment?: MomentItem, tasks?: Tasks];

interface TaskRow {
  readonly moment_id: string;
  readonly uid: string;
  readonly state: OpenState;
}

/**
 * A family's moments on this phone, in a file of their own. Who asks gets the very moments and medias,
 * and whoever changes them has them written. What the file refuses, as on a full disk, is written
 * with the next change.
 */
export class MomentModel {
  /** Opens the file and reads it. All changes wait for that. */
  readonly loadFromDatabase = runOnce(() => this.#load());

  readonly #moments = new Map<string, MomentItem>();
  readonly #tasks = new Map<string, Tasks>();
  /** Those that are just being withdrawn. The file may still refuse it, and then they are open again. */
  readonly #leavingIds = new Set<string>();
  /** By their keys. A photo may be in several moments. */
  readonly #medias = new Map<string, readonly MediaItem[]>();
  /** By their moments, as these were stored: meanwhile they may have lost some. */
  readonly #mediasOfMoments = new Map<string, readonly MediaItem[]>();
  /** Only they tell what is stored: the medias' own ids may still be the gallery's. */
  readonly #rowIds = new WeakMap<MediaItem, number>();
  #lastRowId = 0;
  /** Ids of moments of which the file has an older state. */
  readonly #unsavedIds = new Set<string>();
  /** Those that were on the server while their moments had nothing left to do. */
  readonly #backedUpMedias = new WeakSet<MediaItem>();
  readonly #settledKeys = new SettledKeys(this.loadFromDatabase);
  /** Medias that wait for the next write, with their moments' ids. */
  readonly #changedMedias = new Map<MediaItem, string>();
  #nextWrite: Promise<void> | undefined;
  #lastWrite: Promise<void> = Promise.resolve();

  constructor(
    readonly familyId: string,
    private readonly tablePrefix = 'moment_',
  ) {}

  getMomentItem(momentId: string) {
    return this.#moments.get(momentId);
  }

  getMomentItems() {
    return [...this.#moments.values()];
  }

  hasMomentItems() {
    return this.#moments.size > 0;
  }

  /** The stored media of the gallery's media with that key. */
  getMediaItem(key: string) {
    return this.#medias.get(key)?.at(-1);
  }

  /**
   * No scan looks at these medias again: they show no child, or somebody has dropped them. What was
   * backed up and is deleted then needs no such call.
   */
  async settle(medias: readonly MediaItem[]) {
    for (const media of medias) this.#settledKeys.add(getMediaKey(media));
    await this.#save([]).catch(reportError);
  }

  /** The phone could say nothing of these medias. They are settled if that happens on another day, too. */
  async settleUnseen(medias: readonly MediaItem[]) {
    for (const media of medias) this.#settledKeys.addUnseen(getMediaKey(media));
    await this.#save([]).catch(reportError);
  }

  /** Gives a function that tells, from then on, whether the store has a media or has it settled. */
  async findKnown() {
    await this.#settledKeys.load();
    const medias = this.getMomentItems().flatMap((moment) => moment.medias);
    const identifiers = new Set(medias.map(({ localIdentifier }) => localIdentifier));
    return (media: MediaItem) => {
      const { localIdentifier, path } = media;
      const key = getMediaKey(media);
      if (this.#medias.has(key) || this.#settledKeys.has(key)) return true;
      // The user may have corrected its date.
      if (localIdentifier && identifiers.has(localIdentifier)) return true;
      // Older apps have settled identifiers and paths, by which the next phone doesn't know it.
      const isSettled = [localIdentifier, path].some((oldKey = '') =>
        this.#settledKeys.has(oldKey),
      );
      if (isSettled) this.#settledKeys.add(key);
      return isSettled;
    };
  }

  /** Those for which the user has something to do. */
  getOpenMomentItems() {
    return this.#getIds('open').flatMap((id) => this.#moments.get(id) ?? []);
  }

  getWithdrawnMomentIds() {
    return this.#getIds('withdrawn').filter((id) => !this.#leavingIds.has(id));
  }

  /** Stores new moments, all or none. They take the place of what has the same ids. */
  async addMomentList(moments: readonly MomentItem[], { isOpen = false } = {}) {
    await this.#replace(
      moments.map((moment) => {
        const { momentId } = moment;
        const tasks = new Map(isOpen ? this.#tasks.get(momentId) : []);
        return [momentId, moment, isOpen ? tasks.set(phoneUser.uid, 'open') : tasks];
      }),
    );
  }

  /** Writes moments as they are now, with the medias that they have got and without lost ones. */
  async updateMomentList(moments: readonly MomentItem[]) {
    await this.loadFromDatabase();
    // One may have been deleted while its change was on the way.
    const stored = moments.filter((moment) => this.#moments.get(moment.momentId) === moment);
    for (const moment of stored) {
      const { momentId } = moment;
      this.#set(momentId, moment, this.#tasks.get(momentId));
    }
    await this.#save(stored.map(({ momentId }) => momentId));
  }

  /** Writes one media, as when its upload has moved on. What changes during a write goes with the next. */
  async updateMedia({ momentId }: MomentItem, media: MediaItem) {
    await this.loadFromDatabase();
    this.#changedMedias.set(media, momentId);
    this.#nextWrite ??= this.#lastWrite.then(() => {
      this.#nextWrite = undefined;
      const write = this.#writeChangedMedias();
      this.#lastWrite = write.catch(() => {});
      return write;
    });
    await this.#nextWrite;
  }

  async #writeChangedMedias() {
    const changes = [...this.#changedMedias];
    this.#changedMedias.clear();
    const momentIds = changes.map(([, momentId]) => momentId);
    if (this.#unsavedIds.size > 0) {
      await this.#save(momentIds);
      return;
    }
    const sql = 'UPDATE moment SET media = ? WHERE id = ?';
    const statements = changes.map(([media]) => {
      return { sql, values: [writeMedia(media), this.#rowIds.get(media) ?? null] };
    });
    await this.#write(momentIds, statements);
  }

  /**
   * Puts each moment in the place of the id before it, as once the server has given it another. What
   * was to be done stays to be done.
   */
  async moveMomentList(moves: readonly (readonly [fromId: string, moment: MomentItem])[]) {
    await this.loadFromDatabase();
    for (const [fromId, moment] of moves) {
      const { momentId } = moment;
      const tasks = [fromId, momentId].flatMap((id) => [...(this.#tasks.get(id) ?? [])]);
      this.#set(fromId);
      this.#set(momentId, moment, new Map(tasks));
    }
    await this.#save(moves.flatMap(([fromId, { momentId }]) => [fromId, momentId]));
  }

  /** Nothing is left for the user to do for these moments. */
  async closeMomentList(momentIds: readonly string[]) {
    await this.loadFromDatabase();
    for (const id of momentIds) {
      const isLeft = ([uid]: [string, OpenState]) => uid !== '' && uid !== phoneUser.uid;
      this.#setTasks(id, new Map([...(this.#tasks.get(id) ?? [])].filter(isLeft)));
    }
    await this.#save(momentIds);
  }

  /** Deletes moments, all or none. A withdrawn one stays known by its id until it is closed. */
  async deleteMomentList(moments: readonly MomentItem[], { isWithdrawn = false } = {}) {
    for (const { momentId } of moments) this.#leavingIds.add(momentId);
    try {
      await this.#replace(
        moments.map(({ momentId }) => {
          const users = isWithdrawn ? [...(this.#tasks.get(momentId)?.keys() ?? [])] : [];
          return [momentId, undefined, new Map(users.map((uid) => [uid, 'withdrawn']))];
        }),
      );
    } finally {
      for (const { momentId } of moments) this.#leavingIds.delete(momentId);
    }
  }

  async clear() {
    await this.loadFromDatabase();
    const ids = [...this.#moments.keys(), ...this.#tasks.keys()];
    for (const id of ids) this.#set(id);
    await this.#write(ids, [{ sql: 'DELETE FROM moment' }, { sql: 'DELETE FROM task' }]);
  }

  async #load() {
    console.info('MomentModel开始初始化数据库');
    const name = this.tablePrefix + this.familyId;
    const database = await openDatabase(name, create, tellUsersApart, noteUnseen);
    const moments = await this.#readMoments(database);
    const tasks = await database.all<TaskRow>('SELECT * FROM task');
    for (const [id, moment] of moments) {
      moment.medias.sort((a, b) => (a.sortIndex ?? 0) - (b.sortIndex ?? 0));
      this.#set(id, moment);
    }
    for (const { moment_id: id, uid, state } of tasks) {
      const isKnown = state === 'withdrawn' || this.#moments.has(id);
      if (isKnown) this.#tasks.set(id, new Map(this.#tasks.get(id)).set(uid, state));
    }
    console.info('MomentModel初始化数据库完成');
    return database;
  }

  async #readMoments(database: Database) {
    const moments = new Map<string, MomentItem>();
    const sql = 'SELECT * FROM moment WHERE id > ? ORDER BY id LIMIT ?';
    let rows: MediaRow[];
    let lastId = 0;
    do {
      rows = await database.all<MediaRow>(sql, [lastId, portion]);
      for (const row of rows) {
        lastId = row.id;
        try {
          this.#readRow(row, moments);
        } catch (error) {
          // The others are fine.
          reportError(error);
        }
      }
    } while (rows.length === portion);
    this.#lastRowId = lastId;
    return moments;
  }

  /** The first row of a moment tells what is the same for all of them. */
  #readRow(row: MediaRow, moments: Map<string, MomentItem>) {
    const { id, moment_id: momentId, moment_time: time, content, media: text } = row;
    const media = text === null ? undefined : readMedia(text);
    let moment = moments.get(momentId);
    if (!moment) {
      moment = new MomentItem(time ?? undefined, momentId);
      moment.familyId = this.familyId;
      moment.momentContent = content ?? '';
      moments.set(momentId, moment);
    }
    if (!media) return;
    if (device.isIos) console.info(`MomentModel开始读取 :${media.path}`);
    media.id = id;
    this.#rowIds.set(media, id);
    moment.medias.push(media);
  }

  #getIds(wanted: OpenState) {
    return [...this.#tasks]
      .filter(([, tasks]) => (tasks.get(phoneUser.uid) ?? tasks.get('')) === wanted)
      .map(([id]) => id);
  }

  #setTasks(id: string, tasks?: Tasks) {
    if (tasks?.size) this.#tasks.set(id, tasks);
    else this.#tasks.delete(id);
  }

  #set(...[id, moment, tasks]: Entry) {
    const isDone = !this.#tasks.has(id);
    const kept = new Set(moment?.medias);
    for (const media of this.#mediasOfMoments.get(id) ?? []) {
      const key = getMediaKey(media);
      // An edit may open the moment again. What it had before stays backed up.
      if (isDone && isUploaded(media)) this.#backedUpMedias.add(media);
      if (!kept.has(media) && this.#backedUpMedias.has(media)) this.#settledKeys.add(key);
      const left = this.#medias.get(key)?.filter((other) => other !== media) ?? [];
      if (left.length > 0) this.#medias.set(key, left);
      else this.#medias.delete(key);
    }
    this.#setTasks(id, tasks);
    if (!moment) {
      this.#moments.delete(id);
      this.#mediasOfMoments.delete(id);
      return;
    }
    this.#moments.set(id, moment);
    this.#mediasOfMoments.set(id, [...moment.medias]);
    for (const media of moment.medias) {
      const key = getMediaKey(media);
      // Those of other phones have none.
      if (key) this.#medias.set(key, [...(this.#medias.get(key) ?? []), media]);
    }
  }

  /** Changes what the store has under these ids, unless the file refuses it. */
  async #replace(entries: readonly Entry[]) {
    await this.loadFromDatabase();
    const ids = entries.map(([id]) => id);
    const before = ids.map((id): Entry => [id, this.#moments.get(id), this.#tasks.get(id)]);
    for (const entry of entries) this.#set(...entry);
    try {
      await this.#save(ids);
    } catch (error) {
      for (const entry of before) this.#set(...entry);
      throw error;
    }
  }

  /** Has the file follow, for these moments and for those that it has refused before. */
  async #save(momentIds: readonly string[]) {
    const ids = new Set([...this.#unsavedIds, ...momentIds]);
    const statements = [...ids].flatMap((id) => this.#describe(id));
    await this.#settledKeys.save((settled) => this.#write(ids, [...statements, ...settled]));
    for (const id of ids) this.#unsavedIds.delete(id);
  }

  async #write(momentIds: Iterable<string>, statements: readonly Statement[]) {
    const database = await this.loadFromDatabase();
    try {
      await database.batch(statements);
    } catch (error) {
      for (const id of momentIds) this.#unsavedIds.add(id);
      throw error;
    }
  }

  /** The rows of a moment in place of those that the file has. Each media keeps the id of its row. */
  #describe(id: string): Statement[] {
    const moment = this.#moments.get(id);
    const tasks = [...(this.#tasks.get(id) ?? [])];
    const isOpen = tasks.some(([, state]) => state === 'open');
    const { momentTime = null, momentContent = null, medias = [] } = moment ?? {};
    const insert = (rowId: number, media: string | null) => ({
      sql: 'INSERT OR REPLACE INTO moment VALUES (?, ?, ?, ?, ?, ?)',
      values: [rowId, id, this.familyId, momentTime, momentContent, media],
    });
    return [
      { sql: 'DELETE FROM moment WHERE moment_id = ?', values: [id] },
      ...medias.map((media, sortIndex) => {
        const rowId = this.#rowIds.get(media) ?? ++this.#lastRowId;
        this.#rowIds.set(media, rowId);
        Object.assign(media, { id: rowId, sortIndex });
        return insert(rowId, writeMedia(media));
      }),
      ...(isOpen && medias.length === 0 ? [insert(++this.#lastRowId, null)] : []),
      { sql: 'DELETE FROM task WHERE moment_id = ?', values: [id] },
      ...tasks.map((task) => ({ sql: 'INSERT INTO task VALUES (?, ?, ?)', values: [id, ...task] })),
    ];
  }
}

const isUploaded = ({ uploadInfo }: MediaItem) => uploadInfo?.state === UploadState.Uploaded;

/**
 * What tells the gallery's medias apart. They keep their names and times in another folder and on the next
 * phone, where an iPhone's have other identifiers.
 */
export function getMediaKey({ localIdentifier, path = '', displayName, dateAdded }: MediaItem) {
  const name = localIdentifier ? displayName : path.slice(path.lastIndexOf('/') + 1);
  return name && dateAdded ? `${name} ${dateAdded}` : localIdentifier || path;
}
