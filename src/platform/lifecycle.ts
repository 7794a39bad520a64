import { ChangeNotifier } from './change_notifier';
import { type LifecycleState, lifecycleStates } from './host_api/phone_channel';

class Lifecycle extends ChangeNotifier<LifecycleState> {
  #state: LifecycleState = 'resumed';
  #toldState: LifecycleState = 'resumed';
  #pageState: LifecycleState = 'resumed';

  get state() {
    return this.#state;
  }

  get isAppInBackground() {
    return this.#state !== 'resumed';
  }

  /** Takes the states also from the page that the app runs in. */
  followPage() {
    const follow = (state: LifecycleState) => {
      this.#pageState = state;
      this.#update();
    };
    const followVisibility = () => {
      // A page that goes is hidden after that.
      if (document.hidden && this.#pageState === 'detached') return;
      follow(document.hidden ? 'paused' : 'resumed');
    };
    document.addEventListener('visibilitychange', followVisibility);
    addEventListener('pagehide', () => follow('detached'));
    followVisibility();
  }

  /** Takes a state that the host tells. */
  change(state: LifecycleState) {
    this.#toldState = state;
    this.#update();
  }

  /**
   * Of host and page the one further away counts. The app leaves the foreground step by step, and
   * comes nearer to it at once.
   */
  #update() {
    const from = lifecycleStates.indexOf(this.#state);
    const to = Math.max(
      lifecycleStates.indexOf(this.#toldState),
      lifecycleStates.indexOf(this.#pageState),
    );
    const steps =
      to < from ? lifecycleStates.slice(to, to + 1) : lifecycleStates.slice(from + 1, to + 1);
    for (const step of steps) {
      this.#state = step;
      this.notify(step);
    }
  }
}

export const lifecycle = new Lifecycle();
