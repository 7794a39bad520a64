import { randomUUID } from 'node:crypto';
import { createReadStream, existsSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import type { DataFile } from './data_file';
import { replaceFile } from './replace_file';

interface StoredFile {
  readonly type: string;
  /** The only family that may see it. */
  readonly familyId?: string;
}

/** Pictures and whatever else would swell the data file. Each is a file of its own in a folder. */
export class Files {
  readonly #folder: string;
  readonly #data: DataFile;
  readonly #files;

  constructor(folder: string, data: DataFile) {
    this.#folder = folder;
    this.#data = data;
    this.#files = data.table<StoredFile>('files');
  }

  /** Keeps a file and gives the id that finds it again. */
  add(file: StoredFile, content: Buffer) {
    const id = randomUUID();
    replaceFile(join(this.#folder, id), content);
    this.#files.set(id, file);
    return id;
  }

  /** The family that a file belongs to, if it does belong to one. */
  getFamilyId(id: string) {
    return this.#files.get(id)?.familyId;
  }

  /** The id may be anything that somebody has sent: only one that was given out leads to a file. */
  open(id: string) {
    const file = this.#files.get(id);
    const path = join(this.#folder, id);
    return file && existsSync(path) ? { ...file, content: createReadStream(path) } : undefined;
  }

  /** The file goes once nothing names it any more, also after a crash. */
  delete(id: string) {
    if (!this.#files.delete(id)) return;
    this.#data.afterWrite(() => rmSync(join(this.#folder, id), { force: true }));
  }

  deleteOfFamily(familyId: string) {
    for (const [id, file] of this.#files) if (file.familyId === familyId) this.delete(id);
  }
}
