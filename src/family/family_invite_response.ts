import { integer, item, items, record, text, texts } from '../toolkit/record';
import { AgeUtil } from './age_util';
import { KidItem } from './family_item';
import { kidsName, kidsNameV2 } from './kids_names';

/** What somebody who is invited sees of the family. */
export class FamilyInfo extends record({
  familyBg: text('family_bg'),
  members: texts('members'), // what the family calls them
  memberCnt: integer('member_cnt'),
  kids: items('kids', () => KidItem),
}) {
  get kidsNameV2() {
    return kidsNameV2(this.kids);
  }

  /** "3岁2个月 · 5个月", and shorter for more than two kids: "3岁+ · 5个月 · 12天" */
  get kidsAgeV2() {
    const kids = this.kids ?? [];
    const describe = (kid: KidItem | null) => {
      const age = kid?.birthday && AgeUtil.getAge(kid.birthday);
      if (!age) return '';
      return kids.length > 2 ? AgeUtil.getSimpleInfo(...age) : AgeUtil.getNormalDateInfo(...age);
    };
    return kids.map(describe).join(' · ');
  }
}

/** An invitation for the user. */
export class FamilyInviteItem extends record({
  familyId: text('family_id'),
  inviteId: text('invite_id'),
  phoneNo: text('phone_no'),
  roleType: text('role_type'),
  nickname: text('nickname'), // what the family will call the user
  inviterName: text('inviter_name'),
  inviteBy: text('invite_by'),
  familyInfo: item('family_info', () => FamilyInfo),
  /** How it was found: "contact" for the user's phone number, "scheme" by a link, "pasted". */
  inviteCodeType: text('invite_code_type'),
}) {
  /** Whether the user wants to join, where several are offered at once. */
  isFollowed = true;

  getFamilyName() {
    return kidsName(this.familyInfo?.kids);
  }

  /** Only such an invitation can be refused on the server. */
  get srcByUid() {
    return this.inviteCodeType === 'contact';
  }
}

export class FamilyInviteResponse extends record({ data: items('data', () => FamilyInviteItem) }) {}

export class FamilyInviteCodeResponse extends record({
  data: item('data', () => FamilyInviteItem),
}) {}
