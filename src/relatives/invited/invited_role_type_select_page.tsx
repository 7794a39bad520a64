/*
 * Renders a full page with the family's avatars, a chooser for the call-name and a button to join.
 * A tap on that button validates the choice and passes the invitation with it to `joinFamily`;
 * after a success the invitation is ended and the join is reported. The back button and the back
 * guard both run `decline`, which refuses the invitation, so leaving by either one counts as an
 * answer.
 */
import { useRef } from 'react';
import type { FamilyInviteItem } from '../../family/family_invite_response';
import { invitationService } from '../../family/invitation/invitation_service';
import { RoleType } from '../../family/role_type';
import { RouteAwareUserTrackWidget } from '../../telemetry/page_track/route_aware_user_track_widget';
import { createUserTrack } from '../../telemetry/page_track/user_track_controller';
import { useBackGuard } from '../../toolkit/navigator/use_back_guard';
import { useRoute } from '../../toolkit/navigator/use_route';
import { useKeyboardRoom } from '../../toolkit/use_keyboard_room';
import { VogLoadingButton } from '../../ui/page_states/vog_loading';
import { BackButton } from '../../ui/widgets/back_button';
import { NavHeader } from '../../ui/widgets/nav_header';
import { FamilyAvatars } from '../invitation_card/family_avatars';
import { SingleRowButton } from '../invitation_card/single_row_button';
import { endInvitation } from './end_invitation';
import styles from './invited_role_type_select_page.module.css';
import { InvitedSelectRoleType } from './invited_select_role_type';
import { joinFamily } from './join_family';
import { useRoleChoice } from './use_role_choice';

const page = { spmBPoint: 'login_profilekinship', pageName: 'page_loginprofilekinship' };
const track = createUserTrack(page, { ev_ct: 'register' });

/** Asks an invited user without a family what the kids call them, and lets them join. */
export function InvitedRoleTypeSelectPage({ inviteItem }: { inviteItem: FamilyInviteItem }) {
  const params = { ev_ct: 'relatives', invited: inviteItem.inviteCodeType ?? 'other' };
  // The default keeps `kids.length` below working without family info. From three kids on, the
  // names are marked with data-many.
  const { kids = [], kidsNameV2 } = inviteItem.familyInfo ?? {};

  const route = useRoute();
  const main = useRef<HTMLElement>(null);
  const button = useRef<HTMLDivElement>(null);
  useKeyboardRoom(main, button);

  // When `joinFamily` gives false, it has already shown a toast. The page stays open, so the user
  // can change the call-name and try again.
  const { controller, isBusy, confirm } = useRoleChoice(inviteItem, async (chosen) => {
    // After a logout the answer is about somebody who has gone.
    if (!(await joinFamily(chosen)) || !route.isOpen) return;
    endInvitation();
    // Role and call-name come from `chosen`, because `inviteItem` still holds what the inviter
    // proposed.
    void track.custom('invited_suc', {
      ev_ct: 'relatives',
      method: params.invited,
      roletype: RoleType.getStatRoleType(chosen.roleType),
      name: chosen.nickname,
      invitationfamily: chosen.familyId,
      invitationuid: chosen.inviteBy,
    });
  });

  const join = () => {
    // Not awaited, so the click is reported for each tap, even for one whose choice fails the
    // validation.
    void confirm();
    void track.click('register_click', { ...params }, { spmc: 'button', spmd: 'start' });
  };

  const decline = () => {
    // Whoever is about to join can't decline as well.
    if (isBusy) return;
    // The refusal isn't awaited either: the invitation ends here whatever the server answers.
    void invitationService.refuseFamilyInvite(inviteItem);
    endInvitation();
  };
  // The result is false in both cases: either `decline` has ended the invitation itself, or a
  // running join made it return early and the page has to stay.
  useBackGuard(() => {
    decline();
    return false;
  });

  return (
    <RouteAwareUserTrackWidget delegate={{ ...page, params }}>
      <main ref={main} className={styles.page}>
        <NavHeader height={56} left={<BackButton onTap={decline} />} />
        <div className={styles.body}>
          <div className={styles.family}>
            <FamilyAvatars
              kids={kids}
              borderWidth={2}
              avatarSizes={[76, 56]}
              itemOffsets={[38, 24]}
            />
            <p className={styles.names} data-many={kids.length > 2 || undefined}>
              {kidsNameV2}
            </p>
          </div>
          <h1 className={styles.question}>宝贝怎么称呼你</h1>
          <InvitedSelectRoleType ref={controller} inviteItem={inviteItem} />
          <div ref={button} className={styles.join}>
            <SingleRowButton onTap={join}>
              {isBusy ? <VogLoadingButton /> : '开启禾苗册'}
            </SingleRowButton>
          </div>
        </div>
      </main>
    </RouteAwareUserTrackWidget>
  );
}
