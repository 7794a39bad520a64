/*
 * Checks both ways of judging a phone: by its model number on iOS and by its memory on Android.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { device } from '../../platform/device';
import { DeviceUtil } from './device_util';
import { EnvUtil } from './env_util';

// Both objects are shared by the tests, and the memory cases rely on Android being restored here.
afterEach(() => {
  device.change({ os: 'android' });
  EnvUtil.deviceModel = undefined;
});

test.each([
  ['iPhone8,1', true],
  ['iPhone9,1', false],
  ['iPhone12,5', false],
  ['iPad7,5', false],
  ['', false],
])('whether the model "%s" is weak: %s', (model, isLow) => {
  device.change({ os: 'ios' });
  EnvUtil.deviceModel = model;
  expect(DeviceUtil.isLowDevice()).toBe(isLow);
});

test.each([
  [2, true],
  [4, false],
  [undefined, false],
])('whether %s GiB are little: %s', (memory, isLow) => {
  // An untold memory becomes 0, which does not count as little.
  vi.spyOn(navigator as { deviceMemory?: number }, 'deviceMemory', 'get').mockReturnValue(memory);
  expect(DeviceUtil.isLowDevice()).toBe(isLow);
});
