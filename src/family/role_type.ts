/** By role key: the call-names by which it is known in what a user types, parted by blanks. */
const roleTypeMap = {
  father: '爸爸',
  mother: '妈妈',
  uncle: '伯父 伯伯 大伯 二伯 三伯 小叔 二叔 三叔 四叔 堂叔 表叔 叔叔 舅 姑丈 姑父 姨丈 姨夫 姨父',
  aunt: '伯母 婶 舅妈 姑 大姨 小姨 二姨 三姨 四姨 老姨 表姨 姨婆 姨妈',
  m_grandpa: '外公 姥爷',
  m_grandma: '外婆 姥姥',
  grandpa: '爷爷 阿公',
  grandma: '奶奶 阿婆',
  godmother: '干妈',
  godfather: '干爸',
};

type RoleKey = keyof typeof roleTypeMap | 'other_kinship' | 'friend' | 'others';

type RoleGroup = 'friend' | 'other_kinship' | 'parent' | 'grand_parent' | 'others';

interface Role {
  /** What somebody in the role may do depends on it. */
  readonly group: RoleGroup;
  /** What the usage statistics call it. */
  readonly statName: string;
  readonly avatar: string;
  readonly invitePageAvatar: string;
}

const roles: Readonly<Record<RoleKey, Role>> = {
  father: describe('parent', 'dad', 'father', 'father_grey'),
  mother: describe('parent', 'mom', 'mother', 'mother_grey'),
  uncle: describe('other_kinship', 'relatives', 'uncle'),
  aunt: describe('other_kinship', 'relatives', 'aunt'),
  m_grandpa: describe('grand_parent', 'grands', 'm_grand_father', 'm_grandpa_grey'),
  m_grandma: describe('grand_parent', 'grands', 'm_grand_mother', 'm_grandma_grey'),
  grandpa: describe('grand_parent', 'grands', 'grand_father', 'grandpa_grey'),
  grandma: describe('grand_parent', 'grands', 'grand_mother', 'grandma_grey'),
  godmother: describe('other_kinship', 'others'),
  godfather: describe('other_kinship', 'others'),
  other_kinship: describe('other_kinship', 'relatives', 'unisex', 'other_kinship_grey'),
  friend: describe('friend', 'friends', 'unisex', 'friend_grey'),
  others: describe('others', 'group', 'unisex', 'others_grey'),
};

const unknownRole = describe('others', 'others');

function describe(
  group: RoleGroup,
  statName: string,
  avatar = 'unisex',
  invitePageAvatar = 'unisex',
): Role {
  const getPath = (name: string) => `assets/avatar/${name}.png`;
  return { group, statName, avatar: getPath(avatar), invitePageAvatar: getPath(invitePageAvatar) };
}

const getRole = (roleType = '') =>
  Object.hasOwn(roles, roleType) ? roles[roleType as RoleKey] : unknownRole;

declare module '../shell/events/app_events' {
  interface AppEvents {
    /** What the user now is in a family. */
    EVENT_VOG_INVITATION_ROLE_TYPE_CHANGE: RoleType;
  }
}

/** The role groups, each above those before it. */
const groups = ['friend', 'other_kinship', 'parent', 'grand_parent'];

/** How somebody stands to the children of a family. Roles are compared by their level. */
export class RoleType {
  /** The place of the group; -1 for any other group. It doesn't follow later changes. */
  readonly level: number;

  constructor(
    readonly roleGroup: string,
    /** The role key: which relative. */
    public roleType: string,
    /** What the children call the person. */
    public nickname: string,
  ) {
    this.level = groups.indexOf(roleGroup);
  }

  get isParent() {
    return this.roleGroup === 'parent';
  }

  get isGrandParent() {
    return this.roleGroup === 'grand_parent';
  }

  get isKinship() {
    return this.roleGroup === 'other_kinship';
  }

  get isFriend() {
    return this.roleGroup === 'friend';
  }

  /** One of the roles that the app knows. */
  static of(roleType: RoleKey, nickname: string) {
    return new RoleType(roles[roleType].group, roleType, nickname);
  }

  /** "others" where nothing is known of the role, as in an invitation that leaves it open. */
  static getRoleGroup(roleType?: string) {
    return getRole(roleType).group;
  }

  static getStatRoleType(roleType?: string) {
    return getRole(roleType).statName;
  }

  /**
   * The role key for a call-name that the user has typed. Most names tell none. Of several the last
   * one counts: a "小姨夫" is no "小姨".
   */
  static getRoleType(callName: string, otherwise = 'friend') {
    let found = otherwise;
    let foundEnd = 0;
    for (const [roleType, callNames] of Object.entries(roleTypeMap)) {
      const isParent = roleType === 'father' || roleType === 'mother';
      if (isParent && callName !== callNames) continue;
      for (const name of callNames.split(' ')) {
        const index = callName.lastIndexOf(name);
        const end = index + name.length;
        if (index < 0 || end <= foundEnd) continue;
        found = roleType;
        foundEnd = end;
      }
    }
    return found;
  }

  /** Whom a member can invite, by the member's own role key. The first row is no person. */
  static getBuildInAllMembers(roleType?: string) {
    return [
      RoleType.of('others', '分享到亲友群'),
      RoleType.of('mother', '妈妈'),
      RoleType.of('father', '爸爸'),
      RoleType.of('m_grandma', '外婆'),
      RoleType.of('m_grandpa', '外公'),
      RoleType.of('grandma', '奶奶'),
      RoleType.of('grandpa', '爷爷'),
      ...(roleType === 'mother' ? [RoleType.of('friend', '闺蜜')] : []),
      RoleType.of('other_kinship', '其他亲友'),
    ];
  }

  static getKinShipMembersForInvite() {
    return [
      RoleType.of('m_grandma', '姥姥'),
      RoleType.of('m_grandpa', '姥爷'),
      RoleType.of('uncle', '舅舅'),
      RoleType.of('aunt', '舅妈'),
      RoleType.of('aunt', '姨妈'),
      RoleType.of('uncle', '姨夫'),
      RoleType.of('aunt', '姑姑'),
      RoleType.of('uncle', '姑丈'),
      RoleType.of('uncle', '叔叔'),
      RoleType.of('aunt', '婶婶'),
      RoleType.of('uncle', '小叔'),
      RoleType.of('aunt', '小姨'),
    ];
  }

  static getOnlyGrandParentsForInvited() {
    return [
      RoleType.of('m_grandma', '姥姥'),
      RoleType.of('m_grandpa', '姥爷'),
      RoleType.of('m_grandma', '外婆'),
      RoleType.of('grandma', '奶奶'),
      RoleType.of('m_grandpa', '外公'),
      RoleType.of('grandpa', '爷爷'),
    ];
  }

  static getGrandParentsForInvited() {
    return [
      RoleType.of('mother', '妈妈'),
      RoleType.of('father', '爸爸'),
      ...RoleType.getOnlyGrandParentsForInvited(),
    ];
  }

  static getDefaultAvatarByRoleType(roleType?: string) {
    return getRole(roleType).avatar;
  }

  static getInvitePageDefaultAvatarByRoleType(roleType?: string) {
    return getRole(roleType).invitePageAvatar;
  }

  /** The roles whose call-name is still free. */
  static filterRoleTypes(rows: RoleType[], takenNames?: readonly string[]) {
    return takenNames ? rows.filter(({ nickname }) => !takenNames.includes(nickname)) : rows;
  }

  static findRoleTypesIndexByName(rows: readonly RoleType[], callName: string) {
    return rows.findIndex(({ nickname }) => nickname === callName);
  }
}
