import { RoleType } from '../src/family/role_type';
import type { Family, Invitation, Member, Role } from './families';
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

/** Of parents and grandparents a family has one each. There can be several uncles or friends. */
export function isSameRelative({ roleType }: Role, other: Role) {
  const isOnlyOne = ['parent', 'grand_parent'].includes(RoleType.getRoleGroup(roleType));
  return isOnlyOne && roleType === other.roleType;
}

export function isNameTaken({ members }: Family, nickname: string, owner?: Member) {
  return members.some((member) => member !== owner && member.nickname === nickname);
}

/**
 * The role that somebody chooses in a family, with a call-name that nobody else has there. Only parents
 * are called "爸爸" and "妈妈": once somebody else was, they could not join any more.
 */
export function takeRole(family: Family, { roleType, ...role }: Role, owner?: Member): Role {
  const nickname = role.nickname.trim();
  if (!nickname) throw new Refusal(400, 'A member has a call-name');
  checkName(nickname);
  checkName(roleType);
  if (isNameTaken(family, nickname, owner)) {
    throw new Refusal(400, 'Somebody else has this call-name', { code: 51002 });
  }
  const named = { roleType: RoleType.getRoleType(nickname), nickname };
  const chosen = RoleType.getRoleGroup(roleType) === 'others' ? named : { roleType, nickname };
  if (isParent(named) && !isParent(chosen)) throw new Refusal(403, 'Only parents are called so');
  return chosen;
}

/**
 * The role that somebody joins with. Whoever is invited as a friend or a distant relative stays one,
 * whatever the kids call them.
 */
export function takeInvitedRole(family: Family, sent: Role, { roleType }: Invitation): Role {
  const role = takeRole(family, sent);
  const group = RoleType.getRoleGroup(roleType);
  const isBound = group === 'friend' || group === 'other_kinship';
  const isOther = isBound && RoleType.getRoleGroup(role.roleType) !== group;
  return isOther ? takeRole(family, { ...role, roleType }) : role;
}
