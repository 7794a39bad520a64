/*
 * Leads through two steps in one dialog: a card with the invitation, then, once `isJoining` is
 * set, the card that asks for the call-name. Confirming there calls `joinFamily`, and a success
 * closes the dialog and clears what is known of the invitation. Closing or going back runs
 * `decline` in both steps, which refuses only after a further question is confirmed. When the
 * dialog ends, `InvitedJoinedHandler` checks for the next invitation.
 */
import { useEffect, useState } from 'react';
import type { FamilyInviteItem } from '../family/family_invite_response';
import { FamilyModel } from '../family/family_model';
import { invitationService } from '../family/invitation/invitation_service';
import { eventBus } from '../shell/events/event_bus';
import { useBackGuard } from '../toolkit/navigator/use_back_guard';
import { useRoute } from '../toolkit/navigator/use_route';
import { useSingleRun } from '../toolkit/use_single_run';
import { DialogPanel } from '../ui/dialog/dialog_panel';
import { BabyInvitedCard } from './invitation_card/baby_invited_card';
import { RejectInviteConfirm } from './invitation_card/reject_invite_confirm';
import { InvitedRoleTypeSelectCard } from './invited/invited_role_type_select_card';
import { joinFamily } from './invited/join_family';
import { MainPageStat } from './main_page_stat';

const title = '你收到一个宝贝的关注邀请';

/** Asks a user with families whether to join another one, and only then what the kids call them. */
export function InvitedDialog({ inviteItem }: { inviteItem: FamilyInviteItem }) {
  const route = useRoute();
  const [isJoining, setJoining] = useState(false);

  // Reports the view of each step: the first on opening, the second when `isJoining` turns true.
  useEffect(() => {
    if (isJoining) MainPageStat.statInvitedStep2DialogShow(inviteItem);
    else MainPageStat.statInvitedDialogShow(inviteItem);
  }, [isJoining, inviteItem]);

  const goOn = () => {
    MainPageStat.statInvitedDialogNextClick(inviteItem);
    setJoining(true);
  };

  const [join, isWaiting] = useSingleRun(async (chosen: FamilyInviteItem) => {
    MainPageStat.statInvitedStep2DialogNextClick(chosen);
    // After a failure the second step stays open, so the user can confirm again.
    if (!(await joinFamily(chosen))) return;
    // The handler checks again in a promise callback on the dialog's result. As nothing below
    // awaits, that check finds the family cache reset and the invitation cleared; an await in
    // between would let it run too early.
    route.close();
    MainPageStat.statInvitedResult(chosen);
    FamilyModel.resetCache();
    invitationService.clearInvitation();
    eventBus.emit('EVENT_VOG_ACCEPT_INVITE_SUCCESS');
  });

  const decline = () => {
    // Whoever is about to join can't decline as well.
    if (isWaiting) return;
    const { kidsNameV2 = '' } = inviteItem.familyInfo ?? {};
    RejectInviteConfirm.showRejectInviteConfirmDialog(kidsNameV2, (isConfirmed) => {
      if (!isConfirmed) return;
      invitationService.clearInvitation();
      void invitationService.refuseFamilyInvite(inviteItem);
      route.close();
    });
  };
  // Going back asks the same question as the close button, and after a cancel the current step is
  // still there.
  useBackGuard(() => {
    decline();
    return false;
  });

  return isJoining ? (
    <InvitedRoleTypeSelectCard inviteItem={inviteItem} onClose={decline} onConfirm={join} />
  ) : (
    <DialogPanel label={title}>
      <BabyInvitedCard
        inviteItem={inviteItem}
        topTitle={title}
        btn="下一步"
        onNext={goOn}
        onClose={decline}
      />
    </DialogPanel>
  );
}
