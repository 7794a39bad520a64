import { SharedPrefsUtils } from '../../shell/utils/shared_prefs_utils';

export const day = 86_400_000;

/** Whether less than a day has passed since then. What is still to come counts too. */
export const isWithinDay = (now: number, time: number) => now - time < day;

/** Times of the daily scan, for the user who is logged in. Epoch milliseconds, 0 if there is none. */
export const increaseTimes = {
  /** When the last scan has begun that reached its end. */
  getLastCheck: () => SharedPrefsUtils.getInt(lastCheckKey),
  setLastCheck: (time: number) => SharedPrefsUtils.setInt(lastCheckKey, time),

  /** Since when a family's media are new to the user. */
  getStart: (familyId: string) => SharedPrefsUtils.getInt(getStartKey(familyId)),
  setStart: (familyId: string, time: number) =>
    SharedPrefsUtils.setInt(getStartKey(familyId), time),

  /** The same once the user has seen what the last scan has found. */
  getNextStart: (familyId: string) => SharedPrefsUtils.getInt(getNextStartKey(familyId)),
  setNextStart: (familyId: string, time: number) =>
    SharedPrefsUtils.setInt(getNextStartKey(familyId), time),
};

const lastCheckKey = 'LastScanIncreaseCheckTime';
const getStartKey = (familyId: string) => `${familyId}-LastScanIncreaseStartTime`;
const getNextStartKey = (familyId: string) => `${getStartKey(familyId)}Temp`;
