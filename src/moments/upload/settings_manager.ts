import { ChangeNotifier } from '../../platform/change_notifier';
import { preferences } from '../../platform/preferences';

const mobileNetworkUploadPic = 'mobileNetworkUploadPic';

/** What the user has set, for all accounts of this phone. Tells of each choice at once. */
class Settings extends ChangeNotifier<void> {
  /** Whether photos and videos may also go out over the mobile network. */
  checkMobileNetworkUploadPicEnable() {
    return isAllowed(mobileNetworkUploadPic);
  }

  enableMobileNetworkUploadPic(isEnabled: boolean) {
    preferences.set(mobileNetworkUploadPic, isEnabled);
    this.notify();
  }
}

export const SettingsManager = new Settings();

/** Whether there is a yes under the key. A value of another kind is none. */
export function isAllowed(key: string) {
  try {
    return preferences.getBool(key) ?? false;
  } catch {
    return false;
  }
}
