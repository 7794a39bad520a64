/*
 * Checks the static lookups of RoleType: from a typed call-name to a role key, from a role key to
 * its pictures and statistics name, and the lists of roles that can be invited. They work on
 * constant tables and keep no state, so the tests need no setup.
 */
import { expect, test } from 'vitest';
import { RoleType } from './role_type';

// The match that ends last wins: in "舅姥爷", "舅" ends at 1 and "姥爷" at 3, which gives m_grandpa.
// Parents must match as a whole, so "干妈妈" is no mother but matches "干妈".
test.each([
  ['舅妈', 'aunt'],
  ['小舅', 'uncle'],
  ['姥姥', 'm_grandma'],
  ['二姨妈', 'aunt'],
  ['干妈妈', 'godmother'],
  ['妈妈', 'mother'],
  ['叔叔', 'uncle'],
  ['伯伯', 'uncle'],
  ['大姨', 'aunt'],
  ['姑父', 'uncle'],
  ['小姨夫', 'uncle'],
  ['大姨丈', 'uncle'],
  ['舅姥爷', 'm_grandpa'],
  ['表叔', 'uncle'],
  ['老姨', 'aunt'],
  ['阿姨', 'friend'],
  ['老爸', 'friend'],
  ['', 'friend'],
])('who is called "%s" is the %s', (callName, roleType) => {
  expect(RoleType.getRoleType(callName)).toBe(roleType);
});

test('a name that tells no role leaves the one that is known', () => {
  expect(RoleType.getRoleType('婆婆', 'grandma')).toBe('grandma');
  expect(RoleType.getRoleType('舅舅', 'grandma')).toBe('uncle');
});

test('groups have levels, and a role keeps its own', () => {
  const groups = ['grand_parent', 'parent', 'other_kinship', 'friend', 'others', ''];
  const roles = groups.map((group) => new RoleType(group, '', ''));
  expect(roles.map(({ level }) => level)).toEqual([3, 2, 1, 0, -1, -1]);
});

test('only a mother is offered her best friend', () => {
  expect(RoleType.getBuildInAllMembers('father')).toHaveLength(8);
  const names = RoleType.getBuildInAllMembers('mother').map(({ nickname }) => nickname);
  expect(names.slice(-2)).toEqual(['闺蜜', '其他亲友']);
});

test('taken call-names are left out, whatever the role', () => {
  const rows = RoleType.getOnlyGrandParentsForInvited();
  const free = RoleType.filterRoleTypes(rows, ['外婆', '姥姥']);
  expect(free.map(({ nickname }) => nickname)).toEqual(['姥爷', '奶奶', '外公', '爷爷']);
  // Filtering has left `rows` as it was, so the index counts the taken names too.
  expect(RoleType.findRoleTypesIndexByName(rows, '奶奶')).toBe(3);
});

// "constructor" is a name that every plain object inherits; only a check for own keys makes it an
// unknown role.
test.each([
  ['m_grandpa', 'grands', 'm_grand_father', 'm_grandpa_grey'],
  ['uncle', 'relatives', 'uncle', 'unisex'],
  ['others', 'group', 'unisex', 'others_grey'],
  ['constructor', 'others', 'unisex', 'unisex'],
  [undefined, 'others', 'unisex', 'unisex'],
])('the role key %s has its name in statistics and its pictures', (roleType, stat, ...avatars) => {
  expect([
    RoleType.getDefaultAvatarByRoleType(roleType),
    RoleType.getInvitePageDefaultAvatarByRoleType(roleType),
  ]).toEqual(avatars.map((name) => `assets/avatar/${name}.png`));
  expect(RoleType.getStatRoleType(roleType)).toBe(stat);
});
