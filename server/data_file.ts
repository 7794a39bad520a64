import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';

/** How long changes are gathered before they are written, in milliseconds. */
const writeDelay = 100;

/** Rows by their ids. They never change in place: only what `set` and `delete` hear of is kept. */
export class Table<Row> extends Map<string, Readonly<Row>> {
  readonly #changed: () => void;

  constructor(rows: Iterable<[string, Row]>, changed: () => void) {
    super();
    for (const [id, row] of rows) super.set(id, row);
    this.#changed = changed;
  }

  override set(id: string, row: Readonly<Row>) {
    super.set(id, row);
    this.#changed();
    return this;
  }

  override delete(id: string) {
    const found = super.delete(id);
    if (found) this.#changed();
    return found;
  }

  override clear() {
    super.clear();
    this.#changed();
  }
}

/** All that outlives the server: tables in memory, and a file of JSON that follows them. */
export class DataFile {
  readonly #path: string;
  readonly #tables = new Map<string, Table<unknown>>();
  readonly #stopWaiting = onProcessEnd(() => this.#write());
  #timer: NodeJS.Timeout | undefined;

  constructor(path: string) {
    this.#path = path;
    if (existsSync(path)) this.#read();
  }

  /** The table of this name, with the rows that are there from earlier runs. */
  table<Row>(name: string) {
    return (this.#tables.get(name) ?? this.#addTable(name, [])) as Table<Row>;
  }

  close() {
    this.#write();
    this.#stopWaiting();
  }

  #addTable(name: string, rows: Iterable<[string, unknown]>) {
    const table = new Table(rows, () => {
      this.#timer ??= setTimeout(() => this.#write(), writeDelay);
    });
    this.#tables.set(name, table);
    return table;
  }

  #read() {
    try {
      const tables: Record<string, [string, unknown][]> = JSON.parse(
        readFileSync(this.#path, 'utf8'),
      );
      for (const [name, rows] of Object.entries(tables)) this.#addTable(name, rows);
    } catch (error) {
      const kept = `${this.#path}.${Date.now()}`;
      renameSync(this.#path, kept);
      this.#tables.clear();
      console.error(
        `The server starts empty. Its data can't be read and is kept in ${kept}`,
        error,
      );
    }
  }

  /** Writes what has changed. Whatever happens meanwhile, the file is whole: the old or the new. */
  #write() {
    if (!this.#timer) return;
    clearTimeout(this.#timer);
    this.#timer = undefined;
    const tables = [...this.#tables].map(([name, rows]) => [name, [...rows]]);
    const next = `${this.#path}.next`;
    try {
      mkdirSync(dirname(this.#path), { recursive: true });
      writeFileSync(next, JSON.stringify(Object.fromEntries(tables)), { flush: true });
      renameSync(next, this.#path);
    } catch (error) {
      console.error(`The server's data can't be written to ${this.#path}`, error);
    }
  }
}

/** Calls back when the process ends. Gives a function that takes this back. */
function onProcessEnd(callback: () => void) {
  // Left alone, these end the process without its "exit" event.
  const signals = ['SIGINT', 'SIGHUP'] as const;
  const end = (signal: NodeJS.Signals) => {
    callback();
    if (process.listenerCount(signal) === 0) process.kill(process.pid, signal);
  };
  process.on('exit', callback);
  for (const signal of signals) process.once(signal, end);
  return () => {
    process.off('exit', callback);
    for (const signal of signals) process.off(signal, end);
  };
}
