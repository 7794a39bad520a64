import { ChangeNotifier } from './change_notifier';
import { lifecycle } from './lifecycle';

/** Tells that another day has begun: at midnight, or when the user comes back to the app after it. */
class Today extends ChangeNotifier<void> {
  #date = '';
  #timer = 0;

  constructor() {
    super();
    lifecycle.subscribe((state) => {
      if (state === 'resumed') this.#check();
    });
    this.#check();
  }

  /** As "Fri Mar 05 2021". */
  get date() {
    return this.#date;
  }

  #check() {
    const now = new Date();
    clearTimeout(this.#timer);
    this.#timer = window.setTimeout(
      () => this.#check(),
      new Date(now).setHours(24, 0, 0, 0) - +now,
    );
    if (this.#date === now.toDateString()) return;
    this.#date = now.toDateString();
    this.notify();
  }
}

export const today = new Today();
