import { preferences } from '../../platform/preferences';

const indexKey = 'SP_KEY_USER_ACTIVE_DAY_INDEX';
const dayKey = 'SP_KEY_USER_LAST_ACTIVE_DAY';

/** Counts the days on which the user has opened the app. The first one is 1. */
export const UserActiveDateRecorder = {
  getCurrUserActiveDateIndex: () => preferences.getInt(indexKey) ?? 1,

  /** To be called when the app starts and when it comes back to the foreground. */
  recordToday() {
    const today = new Date().toDateString();
    const lastDay = preferences.getString(dayKey);
    if (today === lastDay) return;
    preferences.set(dayKey, today);
    if (!lastDay) return;
    preferences.set(indexKey, UserActiveDateRecorder.getCurrUserActiveDateIndex() + 1);
  },
};
