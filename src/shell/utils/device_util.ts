import { device } from '../../platform/device';
import { EnvUtil } from './env_util';

export const DeviceUtil = {
  /** Whether the phone is too weak for playing videos in lists. One that doesn't tell is not. */
  isLowDevice() {
    return device.isAndroid ? hasLittleMemory() : isOldIphone();
  },
};

function hasLittleMemory() {
  const { deviceMemory = 0 } = navigator as { deviceMemory?: number }; // GiB
  return deviceMemory > 0 && deviceMemory < 4;
}

/** By the number of its model, such as "iPhone8,1". */
function isOldIphone() {
  const [, version = 0] = EnvUtil.deviceModel?.match(/^iPhone(\d+),/) ?? [];
  return Number(version) > 0 && Number(version) < 9;
}
