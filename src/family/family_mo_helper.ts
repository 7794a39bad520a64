import { callServer } from '../shell/network/call_server';
import { SharedPrefsUtils } from '../shell/utils/shared_prefs_utils';
import { integer, record } from '../toolkit/record';

class MomentCheck extends record({ recentlyCreateTime: integer('recently_create_time') }) {}

const unknownTime = -1;

/** When the last moment of each family was published, as this phone knows it. */
export const FamilyMoHelper = {
  /** In epoch milliseconds, 0 if there is none. The server is asked as long as no time is known. */
  async getRecentlyPublishNewMoTime(familyId: string) {
    const time = await SharedPrefsUtils.getInt(getKey(familyId), { defaultValue: unknownTime });
    return Math.max(0, time === unknownTime ? await updateFromServer(familyId) : time);
  },

  saveRecentlyPublishNewMoTime(familyId: string, time: number) {
    return SharedPrefsUtils.setInt(getKey(familyId), time);
  },
};

const getKey = (familyId: string) => `${familyId}-RecentlyPublishNewMoTime`;

async function updateFromServer(familyId: string) {
  const query = { family_id: familyId };
  const { data } = await callServer('get', '/1/vog/moment/check', { query });
  if (!data) return unknownTime;
  const { recentlyCreateTime = 0 } = MomentCheck.fromJson(data);
  // Somebody else may publish the first one.
  if (recentlyCreateTime > 0) {
    await FamilyMoHelper.saveRecentlyPublishNewMoTime(familyId, recentlyCreateTime);
  }
  return recentlyCreateTime;
}
