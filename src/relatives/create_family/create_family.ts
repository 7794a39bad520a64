import type { RefObject } from 'react';
import type { BabyInfo } from '../../family/baby_info';
import { FamilyModel } from '../../family/family_model';
import { callServer } from '../../shell/network/call_server';
import { isMap } from '../../toolkit/record';

/**
 * Creates a family with the user as a parent of these kids. Gives whether it is there. From one try
 * to the next `oldCount` keeps how many families the user had created before the first.
 */
export async function createFamily(
  roleType: string,
  babies: readonly BabyInfo[],
  oldCount: RefObject<number | undefined>,
) {
  const count = await loadCreatedCount();
  // Without the list nobody knows whether only the answer to an earlier try has got lost.
  if (count === undefined) return false;
  oldCount.current ??= count;
  if (count > oldCount.current) return true;

  const kids = babies.map(({ nickname, gender, birthday }) => ({
    nickname,
    gender,
    borned_date: birthday?.getTime(),
  }));
  const body = { role_type: roleType, kids };
  const { data } = await callServer('post', '/1/vog/family/info', { body });
  FamilyModel.resetCache();
  if (isMap(data) && typeof data.family_id === 'string') return true;
  return ((await loadCreatedCount()) ?? 0) > oldCount.current;
}

async function loadCreatedCount() {
  const families = await FamilyModel.getFamilies({ force: true });
  return families && FamilyModel.createdCount;
}
