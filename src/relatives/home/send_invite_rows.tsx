/*
 * Picks the edited rows with a complete role, checks their phones, lets the user confirm and works
 * the server's result back into the same row objects. Rows are changed in place, so the caller's
 * list sees cleared phones, new payloads and reset flags. A success ends on the share page.
 */
import type { FamilyItem } from '../../family/family_item';
import { Duplicate, type InvitationResult } from '../../family/invitation_result';
import type { RelationshipEditInfo } from '../../family/relationship_edit_info';
import { appRouter } from '../../shell/router/router';
import { showZQDialog } from '../../ui/dialog/show_zq_dialog';
import { InviteConfirmDialog } from './invite_confirm_dialog';

/** Invites those whose rows have changed, once the user has seen them all together. */
export function sendInviteRows(family: FamilyItem, inviteRows: readonly RelationshipEditInfo[]) {
  const rows = inviteRows.filter(
    ({ rowEdited, roleType }) => rowEdited && roleType?.roleType && roleType.nickname,
  );
  if (rows.length === 0) return;
  // The first row without a phone ends the whole call before the dialog opens; its showValidate is
  // already set by then.
  for (const row of rows) {
    row.showValidate = true;
    if (!row.phone) return;
  }

  const takeResult = ({ success, errorDumpType, errorIndex = -1, ...result }: InvitationResult) => {
    // The index counts within the filtered rows that were sent, not within inviteRows. The default
    // of -1 finds no row.
    const refused = rows[errorIndex];
    if (!success) {
      const isPhoneTaken = errorDumpType === Duplicate.phoneNumber;
      if (isPhoneTaken && refused) Object.assign(refused, { phone: '', phoneText: '' });
      return;
    }
    const { invitations = [], invitePageUrl = '' } = result;
    // Invitations are matched to rows by position, so a list of another length is not used: 2
    // invitations for 3 rows change no payload.
    for (const [index, row] of rows.entries()) {
      // Sent again, the row changes that invitation.
      if (invitations.length === rows.length) row.payload = invitations[index];
      row.reInvite = false;
      row.rowEdited = false;
    }
    appRouter.pushWithParams('/flarn/inviteShare', {
      sharePageUrl: invitePageUrl,
      kidsNicks: family.kidsName,
      invitationNicks: rows.map(({ roleType }) => roleType?.nickname).join('、'),
      inviteCount: String(rows.length),
    });
  };
  const { familyId = '' } = family;
  showZQDialog({
    child: <InviteConfirmDialog familyId={familyId} rows={rows} onInviteResult={takeResult} />,
  });
}
