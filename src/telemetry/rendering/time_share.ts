/**
 * Gives work that every change of the page asks for only a part of the time: a page can change in
 * each frame, and would get slow. Work that has to wait is done later, unless newer work comes.
 */
export class TimeShare {
  #next = 0;
  #timer: ReturnType<typeof setTimeout> | undefined;

  /** After each work there is a pause, so many times as long. */
  constructor(private readonly pause: number) {}

  run(work: () => void) {
    clearTimeout(this.#timer);
    const start = performance.now();
    if (start < this.#next) {
      this.#timer = setTimeout(() => this.run(work), Math.ceil(this.#next - start));
      return;
    }
    work();
    this.#next = start + this.pause * (performance.now() - start);
  }

  /** Forgets what waits. The next work is done at once. */
  reset() {
    clearTimeout(this.#timer);
    this.#next = 0;
  }
}
