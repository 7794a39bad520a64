import { ChangeNotifier } from './change_notifier';

export interface DeviceTraits {
  readonly os: 'android' | 'ios';
  /** The text size that the user has chosen for the whole phone, 1 being the usual one. */
  readonly textScale: number;
  /** How loud the app is, from 0 to 1, on a phone that can't make its own sound quieter. */
  readonly volume: number;
}

/** The phone, as the host tells it before it opens the first page. */
class Device extends ChangeNotifier<void> {
  #traits: DeviceTraits = { os: 'android', textScale: 1, volume: 1 };

  get isAndroid() {
    return this.#traits.os === 'android';
  }

  get isIos() {
    return this.#traits.os === 'ios';
  }

  get textScale() {
    return this.#traits.textScale;
  }

  get volume() {
    return this.#traits.volume;
  }

  change(traits: Partial<DeviceTraits>) {
    this.#traits = { ...this.#traits, ...traits };
    this.notify();
  }
}

export const device = new Device();
