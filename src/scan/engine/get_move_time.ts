import { device } from '../../platform/device';
import { preferences } from '../../platform/preferences';
import { JuxBaseframeworkPlugin } from '../../shell/plugins/jux_baseframework_plugin';
import { increaseTimes } from '../increase/increase_times';

/** Both are the phone's own, whoever is logged in. */
const phoneKey = 'ScanPhone';
const moveKey = 'ScanMoveTime';

/**
 * If the app's data has come from another iPhone, gives when the last daily scan began there. All photos
 * have other identifiers since, and nothing is known of them but what their times tell. On Android they
 * keep their names.
 */
export async function getMoveTime() {
  const phone = device.isIos ? await JuxBaseframeworkPlugin.getXdvid() : undefined;
  const lastPhone = preferences.getString(phoneKey);
  if (phone && phone !== lastPhone) {
    if (lastPhone) preferences.set(moveKey, await increaseTimes.getLastCheck());
    preferences.set(phoneKey, phone);
  }
  return preferences.getInt(moveKey);
}
