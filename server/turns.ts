interface Waiting {
  readonly who: string;
  readonly start: () => void;
}

/**
 * Lets a few pieces of slow work run at a time. Whoever has the least at work comes first, and nobody
 * has all places: what one account asks for holds up nobody else.
 */
export class Turns {
  readonly #places: number;
  /** Whose work runs. */
  readonly #working: string[] = [];
  #waiting: Waiting[] = [];

  constructor(places: number) {
    this.#places = places;
  }

  async take<Result>(who: string, work: () => Promise<Result>) {
    await new Promise<void>((start) => {
      this.#waiting.push({ who, start });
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
    if (this.#working.length === this.#places) return;
    const count = (who: string) => this.#working.filter((other) => other === who).length;
    for (let share = 0; share < this.#places - 1; share += 1) {
      const index = this.#waiting.findIndex(({ who }) => count(who) === share);
      const [next] = index < 0 ? [] : this.#waiting.splice(index, 1);
      if (!next) continue;
      this.#working.push(next.who);
      next.start();
      // The others come before whatever else they ask for.
      const isOwn = ({ who }: Waiting) => who === next.who;
      this.#waiting = [
        ...this.#waiting.filter((piece) => !isOwn(piece)),
        ...this.#waiting.filter(isOwn),
      ];
      return;
    }
  }
}
