/*
 * Checks what a row sends: the phone number is left out only when it is masked and the payload is
 * an InvitationItem with an id.
 */
import { expect, test } from 'vitest';
import { InvitationItem } from './member_item';
import { RelationshipEditInfo } from './relationship_edit_info';
import { RoleType } from './role_type';

const masked = '138****5678';

// The contact carries the same inviteId in a plain object, which fails the instanceof check, so
// its id is not sent. A changed number goes out together with the id.
test.each([
  ['a known invitation', masked, InvitationItem.of({ inviteId: '5' }), '', '5'],
  ['a changed number', '13900000000', InvitationItem.of({ inviteId: '5' }), '13900000000', '5'],
  ['an invitation without an id', masked, InvitationItem.of({ inviteId: '' }), masked, ''],
  ['a contact', '13900000000', { inviteId: '5' }, '13900000000', ''],
])('the server gets the number of %s', (_, phone, payload, phoneNo, inviteId) => {
  const role = RoleType.of('grandpa', '爷爷');
  expect(new RelationshipEditInfo(role, phone, payload).toInviteJsonMap()).toEqual({
    phone_no: phoneNo,
    role_type: 'grandpa',
    nickname: '爷爷',
    invite_id: inviteId,
  });
});

test('an empty row is sent as empty texts', () => {
  const sent = new RelationshipEditInfo().toInviteJsonMap();
  expect(sent).toEqual({ phone_no: '', role_type: '', nickname: '', invite_id: '' });
});
