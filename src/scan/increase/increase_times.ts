import { SharedPrefsUtils } from '../../shell/utils/shared_prefs_utils';

export const day = 86_400_000;

/** Whether less than a day has passed since then. What is still to come counts too. */
export const isWithinDay = (now: number, time: number) => now - time < day;

/** Times of the daily scan, for the user who is logged in. Epoch milliseconds, 0 if there is none. */
export const increaseTimes = {
  /** When the last scan has begun that reached its end. */
  getLastCheck: () => SharedPrefsUtils.getInt(lastCheckKey),
  setLastCheck: (time: number) => SharedPrefsUtils.setInt(lastCheckKey, time),

  /** How far back a scan looks for a family that has had no full one. Nothing moves it later. */
  getStart: (familyId: string) => SharedPrefsUtils.getInt(getStartKey(familyId)),
  setStart: (familyId: string, time: number) =>
    SharedPrefsUtils.setInt(getStartKey(familyId), time),
};

const lastCheckKey = 'LastScanIncreaseCheckTime';
const getStartKey = (familyId: string) => `${familyId}-LastScanIncreaseStartTime`;
