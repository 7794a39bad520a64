/*
 * Takes one invitation through the five reports of MainPageStat and checks what arrives at the
 * host's userTrack handler, in order. The handler flattens each call into a row of eight values,
 * so the expected events read as a table.
 */
import { expect, test } from 'vitest';
import { FamilyInviteItem } from '../family/family_invite_response';
import { connectTestHost } from '../platform/test_host';
import { MainPageStat } from './main_page_stat';

test('each step of an invitation is reported with what is known of it', async () => {
  const events: unknown[] = [];
  connectTestHost().handle('zq.flarn.io/userTrack', (_, args) => {
    const { type, comName, params } = args as { [name: string]: Record<string, string> };
    const { spm, method, roletype, name, invitationfamily, invitationuid } = params ?? {};
    events.push([type, comName, spm, method, roletype, name, invitationfamily, invitationuid]);
  });
  const invitation = FamilyInviteItem.of({
    familyId: 'f1',
    inviteBy: '7',
    roleType: 'grandma',
    nickname: '奶奶',
  });
  MainPageStat.statInvitedDialogShow(invitation);
  MainPageStat.statInvitedDialogNextClick(invitation);
  // The first two rows say 'other' because no code type was set yet. The same object is changed in
  // place, so the three later reports say 'scheme'.
  invitation.inviteCodeType = 'scheme';
  MainPageStat.statInvitedStep2DialogShow(invitation);
  MainPageStat.statInvitedStep2DialogNextClick(invitation);
  MainPageStat.statInvitedResult(invitation);

  // The stat methods return nothing to await, so the test polls until the last report has arrived.
  await expect.poll(() => events).toHaveLength(5);
  const known = ['grands', '奶奶', 'f1', '7'];
  expect(events).toEqual([
    ['expose', 'relatives', 'kirn..invited1.next', 'other', ...known],
    ['click', 'relatives', 'kirn..invited1.next', 'other', ...known],
    ['expose', 'relatives', 'kirn..invited2.done', 'scheme', ...known],
    ['click', 'relatives', 'kirn..invited2.done', 'scheme', ...known],
    ['custom', 'invited_suc', 'kirn..0.0', 'scheme', ...known],
  ]);
});
