import { integer, items, number, record, text } from '../toolkit/record';
import { kidsName, kidsNameV2 } from './kids_names';
import { RoleType } from './role_type';

/** The app sends it of a kid that the user has removed. */
export const KidStatus = { removed: 0 } as const;

export class KidItem extends record({
  kidId: text('kid_id'),
  nickname: text('nickname'),
  avatarUrl: text('avatar_url'),
  bornedDate: number('borned_date'), // epoch milliseconds
  gender: text('gender'), // "M" or "F"
  bloodType: text('blood_type'),
  height: number('height'),
  weight: number('weight'),
}) {
  /** Midnight of the birthday here. What is stored is midnight where the user was who chose it. */
  get birthday() {
    if (this.bornedDate === undefined) return undefined;
    // The same day in UTC, for whoever chose it between Hawaii and New Zealand.
    const day = new Date(this.bornedDate + 13 * 3_600_000);
    return new Date(day.getUTCFullYear(), day.getUTCMonth(), day.getUTCDate());
  }
}

/** One family, with the user's own membership in it. */
export class FamilyItem extends record({
  familyId: text('family_id'),
  familyName: text('family_name'),
  coverUrl: text('cover_url'),
  roleType: text('role_type'),
  groupType: text('group_type'),
  nickname: text('nickname'), // what the family calls the user
  avatarUrl: text('avatar_url'),
  createdBy: text('created_by'),
  memberCnt: integer('member_cnt'),
  kids: items('kids', () => KidItem),
}) {
  override kids?: (KidItem | null)[] = [];
  #kidsAgeList: number[] | undefined;
  #earliestKidBornDate: number | undefined;

  /** Whether the user is one of the parents, who may change the family. */
  get isRootUser() {
    return this.groupType === 'parent';
  }

  getRoleType() {
    return new RoleType(this.groupType ?? '', this.roleType ?? '', this.nickname ?? '');
  }

  get statRoleType() {
    return RoleType.getStatRoleType(this.roleType);
  }

  get kidsName() {
    return kidsName(this.kids);
  }

  get kidsNameV2() {
    return kidsNameV2(this.kids);
  }

  /**
   * For recognising the kids in pictures: years of 365 days with one decimal, as they were when it
   * was first read. Ages to show come from `AgeUtil`.
   */
  get kidsAgeList() {
    this.#kidsAgeList ??= this.#bornedDates.map((date) => {
      const days = Math.trunc((Date.now() - date) / 86_400_000);
      return Number((days / 365).toFixed(1));
    });
    return this.#kidsAgeList;
  }

  /** When the first kid was born. Without kids it is the time at which it was first read. */
  get earliestKidBornDate() {
    this.#earliestKidBornDate ??= Math.min(Date.now(), ...this.#bornedDates);
    return this.#earliestKidBornDate;
  }

  get #bornedDates() {
    return (this.kids ?? []).flatMap((kid) => kid?.bornedDate ?? []);
  }
}

/** The user's families, in the server's order. */
export class FamilyData extends record({ data: items('data', () => FamilyItem) }) {
  /** The user's highest role. */
  getMaxGroupType() {
    return this.getMaxGroupTypeFamily()?.getRoleType();
  }

  /** Where the user has the highest role, the last of several such families. */
  getMaxGroupTypeFamily() {
    let highest: FamilyItem | undefined;
    let highestLevel = Number.NEGATIVE_INFINITY;
    for (const family of this.data ?? []) {
      if (!family) continue;
      const { level } = family.getRoleType();
      if (level < highestLevel) continue;
      highest = family;
      highestLevel = level;
    }
    return highest;
  }

  getMyCreatedFamily(uid?: string) {
    return this.data?.find((family) => uid && family?.createdBy === uid) ?? undefined;
  }
}
