export type Value = string | number | null;

export interface Statement {
  readonly sql: string;
  /** For the question marks in it, in their order. */
  readonly values?: readonly Value[];
}

/** Tables on the phone, in a file of their own. */
export interface Database {
  all<Row>(sql: string, values?: readonly Value[]): Promise<Row[]>;
  /** Gives the id of the new row, if there is one. */
  run(sql: string, values?: readonly Value[]): Promise<number | undefined>;
  /** Does all of it or, when it fails, nothing. Gives the ids of the new rows. */
  batch(statements: readonly Statement[]): Promise<number[]>;
}

/** What the worker is asked for. It answers in the same order. */
export interface Call {
  readonly step: 'read' | 'write';
  readonly name: string;
  readonly schema: readonly string[];
  readonly statements: readonly Statement[];
}

export type Answer = { readonly result: unknown } | { readonly error: unknown };

interface Caller {
  resolve(result: unknown): void;
  reject(error: unknown): void;
}

/** Starts with the first call. */
let worker: Worker | undefined;

/** Those who wait for an answer, in the order in which the answers come. */
const callers: Caller[] = [];

/**
 * Opens the database of that name. The first text of `schema` makes the tables of a new one, and each
 * one after it changes those that an older app has made.
 */
export async function openDatabase(name: string, ...schema: string[]): Promise<Database> {
  const ask = <Result>(step: Call['step'], statements: readonly Statement[]) =>
    call<Result>({ step, name, schema, statements });
  const database: Database = {
    all: (sql, values) => ask('read', [{ sql, values }]),
    run: async (sql, values) => (await database.batch([{ sql, values }]))[0],
    batch: (statements) => ask('write', statements),
  };
  await database.batch([]);
  return database;
}

function call<Result>(call: Call) {
  worker ??= startWorker();
  worker.postMessage(call);
  return new Promise<Result>((resolve, reject) => {
    callers.push({ resolve, reject });
  });
}

function startWorker() {
  const started = new Worker(new URL('./database_worker.ts', import.meta.url), { type: 'module' });
  started.onmessage = ({ data }: MessageEvent<Answer>) => {
    const caller = callers.shift();
    if ('error' in data) caller?.reject(data.error);
    else caller?.resolve(data.result);
  };
  // It could not be loaded. The next call tries again.
  started.onerror = () => {
    started.terminate();
    worker = undefined;
    const error = new Error('The code of the databases can not be loaded');
    for (const caller of callers.splice(0)) caller.reject(error);
  };
  return started;
}
