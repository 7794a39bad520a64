import { addListener, callListeners } from './listeners';

export interface DeviceTraits {
  readonly os: 'android' | 'ios';
  /** The text size that the user has chosen for the whole phone, 1 being the usual one. */
  readonly textScale: number;
}

/** The phone, as the host tells it before it opens the first page. */
class Device {
  #traits: DeviceTraits = { os: 'android', textScale: 1 };
  readonly #listeners: (() => void)[] = [];

  get isAndroid() {
    return this.#traits.os === 'android';
  }

  get isIos() {
    return this.#traits.os === 'ios';
  }

  get textScale() {
    return this.#traits.textScale;
  }

  /** Hears each change until the returned function is called. */
  listen(listener: () => void) {
    return addListener(this.#listeners, listener);
  }

  change(traits: Partial<DeviceTraits>) {
    this.#traits = { ...this.#traits, ...traits };
    callListeners(this.#listeners);
  }
}

export const device = new Device();
