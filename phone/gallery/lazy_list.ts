/** A list of which only as much is there as somebody has read. */
export class LazyList<Item> {
  readonly #source: Iterator<Item>;
  readonly #items: Item[] = [];

  constructor(source: Iterable<Item>) {
    this.#source = source[Symbol.iterator]();
  }

  /**
   * Reads the source to its end, so that must be finite.
   */
  get length() {
    while (this.#grow());
    return this.#items.length;
  }

  slice(start: number, end: number) {
    while (this.#items.length < end && this.#grow());
    return this.#items.slice(start, end);
  }

  *[Symbol.iterator]() {
    // Loops may overlap: each has its own index and first reads what is there. With three items
    // present, only index 3 fetches another.
    for (let index = 0; index < this.#items.length || this.#grow(); index++) {
      yield this.#items[index] as Item;
    }
  }

  #grow() {
    const { done, value } = this.#source.next();
    if (!done) this.#items.push(value);
    return !done;
  }
}
