/** How near to an edge the page scrolls, in pixels. */
const reach = 50;

/** Pixels a millisecond. */
const speed = 0.5;

/** Scrolls a page on while something is held near its upper or lower edge. */
export class EdgeScroller {
  #direction = 0;
  #frame: number | undefined;
  #lastTime = 0;

  constructor(private readonly scroller: Element) {}

  /** Takes the heights on the screen of what is held, and of the edges. */
  follow(y: number, top: number, bottom: number) {
    this.#direction = Number(y > bottom - reach) - Number(y < top + reach);
    if (this.#direction === 0 || this.#frame !== undefined) return;
    this.#lastTime = performance.now();
    this.#frame = requestAnimationFrame(this.#scroll);
  }

  stop() {
    this.#direction = 0;
  }

  readonly #scroll = (time: number) => {
    this.#frame = undefined;
    if (this.#direction === 0) return;
    const way = this.#direction * speed * Math.max(time - this.#lastTime, 0);
    this.#lastTime = time;
    this.scroller.scrollTop += way;
    this.#frame = requestAnimationFrame(this.#scroll);
  };
}
