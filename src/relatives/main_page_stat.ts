/*
 * Reports how far a user gets with an invitation: two dialogs, each with an expose and a click,
 * then the result. Each method passes the invitation through describe, so the five events carry
 * the same fields and differ in kind, name and spm position.
 */
import type { FamilyInviteItem } from '../family/family_invite_response';
import { RoleType } from '../family/role_type';
import { UserTrack } from '../telemetry/user_track';

const track = new UserTrack('kirn', { pageName: 'page_album' });

/** How a user who has families takes the invitation to another one. */
export const MainPageStat = {
  statInvitedDialogShow(invitation: FamilyInviteItem) {
    // Nobody waits for a report, so the dialogs go on without it.
    void track.expose('relatives', describe(invitation), { spmc: 'invited1', spmd: 'next' });
  },

  statInvitedDialogNextClick(invitation: FamilyInviteItem) {
    void track.click('relatives', describe(invitation), { spmc: 'invited1', spmd: 'next' });
  },

  statInvitedStep2DialogShow(invitation: FamilyInviteItem) {
    void track.expose('relatives', describe(invitation), { spmc: 'invited2', spmd: 'done' });
  },

  statInvitedStep2DialogNextClick(invitation: FamilyInviteItem) {
    void track.click('relatives', describe(invitation), { spmc: 'invited2', spmd: 'done' });
  },

  statInvitedResult(invitation: FamilyInviteItem) {
    void track.custom('invited_suc', describe(invitation));
  },
};

function describe(invitation: FamilyInviteItem) {
  // The default covers only undefined. The fields are read at the moment of the call, so a later
  // change shows in later events only.
  const { inviteCodeType = 'other', roleType, nickname, familyId, inviteBy } = invitation;
  return {
    ev_ct: 'relatives',
    method: inviteCodeType,
    roletype: RoleType.getStatRoleType(roleType),
    name: nickname,
    invitationfamily: familyId,
    invitationuid: inviteBy,
  };
}
