import type { Database, Statement } from '../../platform/database';
import { TimeUtils } from '../../shell/utils/time_utils';
import { runOnce } from './run_once';

/** So many are read at once. The page draws and hears the user in between. */
const portion = 1000;

/** The day is the one on which the phone could say nothing of the media. What is settled has none. */
type Entry = readonly [key: string, unseenDay: number | null];

interface KeyRow {
  readonly media_key: string;
  readonly unseen_day: number | null;
}

/**
 * The keys of medias that no scan has to look at again, as their family's file has them. There may be
 * as many as the phone has photos, so they are read only once a scan asks.
 */
export class SettledKeys {
  readonly load = runOnce(() => this.#load());
  readonly #days = new Map<string, number | null>();
  #unsaved: Entry[] = [];

  constructor(private readonly open: () => Promise<Database>) {}

  has(key: string) {
    return this.#days.get(key) === null;
  }

  add(key: string) {
    if (key && !this.has(key)) this.#set(key, null);
  }

  /**
   * The phone could say nothing of that media, as while its card is out. It is settled once that
   * happens on another day. To be called after `load`.
   */
  addUnseen(key: string) {
    const today = TimeUtils.getDateByTime(Date.now());
    const day = this.#days.get(key);
    if (day === undefined) this.#set(key, today);
    else if (day !== today) this.add(key);
  }

  /** Has the file get what it lacks. What it refuses goes with the next change. */
  async save(write: (statements: readonly Statement[]) => Promise<unknown>) {
    const entries = this.#unsaved;
    this.#unsaved = [];
    const sql = 'INSERT OR REPLACE INTO past_media VALUES (?, ?)';
    try {
      await write(entries.map((values) => ({ sql, values })));
    } catch (error) {
      this.#unsaved.unshift(...entries);
      throw error;
    }
  }

  #set(...entry: Entry) {
    this.#days.set(...entry);
    this.#unsaved.push(entry);
  }

  async #load() {
    const database = await this.open();
    const sql = 'SELECT * FROM past_media WHERE media_key > ? ORDER BY media_key LIMIT ?';
    let rows: KeyRow[];
    let last = '';
    do {
      rows = await database.all<KeyRow>(sql, [last, portion]);
      for (const { media_key: key, unseen_day: day } of rows) {
        last = key;
        // What has come since is newer.
        if (!this.#days.has(key)) this.#days.set(key, day);
      }
    } while (rows.length === portion);
  }
}
