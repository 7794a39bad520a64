import { preferences } from '../../platform/preferences';
import { JuxBaseframeworkPlugin } from '../../shell/plugins/jux_baseframework_plugin';

const key = 'PhonesOfMoments';

/** The ids of the phones that have had the app's data one after the other, the last one this phone's. */
export async function findPhones() {
  const phoneId = (await JuxBaseframeworkPlugin.getXdvid()) ?? '';
  const phoneIds = preferences.getStringList(key) ?? [];
  if (phoneIds.at(-1) === phoneId) return phoneIds;
  preferences.set(key, [...phoneIds, phoneId]);
  return [...phoneIds, phoneId];
}
