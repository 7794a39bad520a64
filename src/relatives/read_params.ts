import { FamilyItem } from '../family/family_item';
import { MemberInfo } from '../family/member_item';

/** The members of a family as the path of a page holds them. It can say that nobody knows them. */
export function readMembers(json = 'null') {
  const { members } = MemberInfo.fromJson({ members: JSON.parse(json) });
  return members?.filter((member) => member !== null);
}

/** The family of a path, unless it can't be read. */
export function convertFamilyItem(json = '') {
  try {
    return FamilyItem.fromJson(JSON.parse(json));
  } catch (error) {
    console.info(error);
    return undefined;
  }
}
