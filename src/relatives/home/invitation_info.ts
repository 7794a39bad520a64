import type { FamilyItem } from '../../family/family_item';
import type { InvitationItem, MemberInfo, MemberItem } from '../../family/member_item';
import { RoleType } from '../../family/role_type';

/** The role groups in the order in which the members are listed. */
const groups = ['parent', 'grand_parent', 'other_kinship', 'friend'];

/** One of the user's families, and all who belong to it or are invited. */
export class InvitationInfo {
  readonly members: readonly MemberItem[];
  readonly memberCount: number;
  readonly #invitations: readonly InvitationItem[];

  constructor(
    /** All of them, for the way to another one. */
    readonly families: readonly FamilyItem[],
    readonly family: FamilyItem,
    { memberCount = 0, members, invitations }: MemberInfo,
    readonly uid: string | undefined,
  ) {
    this.members = withoutNull(members).sort((a, b) => getRank(a) - getRank(b));
    this.memberCount = memberCount;
    this.#invitations = withoutNull(invitations);
  }

  get hasInvitePermission() {
    return this.family.roleType !== 'friend';
  }

  get me() {
    return this.members.find((member) => this.isMe(member));
  }

  isMe({ zqid }: MemberItem) {
    return zqid !== undefined && zqid === this.uid;
  }

  get isParent() {
    return this.me?.groupType === 'parent';
  }

  /** Whoever is the only parent can't leave the family. */
  get isSingleParent() {
    return this.members.filter(({ groupType }) => groupType === 'parent').length < 2;
  }

  /** Whom the family still lacks. */
  get openRoles() {
    const [, ...people] = RoleType.getBuildInAllMembers(this.me?.roleType);
    return people
      .slice(0, -1)
      .filter((role) => !this.members.some(({ roleType }) => roleType === role.roleType));
  }

  isInvited({ roleType }: RoleType) {
    return this.#invitations.some((item) => item.roleType === roleType && item.inviteId);
  }

  /**
   * The invitation that another phone number for the role takes over, so that nobody can join by the
   * first number any more. There can be several friends.
   */
  getInviteId({ roleType }: RoleType) {
    if (roleType === 'friend') return undefined;
    return this.#invitations.find((item) => item.roleType === roleType && item.phoneNo)?.inviteId;
  }
}

function getRank({ groupType = '' }: MemberItem) {
  const rank = groups.indexOf(groupType);
  return rank < 0 ? groups.length : rank;
}

function withoutNull<Item>(items: readonly (Item | null)[] = []) {
  return items.filter((item) => item !== null);
}
