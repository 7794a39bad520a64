import type { FamilyInviteItem } from '../../family/family_invite_response';
import { invitationService } from '../../family/invitation/invitation_service';
import { appRouter } from '../../shell/router/router';

/** Opens a page for an invitation, right above the home page. */
export function showInvitation(path: string, invitation: FamilyInviteItem) {
  // Found again meanwhile, it would come once more after the user's answer.
  invitationService.updateShowingDialogInviteItem(invitation);
  const query = appRouter.paramsStringify({ familyInviteItem: JSON.stringify(invitation) });
  void appRouter.navigateTo(`${path}?${query}`, { removeUtil: '/' });
}
