import type { App } from './app';

/** Holds back what the app can't take yet, and after a new start again. */
export class Gate {
  #isOpen = false;
  #waiting: (() => void)[] = [];

  constructor(app: App) {
    app.resets.subscribe(() => {
      this.#isOpen = false;
    });
  }

  open() {
    this.#isOpen = true;
    for (const step of this.#waiting.splice(0)) step();
  }

  pass(step: () => void) {
    if (this.#isOpen) step();
    else this.#waiting.push(step);
  }
}
