import { files } from '../platform/files';
import { folders } from '../platform/folders';
import type { BaseItem } from './base_item';
import { ConfigManger } from './config_manger';

/** The file that keeps the items of one list over a restart. */
export class ListFile {
  /** What the file is to hold next. */
  #next: readonly BaseItem[] | undefined;
  #writing: Promise<void> | undefined;

  constructor(readonly listId: string) {}

  /** A file that can't be read counts as empty: the server has all of it. */
  async read(): Promise<BaseItem[]> {
    try {
      const text = await files.readText(this.#path);
      return text === undefined ? [] : ConfigManger.readItems(JSON.parse(text).items);
    } catch (error) {
      reportError(error);
      return [];
    }
  }

  /**
   * Replaces the file; without items it is deleted. Of what is asked for during a write only the
   * last is done, and all wait for it.
   */
  write(items: readonly BaseItem[]): Promise<void> {
    this.#next = items;
    this.#writing ??= this.#writeAll();
    return this.#writing;
  }

  async #writeAll() {
    while (this.#next) {
      const items = this.#next;
      this.#next = undefined;
      try {
        if (items.length) await files.write(this.#path, JSON.stringify({ items }));
        else await files.delete(this.#path);
      } catch (error) {
        reportError(error);
        // An old list would bring back what has been deleted.
        if (items.length) await files.delete(this.#path).catch(reportError);
      }
    }
    this.#writing = undefined;
  }

  /** The id comes from the server: it can't lead elsewhere. */
  get #path() {
    return `${folders.documents}/feed/${encodeURIComponent(this.listId)}.json`;
  }
}
