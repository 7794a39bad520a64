import { mkdirSync } from 'node:fs';
import { dirname } from 'node:path';
import Sqlite from 'libsql';
import { Refusal } from './requests';
import { additions, schema } from './schema';

/** Anything else would end the process: the package takes no truth values and no objects. */
export type Value = string | number | null | undefined;

/** How long a change waits for another server on the same data, in milliseconds. */
const timeout = 4000;

interface Transaction {
  readonly steps: (() => unknown)[];
  /** Why nothing of it can be kept. */
  failure?: unknown;
}

/**
 * All that outlives the server, in one SQLite file. It is asked for by query and never held in
 * memory, so two servers on the same data see the same.
 */
export class Database {
  readonly #file: Sqlite.Database;
  /** By their texts, which therefore never contain values. A list goes in as JSON, for `json_each`. */
  readonly #statements = new Map<string, Sqlite.Statement>();
  #running: Transaction | undefined;

  constructor(path: string) {
    mkdirSync(dirname(path), { recursive: true });
    this.#file = new Sqlite(path, { timeout });
    waitForOthers(() => this.#file.exec('PRAGMA journal_mode = WAL'));
    this.#file.exec('PRAGMA synchronous = NORMAL');
    this.transaction(() => this.#completeSchema());
  }

  all<Row>(sql: string, ...values: Value[]) {
    return this.#attempt(() => this.#prepare(sql).all(toArguments(values)) as Row[]);
  }

  get<Row>(sql: string, ...values: Value[]): Row | undefined {
    return this.all<Row>(sql, ...values)[0];
  }

  /** Changes rows and tells how many. What gives rows, as "RETURNING" does, is for `all` and `get`. */
  run(sql: string, ...values: Value[]) {
    return this.#attempt(() => this.#prepare(sql).run(toArguments(values)).changes);
  }

  /**
   * Checks and writes in one piece: nobody else changes anything meanwhile, and all of it is kept or
   * nothing. It fails if it can't be. The work itself may not wait for anything. Inside another
   * transaction it is a part of that.
   */
  transaction<Result>(work: () => Result): Result {
    if (this.#running) return this.#attempt(work);
    this.#file.exec('BEGIN IMMEDIATE');
    const running: Transaction = { steps: [] };
    this.#running = running;
    let result: Result;
    try {
      result = work();
      if (running.failure) throw running.failure;
      this.#file.exec('COMMIT');
    } catch (error) {
      // A full disk may have ended it already.
      if (this.#file.inTransaction) this.#file.exec('ROLLBACK');
      throw error;
    } finally {
      this.#running = undefined;
    }
    for (const step of running.steps) void follow(step);
    return result;
  }

  /** For what may happen only once the changes of the running transaction can't be lost any more. */
  afterCommit(step: () => unknown) {
    if (this.#running) this.#running.steps.push(step);
    else void follow(step);
  }

  /** How much can be written before the file grows: deleted rows leave their room to others. */
  getFreeBytes() {
    const sql =
      'SELECT freelist_count * page_size AS bytes FROM pragma_freelist_count, pragma_page_size';
    return this.get<{ bytes: number }>(sql)?.bytes ?? 0;
  }

  close() {
    // They would hold the file open.
    this.#statements.clear();
    this.#file.close();
  }

  #completeSchema() {
    this.#file.exec(schema);
    const known = this.get<{ user_version: number }>('PRAGMA user_version')?.user_version ?? 0;
    for (const [index, addition] of additions.entries()) {
      if (index < known) continue;
      this.#file.exec(`${addition}; PRAGMA user_version = ${index + 1}`);
    }
  }

  /**
   * After a failure the running transaction does nothing more, even if somebody catches the error:
   * SQLite may have taken back what came before, and would keep alone what comes now.
   */
  #attempt<Result>(work: () => Result) {
    const running = this.#running;
    if (running?.failure) throw running.failure;
    try {
      return work();
    } catch (error) {
      if (running) running.failure = error;
      throw error;
    }
  }

  #prepare(sql: string) {
    const known = this.#statements.get(sql);
    if (known) return known;
    const statement = this.#file.prepare(sql);
    this.#statements.set(sql, statement);
    return statement;
  }
}

/** The change is kept, so its answer is a success whatever happens here. */
async function follow(step: () => unknown) {
  try {
    await step();
  } catch (error) {
    console.error(error);
  }
}

/** SQLite itself doesn't wait when two servers open a new file at once. */
function waitForOthers(work: () => void) {
  const end = Date.now() + timeout;
  for (;;) {
    try {
      return work();
    } catch (error) {
      if ((error as { code?: string }).code !== 'SQLITE_BUSY' || Date.now() > end) throw error;
      Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, 10);
    }
  }
}

/** A lone null would end the process too, unless it is in a list. */
function toArguments(values: Value[]) {
  return values.map((value) => {
    if (typeof value === 'string' && value.includes('\0')) {
      throw new Refusal(400, 'What follows a zero character would be lost');
    }
    return value ?? null;
  });
}
