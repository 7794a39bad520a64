/*
 * Puts the account's id before each key and passes the result to `preferences`. The account is
 * asked for anew in every call, so a change of account between two calls also changes the place.
 */
import { preferences } from '../../platform/preferences';
import { zqAccountPlugin } from '../plugins/zq_account_plugin';

/** Preferences of the account that is logged in now. While nobody is, all share one more place. */
export const SharedPrefsUtils = {
  async getBool(key: string, { defaultValue = false } = {}) {
    // The default replaces a missing value but not a stored `false`.
    return preferences.getBool(await ownKey(key)) ?? defaultValue;
  },

  async getInt(key: string, { defaultValue = 0 } = {}) {
    return preferences.getInt(await ownKey(key)) ?? defaultValue;
  },

  async getString(key: string, { defaultValue = '' } = {}) {
    return preferences.getString(await ownKey(key)) ?? defaultValue;
  },

  async setBool(key: string, value: boolean) {
    preferences.set(await ownKey(key), value);
  },

  async setInt(key: string, value: number) {
    preferences.set(await ownKey(key), value);
  },

  async setString(key: string, value: string) {
    preferences.set(await ownKey(key), value);
  },
};

/**
 * Account "7" and the key "time" give "7-time"; without an account it is "-time".
 */
async function ownKey(key: string) {
  return `${await getUid()}-${key}`;
}

async function getUid() {
  try {
    const { uid = '' } = await zqAccountPlugin.currentAccountInfo();
    return uid;
  } catch (error) {
    console.info(error);
    return '';
  }
}
