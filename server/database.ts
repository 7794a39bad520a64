import { mkdirSync } from 'node:fs';
import { dirname } from 'node:path';
import Sqlite from 'libsql';
import { schema } from './schema';

/** Anything else would end the process: the package takes no truth values and no objects. */
export type Value = string | number | null | undefined;

/** How long a change waits for another server on the same data, in milliseconds. */
const timeout = 4000;

/**
 * All that outlives the server, in one SQLite file. It is asked for by query and never held in
 * memory, so two servers on the same data see the same.
 */
export class Database {
  readonly #file: Sqlite.Database;
  readonly #statements = new Map<string, Sqlite.Statement>();
  #afterCommit: (() => void)[] = [];

  constructor(path: string) {
    mkdirSync(dirname(path), { recursive: true });
    this.#file = new Sqlite(path, { timeout });
    this.#file.exec('PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL');
    this.transaction(() => this.#file.exec(schema));
  }

  all<Row>(sql: string, ...values: Value[]) {
    return this.#prepare(sql).all(toArguments(values)) as Row[];
  }

  get<Row>(sql: string, ...values: Value[]): Row | undefined {
    return this.all<Row>(sql, ...values)[0];
  }

  /** Changes rows and tells how many. */
  run(sql: string, ...values: Value[]) {
    return this.#prepare(sql).run(toArguments(values)).changes;
  }

  /**
   * Checks and writes in one piece: nobody else changes anything meanwhile, and all of it is kept or
   * nothing. It fails if it can't be. The work itself may not wait for anything.
   */
  transaction<Result>(work: () => Result): Result {
    if (this.#file.inTransaction) return work();
    this.#file.exec('BEGIN IMMEDIATE');
    try {
      const result = work();
      this.#file.exec('COMMIT');
      for (const step of this.#afterCommit.splice(0)) step();
      return result;
    } catch (error) {
      this.#afterCommit = [];
      // A full disk may have ended it already.
      if (this.#file.inTransaction) this.#file.exec('ROLLBACK');
      throw error;
    }
  }

  /** For what may happen only once the changes of the running transaction can't be lost any more. */
  afterCommit(step: () => void) {
    if (this.#file.inTransaction) this.#afterCommit.push(step);
    else step();
  }

  close() {
    this.#file.close();
  }

  #prepare(sql: string) {
    const known = this.#statements.get(sql);
    if (known) return known;
    const statement = this.#file.prepare(sql);
    this.#statements.set(sql, statement);
    return statement;
  }
}

function toArguments(values: Value[]) {
  return values.map((value) => value ?? null);
}
