import { items, number, record, text } from '../toolkit/record';

export class MemberItem extends record({
  id: number('id'),
  zqid: text('zqid'), // the member's account
  nickname: text('nickname'), // what the family calls the member
  roleType: text('role_type'),
  groupType: text('group_type'),
  avatarUrl: text('avatar_url'),
  lastAccessTime: number('last_access_time'), // epoch milliseconds
  acctNickname: text('acct_nickname'),
  uploadFileCnt: number('upload_file_cnt'),
  createdAt: number('created_at'),
  updatedAt: number('updated_at'),
}) {}

/** An invitation that nobody has accepted yet. */
export class InvitationItem extends record({
  inviteId: text('invite_id'),
  phoneNo: text('phone_no'),
  nickname: text('nickname'), // what the family calls whom it invites
  roleType: text('role_type'),
  groupType: text('group_type'),
  createdAt: number('created_at'),
  updatedAt: number('updated_at'),
  lastMsgAt: number('last_msg_at'),
  inviteCode: text('invite_code'),
}) {}

/** Who belongs to a family, and who is invited. */
export class MemberInfo extends record({
  memberCount: number('member_count'),
  members: items('members', () => MemberItem),
  invitations: items('invitations', () => InvitationItem),
}) {}
