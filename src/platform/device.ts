import { ChangeNotifier } from './change_notifier';

export interface DeviceTraits {
  readonly os: 'android' | 'ios';
  /** The text size that the user has chosen for the whole phone, 1 being the usual one. */
  readonly textScale: number;
}

/** The phone, as the host tells it before it opens the first page. */
class Device extends ChangeNotifier<void> {
  #traits: DeviceTraits = { os: 'android', textScale: 1 };

  get isAndroid() {
    return this.#traits.os === 'android';
  }

  get isIos() {
    return this.#traits.os === 'ios';
  }

  get textScale() {
    return this.#traits.textScale;
  }

  change(traits: Partial<DeviceTraits>) {
    this.#traits = { ...this.#traits, ...traits };
    this.notify();
  }
}

export const device = new Device();
