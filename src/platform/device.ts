import { ChangeNotifier } from './change_notifier';
import type { PlatformTraits } from './host_api/phone_channel';

export type DeviceTraits = Pick<PlatformTraits, 'os' | 'textScale' | 'volume'>;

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
