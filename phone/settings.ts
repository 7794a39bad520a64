import { ChangeNotifier } from '../src/platform/change_notifier';
import type { DeviceTraits } from '../src/platform/device';
import type { NetworkState } from '../src/platform/host_api/phone_channel';
import { storage } from './storage';

/** "denied" can still be asked for. */
export type PermissionState = 'granted' | 'denied' | 'neverAskAgain';

interface SettingValues extends DeviceTraits {
  readonly network: NetworkState;
  readonly photos: PermissionState;
  readonly contacts: PermissionState;
  readonly notifications: PermissionState;
  /** How many people are in the address book. */
  readonly contactCount: number;
  readonly hasWeChat: boolean;
  /** The app asks for it when it starts. Only the test build has the tools for developers. */
  readonly build: 'store' | 'test';
}

/** What the phone's owner has set. */
export class Settings extends ChangeNotifier<void> {
  #values: SettingValues = {
    os: 'android',
    textScale: 1,
    volume: 1,
    network: 'wifi',
    photos: 'denied',
    contacts: 'denied',
    notifications: 'denied',
    contactCount: 50,
    hasWeChat: true,
    build: 'store',
    ...storage.read<Partial<SettingValues>>('settings'),
  };

  constructor() {
    super();
    storage.follow<SettingValues>('settings', (values) => this.#take({ ...values }));
  }

  get values() {
    return this.#values;
  }

  change(values: Partial<SettingValues>) {
    this.#take(values);
    storage.write('settings', this.#values);
  }

  #take(values: Partial<SettingValues>) {
    this.#values = { ...this.#values, ...values };
    this.notify();
  }
}
