import type { BabyInfo } from '../../family/baby_info';
import { FamilyModel } from '../../family/family_model';
import { getAnswerData } from '../../shell/network/server_answer';
import { VogRequestBuilder } from '../../shell/network/vog_request_builder';
import { isMap } from '../../toolkit/record';

/** Creates a family with the user as a parent of these kids. Gives whether it is there. */
export async function createFamily(roleType: string, babies: readonly BabyInfo[]) {
  const familyCount = await FamilyModel.getFamilyCount();
  const kids = babies.map(({ nickname, gender, birthday }) => ({
    nickname,
    gender,
    borned_date: birthday?.getTime(),
  }));
  const builder = new VogRequestBuilder().build();
  const answer = await builder.post('/1/vog/family/info', { data: { role_type: roleType, kids } });
  FamilyModel.resetCache();
  const data = getAnswerData(answer);
  if (isMap(data) && typeof data.family_id === 'string') return true;
  // Only the answer may have got lost. Another try would then create the family twice.
  return (await FamilyModel.getFamilyCount()) > familyCount;
}
