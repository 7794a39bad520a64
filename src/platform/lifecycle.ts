import { addListener, callListeners } from './listeners';

/** From the foreground away: shown, losing the user's attention, hidden, about to end. */
const states = ['resumed', 'inactive', 'paused', 'detached'] as const;

export type LifecycleState = (typeof states)[number];

class Lifecycle {
  #state: LifecycleState = 'resumed';
  readonly #listeners: ((state: LifecycleState) => void)[] = [];

  get state() {
    return this.#state;
  }

  get isAppInBackground() {
    return this.#state !== 'resumed';
  }

  /** Takes the states from the page that the app runs in. */
  followPage() {
    const follow = () => this.change(document.hidden ? 'paused' : 'resumed');
    document.addEventListener('visibilitychange', follow);
    addEventListener('pagehide', () => this.change('detached'));
    follow();
  }

  /** Hears each new state until the returned function is called. */
  listen(listener: (state: LifecycleState) => void) {
    return addListener(this.#listeners, listener);
  }

  /** Leaves the foreground step by step, and comes back to it at once. */
  change(state: LifecycleState) {
    const from = states.indexOf(this.#state);
    const steps = state === 'resumed' ? [] : states.slice(from + 1, states.indexOf(state) + 1);
    if (state === 'resumed' && from > 0) steps.push(state);
    for (const step of steps) {
      this.#state = step;
      callListeners(this.#listeners, step);
    }
  }
}

export const lifecycle = new Lifecycle();
