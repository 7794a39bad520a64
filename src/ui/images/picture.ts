import { lifecycle } from '../../platform/lifecycle';
import { addListener, callListeners } from '../../platform/listeners';
import { network } from '../../platform/network';

/** Those that a view shows or waits for. */
const shown = new Set<Picture>();

/** How often the network or the app has come back. */
let comebacks = 0;

/**
 * One picture, shared by all views that show it. It is loaded for the first of them. When that has
 * failed, it is tried again as soon as the network or the app is back.
 */
export abstract class Picture {
  /** What an `img` shows the picture from at once. There is none until it is loaded. */
  src: string | undefined;
  /** Whether it could not be loaded, and nobody has tried again. */
  hasFailed = false;
  /** Ends once nobody needs the picture. There is none before it is loaded and after a failure. */
  #use: AbortController | undefined;
  #isForgotten = false;
  readonly #listeners: (() => void)[] = [];

  /**
   * Loads the picture and gives its `src`, which serves until the signal aborts. What was taken for
   * it is given back then, loaded or not.
   */
  protected abstract draw(signal: AbortSignal): Promise<string>;

  get isShown() {
    return this.#listeners.length > 0;
  }

  readonly subscribe = (listener: () => void) => {
    const unsubscribe = addListener(this.#listeners, listener);
    shown.add(this);
    void this.load();
    return () => {
      unsubscribe();
      if (this.isShown) return;
      shown.delete(this);
      if (this.#isForgotten) this.#release();
    };
  };

  /** Lets go of the picture as soon as no view shows it. */
  forget() {
    this.#isForgotten = true;
    if (!this.isShown) this.#release();
  }

  /** Does nothing when the picture is there or on its way. */
  async load() {
    if (this.#use) return;
    const use = new AbortController();
    this.#use = use;
    this.#setFailed(false);
    const before = comebacks;
    try {
      const src = await this.draw(use.signal);
      if (!use.signal.aborted) this.show(src);
    } catch (error) {
      if (use.signal.aborted) return;
      this.#release();
      console.info(error);
      // It may have been lost with the old connection.
      if (comebacks > before) await this.load();
      else this.#setFailed(true);
    }
  }

  protected show(src: string) {
    this.src = src;
    callListeners(this.#listeners);
  }

  #setFailed(hasFailed: boolean) {
    if (hasFailed === this.hasFailed) return;
    this.hasFailed = hasFailed;
    callListeners(this.#listeners);
  }

  #release() {
    this.#use?.abort();
    this.#use = undefined;
    this.src = undefined;
  }
}

function loadMissing() {
  comebacks++;
  for (const picture of shown) void picture.load();
}
network.subscribe((state) => state !== 'none' && loadMissing());
lifecycle.subscribe((state) => state === 'resumed' && loadMissing());
