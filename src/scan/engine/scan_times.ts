import { preferences } from '../../platform/preferences';

/** Since when a family has been scanned, and where its next scan begins. All in epoch seconds. */
export const scanTimes = {
  /** The next scan looks at what came to the phone up to then. 0 before the first scan. */
  getLastScanStartTime: (familyId: string) => preferences.getDouble(getLastKey(familyId)) ?? 0,

  setLastScanStartTime(familyId: string, time: number) {
    preferences.set(getLastKey(familyId), time);
  },

  /** When the family's first scan has begun, 0 if there was none. */
  getFirstScanStartTime: (familyId: string) => preferences.getDouble(getFirstKey(familyId)) ?? 0,

  setFirstScanStartTime(familyId: string, time: number) {
    preferences.set(getFirstKey(familyId), time);
  },
};

const getLastKey = (familyId: string) => `${familyId}-LastScanStartTime`;
const getFirstKey = (familyId: string) => `${familyId}-FirstScanStartTime`;
