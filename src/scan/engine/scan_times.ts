import type { FamilyItem } from '../../family/family_item';
import { preferences } from '../../platform/preferences';
import { SharedPrefsUtils } from '../../shell/utils/shared_prefs_utils';

/** Since when a family has been scanned, and where its next scan begins. All in epoch seconds. */
export const scanTimes = {
  /** The next scan looks at what was taken up to then. 0 before the first scan. */
  getLastScanStartTime: (familyId: string) => preferences.getDouble(getLastKey(familyId)) ?? 0,

  setLastScanStartTime(familyId: string, time: number) {
    preferences.set(getLastKey(familyId), time);
  },

  /** When the family's first scan has begun, 0 if there was none. */
  getFirstScanStartTime: (familyId: string) => preferences.getDouble(getFirstKey(familyId)) ?? 0,

  setFirstScanStartTime(familyId: string, time: number) {
    preferences.set(getFirstKey(familyId), time);
  },

  /** Whether the family's first scan has found the phone empty. Then the next one is the first again. */
  hasSeenNothing: (familyId: string) =>
    scanTimes.getFirstScanStartTime(familyId) > 0 && scanTimes.getLastScanStartTime(familyId) === 0,

  /** Whether the family's scans haven't come back to the birth of its first child yet. */
  isUnfinished: ({ familyId = '', earliestKidBornDate }: FamilyItem) =>
    scanTimes.getLastScanStartTime(familyId) > earliestKidBornDate / 1000,
};

/** The families of others that the user has had scanned. Others do so on the same phone, too. */
export const scannedFamilies = {
  has: (familyId: string) => SharedPrefsUtils.getBool(getScannedKey(familyId)),
  add: (familyId: string) => SharedPrefsUtils.setBool(getScannedKey(familyId), true),
};

const getLastKey = (familyId: string) => `${familyId}-LastScanStartTime`;
const getFirstKey = (familyId: string) => `${familyId}-FirstScanStartTime`;
const getScannedKey = (familyId: string) => `${familyId}-HasScanned`;
