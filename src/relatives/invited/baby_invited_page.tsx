/*
 * Shows one invitation on a full screen and lets the user go on or decline. Going on hands the
 * same item to the page where the role is chosen. The card's close button and the back key both
 * lead to decline, which asks first and, only on a yes, refuses the invitation and returns home
 * through endInvitation.
 */
import type { FamilyInviteItem } from '../../family/family_invite_response';
import { invitationService } from '../../family/invitation/invitation_service';
import { RouteAwareUserTrackWidget } from '../../telemetry/page_track/route_aware_user_track_widget';
import { createUserTrack } from '../../telemetry/page_track/user_track_controller';
import { useBackGuard } from '../../toolkit/navigator/use_back_guard';
import { assetUrl } from '../../ui/asset_url';
import { RejectInviteConfirm } from '../invitation_card/reject_invite_confirm';
import { SingleRowButton } from '../invitation_card/single_row_button';
import styles from './baby_invited_page.module.css';
import { endInvitation } from './end_invitation';
import { InvitedBackground, InvitedContent } from './invited_content';
import { showInvitation } from './show_invitation';

const page = { spmBPoint: 'login_invited', pageName: 'page_logininvited' };
const track = createUserTrack(page);

/** An invitation for a user who has no family yet. They take it or decline it. */
export function BabyInvitedPage({ inviteItem }: { inviteItem: FamilyInviteItem }) {
  // The same parameters go with the page view and with the click, so the two can be matched. An
  // item without a code type counts as other.
  const params = { ev_ct: 'register', invited: inviteItem.inviteCodeType ?? 'other' };

  const goOn = () => {
    showInvitation('/flarn/invitedRoleTypeSelect', inviteItem);
    // Tracking comes after the navigation and isn't awaited, so it can't hold the user up.
    void track.click('register_click', { ...params }, { spmc: 'button', spmd: 'next' });
  };

  const decline = () => {
    const { kidsNameV2 = '' } = inviteItem.familyInfo ?? {};
    RejectInviteConfirm.showRejectInviteConfirmDialog(kidsNameV2, (isConfirmed) => {
      if (!isConfirmed) return;
      // The item is passed along explicitly, and the request isn't awaited: endInvitation clears
      // the stored invitation straight afterwards.
      void invitationService.refuseFamilyInvite(inviteItem);
      endInvitation();
    });
  };
  // Returning false keeps the page where it is while the question stands. Without it the back key
  // would leave the page with the invitation neither accepted nor refused.
  useBackGuard(() => {
    decline();
    return false;
  });

  return (
    <RouteAwareUserTrackWidget delegate={{ ...page, params }}>
      <main className={styles.page}>
        <InvitedBackground />
        <img className={styles.ground} src={assetUrl('assets/login_btn_bg.png', 'user')} alt="" />
        <div className={styles.scroller}>
          <InvitedContent inviteItem={inviteItem} onClose={decline} />
          <div className={styles.next}>
            <SingleRowButton onTap={goOn}>下一步</SingleRowButton>
          </div>
        </div>
      </main>
    </RouteAwareUserTrackWidget>
  );
}
