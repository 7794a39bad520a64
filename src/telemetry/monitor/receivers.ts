/** Who wants which objects, by their exact class and the oldest first. */
export class Receivers<Receiver> {
  readonly #sets = new Map<unknown, Set<Receiver>>();

  add(receiver: Receiver, types: readonly unknown[]) {
    for (const type of types) {
      const receivers = this.#sets.get(type) ?? new Set();
      this.#sets.set(type, receivers.add(receiver));
    }
  }

  get(object: object): Iterable<Receiver> {
    return this.#sets.get(object.constructor) ?? [];
  }
}
