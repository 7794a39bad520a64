import { item, items, number, record, text } from '../toolkit/record';
import { InvitationItem } from './member_item';

/** What of an invited relative somebody else has already. */
export const Duplicate = { nickname: 1, phoneNumber: 2 } as const;

/** What comes of inviting relatives by name: the invitations, or which one was refused and why. */
export class InvitationResult extends record({
  invitePageUrl: text('invite_page_url'),
  invitations: items('invitations', () => InvitationItem), // in the order of the request
  errorIndex: number('index'), // the place of the refused one in the request
  errorDumpType: number('dup_type'), // a `Duplicate`
  roleType: text('role_type'),
  nickname: text('nickname'),
  phoneNo: text('phone_no'),
}) {
  /** Set by the call. */
  success = false;
}

/** One invitation for whoever gets its link or code. */
export class InvitationCodeResult extends record({
  invitePageUrl: text('invite_page_url'),
  invitation: item('invitation', () => InvitationItem),
}) {
  /** Set by the call. */
  success = false;
}
