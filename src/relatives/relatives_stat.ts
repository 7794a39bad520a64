import type { FamilyItem } from '../family/family_item';
import { RoleType } from '../family/role_type';
import { UserTrack, type UserTrackParams } from '../telemetry/user_track';

type Family = FamilyItem | undefined;

const relativesTrack = new UserTrack('kirn', { spmb: 'relatives', pageName: 'page_relatives' });
const contactPageTrack = new UserTrack('kirn', { spmb: 'contact', pageName: 'page_contact' });

/** How relatives are invited: from their tab, and on the page with the phone's address book. */
export const VogInviteRelativesStat = {
  /** Goes out with every event of the contact page. */
  contactPagePublicParams: {} as UserTrackParams,

  /** To be called for each contact page that opens. */
  updateContactPagePublicParams(family: Family) {
    VogInviteRelativesStat.contactPagePublicParams = {
      familyid: family?.familyId ?? '',
      kinship: family?.statRoleType ?? '',
      ev_ct: 'relatives',
    };
  },

  /** Somebody wants to know how the invited join. */
  statClickContactShare() {
    reportContacts('click', 'relatives', 'guide');
  },

  statConfirmPerson(amount: number) {
    reportContacts('click', 'relatives', 'confirm', { amount: String(amount) });
  },

  /** The area is "priority" for what a search has found. */
  statClickContactPerson(
    type: 'select' | 'cancel' | 'send',
    area: 'priority' | 'all',
    sequence: number,
  ) {
    reportContacts('click', 'relatives', 'person', { type, area, sequence: String(sequence) });
  },

  /** Whether the app may read the address book. */
  statContactGrand(granted: boolean) {
    reportContacts('custom', 'contact_permission_status', 'invite', { granted: String(granted) });
  },

  statClickContactSearchBar() {
    reportContacts('click', 'relatives', 'search', { type: 'contact' });
  },

  /** An invitation's link goes to the chat app. */
  sucShareStat() {
    const params = { type: 'contact', ev_ct: 'relatives' };
    void relativesTrack.custom('invite_suc', params, { spmc: 'invite', spmd: 'search' });
  },

  clickDialogBtn(type: 'relatives' | 'friends', name: string, family: Family) {
    reportClick('relatives', ['detail', 'button'], family, { type, name });
  },

  clickProfileBtn(roleType: string | undefined, name: string | undefined, family: Family) {
    const type = RoleType.getStatRoleType(roleType);
    reportClick('relatives', ['profile', 'button'], family, { type, name });
  },

  clickInviteBtn(roleType: string | undefined, name: string | undefined, family: Family) {
    const type = RoleType.getStatRoleType(roleType);
    reportClick('relatives', ['invite', 'button'], family, { type, name });
  },

  quitFamilyAction(family: Family) {
    reportClick('delete_family', ['menu', 'quit'], family);
  },

  clickInviteTypeBtn(type: 'wechat' | 'contact', family: Family) {
    reportClick('relatives', ['invite', type], family, { type });
  },
};

function reportContacts(
  kind: 'click' | 'custom',
  name: string,
  spmd: string,
  params?: UserTrackParams,
) {
  const all = { ...params, ...VogInviteRelativesStat.contactPagePublicParams };
  void contactPageTrack[kind](name, all, { spmc: 'invite', spmd });
}

function reportClick(
  name: string,
  [spmc, spmd]: readonly [string, string],
  family: Family,
  params?: UserTrackParams,
) {
  const all = {
    ...params,
    ev_ct: 'relatives',
    familyid: family?.familyId,
    kinship: RoleType.getStatRoleType(family?.roleType),
  };
  void relativesTrack.click(name, all, { spmc, spmd });
}
