import type { BaseItem } from './base_item';
import { ListFile } from './list_file';

/** One list of the phone: in memory, and in a file for the next start. */
class CachedList {
  readonly file: ListFile;
  #items: readonly BaseItem[] | undefined;
  #reading: Promise<void> | undefined;

  constructor(listId: string) {
    this.file = new ListFile(listId);
  }

  /** Nothing before the list is read. */
  get items() {
    return this.#items ?? [];
  }

  set items(items) {
    this.#items = items;
  }

  /** Reads the file, once. Others may have changed the list by then. */
  async read() {
    if (this.#items) return;
    this.#reading ??= this.#readFile();
    await this.#reading;
  }

  async #readFile() {
    const items = await this.file.read();
    this.#items ??= items;
  }

  replace(items: readonly BaseItem[]) {
    this.#items = items;
    return this.file.write(items);
  }
}

/**
 * The items of all feeds, by the id of their list. An open list hands in each change of its items;
 * whoever changes one that isn't open does it here. The lists themselves are never changed.
 */
class FeedLists {
  readonly #lists = new Map<string, CachedList>();

  async findBaseItemsById(listId: string): Promise<readonly BaseItem[]> {
    return (await this.#read(listId)).items;
  }

  /** Gives a list that isn't open other items. Each change finds what the ones before it have left. */
  async changeItems(
    listId: string,
    change: (items: readonly BaseItem[]) => readonly BaseItem[],
  ): Promise<void> {
    const list = await this.#read(listId);
    const items = change(list.items);
    if (items !== list.items) await list.replace(items);
  }

  deleteAllById(listId: string): Promise<void> {
    return this.#get(listId).replace([]);
  }

  /** An open list shows these items now. */
  syncDataFromState(listId: string, items: readonly BaseItem[]) {
    this.#get(listId).items = items;
  }

  /** Writes to the file what the next start shows. */
  saveToLocalData(listId: string, items: readonly BaseItem[]): Promise<void> {
    return this.#get(listId).file.write(items);
  }

  async #read(listId: string) {
    const list = this.#get(listId);
    await list.read();
    return list;
  }

  #get(listId: string) {
    const list = this.#lists.get(listId) ?? new CachedList(listId);
    this.#lists.set(listId, list);
    return list;
  }
}

export const FeedsDB = new FeedLists();
