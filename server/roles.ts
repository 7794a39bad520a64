import { RoleType } from '../src/family/role_type';
import type { Family, Member, Role } from './families';
import { checkName, Refusal } from './requests';

export function isParent({ roleType }: Role) {
  return RoleType.getRoleGroup(roleType) === 'parent';
}

/**
 * The creator, for as long as they are a parent in the family. Then nobody else removes it, and
 * nobody removes them.
 */
export function findCreator({ createdBy, members }: Family) {
  return members.find((member) => member.uid === createdBy && isParent(member));
}

/** Whoever is invited as a friend or a distant relative can't join as a parent. */
export function isOpenToParents({ roleType }: Role) {
  return !['friend', 'other_kinship'].includes(RoleType.getRoleGroup(roleType));
}

/** Of parents and grandparents a family has one each. There can be several uncles or friends. */
export function isSameRelative({ roleType }: Role, other: Role) {
  const isOnlyOne = ['parent', 'grand_parent'].includes(RoleType.getRoleGroup(roleType));
  return isOnlyOne && roleType === other.roleType;
}

export function isNameTaken({ members }: Family, nickname: string, owner?: Member) {
  return members.some((member) => member !== owner && member.nickname === nickname);
}

/** The role that somebody chooses in a family, with a call-name that nobody else has there. */
export function takeRole(family: Family, { roleType, ...role }: Role, owner?: Member): Role {
  const nickname = role.nickname.trim();
  if (!nickname) throw new Refusal(400, 'A member has a call-name');
  checkName(nickname);
  if (isNameTaken(family, nickname, owner)) {
    throw new Refusal(400, 'Somebody else has this call-name', { code: 51002 });
  }
  const isOpen = RoleType.getRoleGroup(roleType) === 'others';
  return { roleType: isOpen ? RoleType.getRoleType(nickname) : roleType, nickname };
}
