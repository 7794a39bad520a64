/**
 * Lets a few pieces of slow work run at a time. Whoever has the least at work comes first, and nobody
 * has all places: what one account asks for holds up nobody else.
 */
export class Turns {
  readonly #places: number;
  /** Whose work runs. */
  readonly #working: string[] = [];
  /** What each waits for. Whoever has had a turn comes behind the others. */
  readonly #waiting = new Map<string, (() => void)[]>();

  constructor(places: number) {
    this.#places = places;
  }

  async take<Result>(who: string, work: () => Promise<Result>) {
    await new Promise<void>((start) => {
      const pieces = this.#waiting.get(who) ?? [];
      pieces.push(start);
      this.#waiting.set(who, pieces);
      this.#startNext();
    });
    try {
      return await work();
    } finally {
      this.#working.splice(this.#working.indexOf(who), 1);
      this.#startNext();
    }
  }

  #startNext() {
    const next = this.#working.length < this.#places && this.#findNext();
    if (!next) return;
    const [who, pieces] = next;
    this.#working.push(who);
    pieces.shift()?.();
    this.#waiting.delete(who);
    if (pieces.length > 0) this.#waiting.set(who, pieces);
  }

  #findNext() {
    const count = (who: string) => this.#working.filter((other) => other === who).length;
    for (let share = 0; share < this.#places - 1; share += 1) {
      for (const waiting of this.#waiting) if (count(waiting[0]) === share) return waiting;
    }
    return undefined;
  }
}
