import type { UploadRecord } from './upload_record';

/** The phone's records on its disk. */
export class RecordStore {
  #database: Promise<IDBDatabase> | undefined;

  /** Completes once all of them are on the disk. Otherwise it fails, and none is. */
  async write(records: readonly UploadRecord[]) {
    const store = await this.#open('readwrite');
    for (const part of split(records)) {
      await Promise.all(part.map((record) => getResult(store.put(record))));
    }
    await complete(store.transaction);
  }

  /** Those of the records that there are. */
  async read(ids: readonly string[]) {
    const store = await this.#open('readonly');
    const found: UploadRecord[] = [];
    for (const part of split(ids)) {
      const records = await Promise.all(
        part.map((id) => getResult<UploadRecord | undefined>(store.get(id))),
      );
      found.push(...records.filter((record) => record !== undefined));
    }
    return found;
  }

  async delete(ids: readonly string[]) {
    const store = await this.#open('readwrite');
    for (const id of ids) store.delete(id);
    await complete(store.transaction);
  }

  /** How many there are, and those that have changed last, the newest first. */
  async getLatest(count: number) {
    const store = await this.#open('readonly');
    const total = getResult(store.count());
    const records: UploadRecord[] = [];
    const search = store.index('changed_at').openCursor(null, 'prev');
    await new Promise<void>((resolve, reject) => {
      search.onerror = () => reject(search.error);
      search.onsuccess = () => {
        const cursor = search.result;
        if (!cursor || records.length === count) return resolve();
        records.push(cursor.value);
        cursor.continue();
      };
    });
    return { total: await total, records };
  }

  async #open(mode: 'readonly' | 'readwrite') {
    this.#database ??= openDatabase();
    try {
      const database = await this.#database;
      return database.transaction('records', mode, { durability: 'strict' }).objectStore('records');
    } catch (error) {
      // The next one tries again, as when the disk was full.
      this.#database = undefined;
      throw error;
    }
  }
}

/** The phone shares the app's thread, which thousands at once would hold up. */
function* split<Item>(items: readonly Item[]) {
  for (let at = 0; at < items.length; at += 500) yield items.slice(at, at + 500);
}

function openDatabase() {
  const request = indexedDB.open('uploads', 1);
  request.onupgradeneeded = () => {
    const store = request.result.createObjectStore('records', { keyPath: 'record_id' });
    store.createIndex('changed_at', 'changed_at');
  };
  return getResult(request);
}

function getResult<Result>(request: IDBRequest<Result>) {
  return new Promise<Result>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}

function complete(transaction: IDBTransaction) {
  return new Promise<void>((resolve, reject) => {
    transaction.oncomplete = () => resolve();
    transaction.onabort = () => reject(transaction.error);
  });
}
