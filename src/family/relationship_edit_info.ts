import { InvitationItem } from './member_item';
import type { RoleType } from './role_type';

/** Somebody to invite, in the rows of the pages for that. */
export class RelationshipEditInfo<Payload = unknown> {
  /** What the row's fields hold. Role and phone number are what is sent. */
  nickText: string;
  phoneText: string;
  reInvite = false;
  rowEdited = false;
  showValidate = false;

  constructor(
    public roleType?: RoleType,
    public phone?: string,
    /** The invitation that is sent again, or whatever a page attaches. */
    public payload?: Payload,
  ) {
    this.nickText = roleType?.nickname ?? '';
    this.phoneText = phone ?? '';
  }

  /** The row as the server takes it. It knows the number of an invitation that shows it masked. */
  toInviteJsonMap() {
    const { roleType, phone = '', payload } = this;
    const inviteId = (payload instanceof InvitationItem && payload.inviteId) || '';
    return {
      phone_no: inviteId && phone.includes('****') ? '' : phone,
      role_type: roleType?.roleType ?? '',
      nickname: roleType?.nickname ?? '',
      invite_id: inviteId,
    };
  }
}
