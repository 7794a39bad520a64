/*
 * Checks how a family's roles decide the menu, the order of the members and the roles still open.
 * makeInfo builds everything from role names alone, without a server.
 */
import { expect, test } from 'vitest';
import { FamilyItem } from '../../family/family_item';
import { MemberInfo, MemberItem } from '../../family/member_item';
import { RoleType } from '../../family/role_type';
import { buildMenu } from './build_menu';
import { InvitationInfo } from './invitation_info';

/** The user comes first. */
function makeInfo(...roles: string[]) {
  // The index becomes the zqid, and '0' is passed as the uid below, so the first role named is the
  // user.
  const members = roles.map((roleType, index) => {
    const groupType = RoleType.getRoleGroup(roleType);
    return MemberItem.of({ zqid: String(index), roleType, groupType });
  });
  const family = FamilyItem.of({ familyId: 'a', roleType: roles[0] });
  return new InvitationInfo([family], family, MemberInfo.of({ members }), '0');
}

test.each([
  ['the only parent', ['mother', 'aunt'], ['修改宝贝资料']],
  ['one of two parents', ['mother', 'father'], ['修改宝贝资料', '退出亲友团']],
  ['a grandmother', ['grandma', 'mother'], ['修改我的亲友信息', '退出亲友团']],
])('%s can do what a family allows', (_, roles, titles) => {
  expect(buildMenu(makeInfo(...roles)).map(({ title }) => title)).toEqual(titles);
});

test('parents are listed first, friends last, and then whom the family lacks', () => {
  // The roles are given out of order on purpose. Their groups rank 0, 3, 2, 1 and 0, and the
  // stable sort keeps mother before father.
  const { members, openRoles } = makeInfo('mother', 'friend', 'aunt', 'grandma', 'father');
  const listed = [...members, ...openRoles].map(({ roleType }) => roleType);
  const missing = ['m_grandma', 'm_grandpa', 'grandpa'];
  expect(listed).toEqual(['mother', 'father', 'grandma', 'aunt', 'friend', ...missing]);
  // The name for a friend depends on the user's own role: 闺蜜 is offered to a mother, not to a
  // father.
  expect(makeInfo('father').openRoles.map(({ nickname }) => nickname)).not.toContain('闺蜜');
});
