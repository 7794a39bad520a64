/** A map of limited size. What was asked for longest ago has to go first. */
export class RecentMap<Key, Value> extends Map<Key, Value> {
  constructor(
    private readonly limit: number,
    private readonly onForget?: (value: Value) => void,
  ) {
    super();
  }

  override get(key: Key) {
    const value = super.get(key);
    if (value !== undefined) this.#putLast(key, value);
    return value;
  }

  override set(key: Key, value: Value) {
    this.#putLast(key, value);
    const [oldest] = this;
    if (oldest && this.size > this.limit) {
      this.delete(oldest[0]);
      this.onForget?.(oldest[1]);
    }
    return this;
  }

  #putLast(key: Key, value: Value) {
    this.delete(key);
    super.set(key, value);
  }
}
