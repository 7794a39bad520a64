import { readFileSync, renameSync } from 'node:fs';
import { replaceFile } from './replace_file';

/** How long changes are gathered before they are written, in milliseconds. */
const writeDelay = 100;

/** How long after a failure they are written again. */
const retryDelay = 5000;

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
  readonly #stopWaiting: () => void;
  /** There is one as long as the file lacks a change. */
  #timer: NodeJS.Timeout | undefined;
  #afterWrite: (() => void)[] = [];

  constructor(path: string) {
    this.#path = path;
    this.#read();
    this.#stopWaiting = onProcessEnd(() => this.#write());
  }

  /** The table of this name, with the rows that are there from earlier runs. */
  table<Row>(name: string) {
    return (this.#tables.get(name) ?? this.#addTable(name, [])) as Table<Row>;
  }

  /** For what may happen only once the changes so far can't be lost any more. */
  afterWrite(step: () => void) {
    this.#afterWrite.push(step);
  }

  close() {
    this.#write();
    clearTimeout(this.#timer);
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
    const text = readIfThere(this.#path);
    if (text === undefined) return;
    try {
      const tables: Record<string, [string, unknown][]> = JSON.parse(text);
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

  /** Writes what has changed. */
  #write() {
    if (!this.#timer) return;
    clearTimeout(this.#timer);
    const tables = [...this.#tables].map(([name, rows]) => [name, [...rows]]);
    try {
      replaceFile(this.#path, JSON.stringify(Object.fromEntries(tables)));
      this.#timer = undefined;
      for (const step of this.#afterWrite.splice(0)) step();
    } catch (error) {
      console.error(`The server's data can't be written to ${this.#path}`, error);
      this.#timer = setTimeout(() => this.#write(), retryDelay);
    }
  }
}

function readIfThere(path: string) {
  try {
    return readFileSync(path, 'utf8');
  } catch (error) {
    const { code, message } = error as NodeJS.ErrnoException;
    if (code === 'ENOENT') return undefined;
    throw new Error(`The server's data can't be read from ${path}: ${message}`);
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
