import { device } from '../../platform/device';
import { preferences } from '../../platform/preferences';
import { JuxBaseframeworkPlugin } from '../../shell/plugins/jux_baseframework_plugin';

/**
 * Does something if the app's data has come from another iPhone since the last call with that key. All
 * photos have other identifiers there. On Android they keep their names.
 */
export async function followMove(key: string, work: () => Promise<void>) {
  const phone = device.isIos ? await JuxBaseframeworkPlugin.getXdvid() : undefined;
  const lastPhone = preferences.getString(key);
  if (!phone || phone === lastPhone) return;
  if (lastPhone) await work();
  preferences.set(key, phone);
}
