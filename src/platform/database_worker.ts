import startSqlite, {
  type SAHPoolUtil,
  type Database as Sqlite,
  type Sqlite3Static,
} from '@sqlite.org/sqlite-wasm';
import type { Answer, Call, Statement } from './database';

/** How long a page that has gone may still hold the files, in milliseconds. */
const patience = 10_000;

let databases: Databases | undefined;
let turn = Promise.resolve();

addEventListener('message', ({ data }: MessageEvent<Call>) => {
  turn = turn.then(async () => postMessage(await answer(data)));
});

async function answer({ step, name, schema, statements }: Call): Promise<Answer> {
  try {
    databases ??= await Databases.start();
    const database = await databases.open(name, schema);
    return { result: databases[step](database, statements) };
  } catch (error) {
    return { error };
  }
}

/** SQLite and the pool of files that it keeps its databases in. */
class Databases {
  readonly #open = new Map<string, Sqlite>();

  private constructor(
    private readonly sqlite: Sqlite3Static,
    private readonly pool: SAHPoolUtil,
  ) {}

  static async start() {
    const sqlite = await startSqlite();
    return new Databases(sqlite, await openPool(sqlite));
  }

  async open(name: string, schema: readonly string[]) {
    const open = this.#open.get(name);
    if (open) return open;
    // No name can lead to another one's files.
    const path = `/${encodeURIComponent(name)}.db`;
    const paths = this.pool.getFileNames().filter((path) => path.endsWith('.db'));
    // Beside each database lies its journal while it is written.
    await this.pool.reserveMinimumCapacity(2 * new Set([...paths, path]).size);

    const database = new this.pool.OpfsSAHPoolDb(path);
    try {
      database.transaction(() => {
        const version = Number(database.selectValue('PRAGMA user_version'));
        if (version >= schema.length) return;
        for (const change of schema.slice(version)) database.exec(change);
        database.exec(`PRAGMA user_version = ${schema.length}`);
      });
    } catch (error) {
      database.close();
      throw error;
    }
    this.#open.set(name, database);
    return database;
  }

  read(database: Sqlite, statements: readonly Statement[]) {
    return statements.flatMap(({ sql, values = [] }) => database.selectObjects(sql, [...values]));
  }

  /** Gives the ids of the new rows. */
  write(database: Sqlite, statements: readonly Statement[]) {
    const { capi } = this.sqlite;
    return database.transaction(() =>
      statements.flatMap(({ sql, values = [] }) => {
        capi.sqlite3_set_last_insert_rowid(database, 0n);
        database.exec(sql, { bind: [...values] });
        return Number(capi.sqlite3_last_insert_rowid(database)) || [];
      }),
    );
  }
}

async function openPool(sqlite: Sqlite3Static) {
  const options = {
    // Else a failure would delete all databases.
    preserveOnInitFailure: true,
    forceReinitIfPreviouslyFailed: true,
    // Whoever asks hears of errors.
    verbosity: 0,
  };
  const end = Date.now() + patience;
  for (;;) {
    try {
      return await sqlite.installOpfsSAHPoolVfs(options);
    } catch (error) {
      const isInUse = error instanceof DOMException && error.name === 'NoModificationAllowedError';
      if (!isInUse || Date.now() > end) throw error;
      await new Promise((resolve) => setTimeout(resolve, 50));
    }
  }
}
