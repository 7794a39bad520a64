/*
 * Runs sendInviteRows against a test server and clicks through the real confirm dialog in a
 * browser. Each test starts with a fresh server and one edited row; the answer set for the path
 * decides whether the invitation fails, succeeds or is refused. The checks cover the toast, the
 * dialog, the page pushed and what the row holds afterwards.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { FamilyItem } from '../../family/family_item';
import { RelationshipEditInfo } from '../../family/relationship_edit_info';
import { RoleType } from '../../family/role_type';
import { TestServer } from '../../family/test_server';
import { appRouter } from '../../shell/router/router';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import { hearToast } from '../../ui/toast/hear_toast';
import { sendInviteRows } from './send_invite_rows';

const path = 'POST /1/vog/family/invitations';
const family = FamilyItem.of({ familyId: 'a' });

let server: TestServer;
let row: RelationshipEditInfo;

beforeEach(async () => {
  vi.spyOn(console, 'info').mockImplementation(() => {});
  vi.spyOn(appRouter, 'pushWithParams').mockImplementation(() => {});
  server = new TestServer();
  await showTestPage(() => 'Page');
  row = new RelationshipEditInfo(RoleType.of('grandma', '奶奶'), '13800000002');
  // sendInviteRows skips rows that aren't marked as edited, so without this no dialog would open.
  row.rowEdited = true;
});

const confirm = () => screen.getByRole('button', { name: '确认邀请' }).click();
const refuse = (data: object) => Response.json({ code: 51002, data }, { status: 400 });

test('a sent row changes its invitation from then on, after a failure it can be sent again', async () => {
  sendInviteRows(family, [row]);
  // No answer is set yet, so the first try fails and the dialog stays open; the confirm below
  // clicks the same dialog again.
  await hearToast('邀请失败', confirm);
  const data = { invite_page_url: 'link', invitations: [{ invite_id: 'first' }] };
  server.answers[path] = { code: 0, data };
  await confirm();
  await expect.element(screen.getByRole('dialog')).not.toBeInTheDocument();
  const params = { sharePageUrl: 'link', kidsNicks: '', invitationNicks: '奶奶', inviteCount: '1' };
  expect(appRouter.pushWithParams).toHaveBeenCalledExactlyOnceWith('/flarn/inviteShare', params);
  // One invitation came back for one row, so the counts match and the row took it as its payload.
  expect(row.toInviteJsonMap()).toMatchObject({ invite_id: 'first' });

  // The success has cleared rowEdited, so no row is left to send and the call returns before it
  // opens a dialog.
  sendInviteRows(family, [row]);
  expect(screen.getByRole('dialog').query()).toBeNull();
});

// The duplicate phone number, dup_type 2, empties the phone of the row at the index; the duplicate
// nickname leaves the number in place.
test.each([
  [{ dup_type: 1, nickname: '奶奶', index: 0 }, '邀请失败，昵称 奶奶 重复', '13800000002'],
  [{ dup_type: 2, phone_no: '138', index: 0 }, '邀请失败，手机号 138 重复', ''],
])('what is taken already is named: %j', async (refusal, words, phone) => {
  server.answers[path] = () => refuse(refusal);
  sendInviteRows(family, [row]);
  await hearToast(words, confirm);
  await expect.element(screen.getByRole('dialog')).not.toBeInTheDocument();
  expect(row.phone).toBe(phone);
  expect(appRouter.pushWithParams).not.toHaveBeenCalled();
});
