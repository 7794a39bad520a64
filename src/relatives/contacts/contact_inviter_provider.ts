import type { FamilyItem } from '../../family/family_item';
import { InvitationService } from '../../family/invitation/invitation_service';
import type { InvitationResult } from '../../family/invitation_result';
import { InvitationItem } from '../../family/member_item';
import { RelationshipEditInfo } from '../../family/relationship_edit_info';
import { RoleType } from '../../family/role_type';
import { ChangeNotifier } from '../../platform/change_notifier';
import { eventBus } from '../../shell/events/event_bus';
import { juxCmsPlugin } from '../../shell/plugins/jux_cms_plugin';
import { appRouter } from '../../shell/router/router';
import { loadCode } from '../../toolkit/load_code';
import type { Route } from '../../toolkit/navigator/route';
import { VogInviteRelativesStat } from '../relatives_stat';
import { tellRefusal } from '../tell_refusal';
import { type ContactGroups, groupContacts } from './contact_groups';
import { type ContactInviter, listInviters } from './contact_inviter';
import { JuxEasyContactPicker } from './jux_easy_contact_picker';

interface Purpose {
  /** Without one nobody can be invited. */
  readonly familyItem: FamilyItem | undefined;
  /** Whom to look for. Without a role several people can be ticked. */
  readonly roleType?: RoleType;
  /** The open invitation for that role. It moves to the number that is invited next. */
  readonly inviteId?: string;
}

/** The address book as one visit to its page shows it: what is searched, ticked and sent. */
export class ContactInviterProvider extends ChangeNotifier<void> {
  inviteList: readonly ContactInviter[] = [];
  /** Those whom the search has found. */
  inviterGroupMap: ContactGroups = new Map();
  searcher = '';
  selectCount = 0;
  submitting = false;
  /** How the server's invitations are to look, as the host is configured. */
  #abType: string | null | undefined;
  #toPinyin: ((name: string) => string) | undefined;

  constructor(private readonly purpose: Purpose) {
    super();
  }

  get multiSelectMode() {
    return !this.purpose.roleType;
  }

  async initContactList() {
    try {
      this.#abType = await juxCmsPlugin.getParamConfig('cms_contact_invitation_type');
    } catch (error) {
      console.info(error);
    }
    this.inviteList = listInviters((await JuxEasyContactPicker.selectContacts()) ?? []);
    this.#updateGroupList();
  }

  onSearch(text: string) {
    this.searcher = text;
    this.#updateGroupList();
    if (text && !this.#toPinyin) void this.#loadPinyin();
  }

  selectContact(contact: ContactInviter) {
    this.#track(contact.isSelected ? 'cancel' : 'select', contact);
    contact.isSelected = !contact.isSelected;
    this.selectCount += contact.isSelected ? 1 : -1;
    this.notify();
  }

  /** Invites one contact for the role that the page is about, or else all who are ticked. */
  async sendInvite(page: Route, contact?: ContactInviter) {
    const { familyItem } = this.purpose;
    if (this.submitting || !familyItem) return;
    if (contact) this.#track('send', contact);
    this.submitting = true;
    this.notify();
    const rows = contact
      ? [this.#createRow(contact)]
      : this.inviteList.filter(({ isSelected }) => isSelected).map(createOpenRow);
    const abType = this.#abType ?? undefined;
    const { familyId = '' } = familyItem;
    const result = await InvitationService.sendInvitation(familyId, rows, { abType });
    this.submitting = false;
    this.notify();

    if (!result?.success) tellRefusal(result);
    else if (page.isOpen) showSent(familyItem, rows, result);
    else eventBus.emit('EVENT_VOG_INVITATION_REFRESH');
  }

  #createRow({ phoneNumber }: ContactInviter) {
    const { roleType, inviteId } = this.purpose;
    const sent = inviteId ? InvitationItem.of({ inviteId }) : undefined;
    return new RelationshipEditInfo(roleType, phoneNumber, sent);
  }

  async #loadPinyin() {
    this.#toPinyin = (await loadCode(() => import('./to_pinyin'))).toPinyin;
    this.#updateGroupList();
  }

  #updateGroupList() {
    const found = this.searcher
      ? this.inviteList.filter((contact) => this.#isFound(contact))
      : this.inviteList;
    this.inviterGroupMap = groupContacts(found, this.purpose.roleType?.nickname);
    this.notify();
  }

  #isFound(contact: ContactInviter) {
    contact.pinyin ??= this.#toPinyin?.(contact.fullName);
    const { fullName, pinyin, phoneNumber } = contact;
    // Phones like to begin with a capital letter.
    const wanted = this.searcher.toLowerCase();
    return [fullName, pinyin, phoneNumber].some((text) => text?.toLowerCase().includes(wanted));
  }

  #track(type: 'select' | 'cancel' | 'send', { index }: ContactInviter) {
    const area = this.searcher ? 'priority' : 'all';
    VogInviteRelativesStat.statClickContactPerson(type, area, index);
  }
}

/** The address book doesn't tell what somebody is to the kids. They say so themselves. */
function createOpenRow({ fullName, phoneNumber }: ContactInviter) {
  return new RelationshipEditInfo(RoleType.of('others', fullName), phoneNumber);
}

function showSent(
  family: FamilyItem,
  rows: readonly RelationshipEditInfo[],
  { invitePageUrl = '' }: InvitationResult,
) {
  appRouter.pushWithParams('/flarn/inviteShare', {
    sharePageUrl: invitePageUrl,
    kidsNicks: family.kidsNameV2,
    invitationNicks: rows.map(({ nickText }) => nickText).join('、'),
    inviteCount: String(rows.length),
  });
}
