/*
 * Shows the invitations from a JSON route parameter as cards and accepts all that remain with one
 * button. The list in state is the single source: dropping a card shortens it, and accepting sends
 * whatever is left. Dropping the last card and accepting with success both finish through
 * endInvitation, which clears the pending invitation, returns to the home page and emits the event
 * to check for a family.
 */
import { useState } from 'react';
import { FamilyInviteModel } from '../../family/family_invite_model';
import { type FamilyInviteItem, FamilyInviteResponse } from '../../family/family_invite_response';
import { invitationService } from '../../family/invitation/invitation_service';
import { eventBus } from '../../shell/events/event_bus';
import type { PageParams } from '../../shell/router/app_pages';
import { useSingleRun } from '../../toolkit/use_single_run';
import { assetUrl } from '../../ui/asset_url';
import { ConfirmDialog } from '../../ui/dialog/confirm_dialog';
import { showZQDialog } from '../../ui/dialog/show_zq_dialog';
import { LoadingButton } from '../../ui/page_states/loading_button';
import { Toast } from '../../ui/toast/toast';
import { endInvitation } from '../invited/end_invitation';
import { InviteCard } from './invite_card';
import styles from './invite_notice_page.module.css';

/** Accepts the invitations of several families at once. Only the host opens it. */
export function InviteNoticePage({ familyInviteResponse }: PageParams<'/flarn/inviteNotice'>) {
  // The parameter is parsed on the first render only, so a later render can't bring back a card
  // that was dropped.
  const [inviteList, setInviteList] = useState(() => readInvitations(familyInviteResponse));

  const confirmDrop = (item: FamilyInviteItem) => {
    // The count still includes this item: with one card left 1 < 2 holds and the text adds its
    // second line, with two it doesn't.
    const isLast = inviteList.length < 2;
    const desc = `你将不会关注${item.getFamilyName()}${isLast ? '\n并为你自己的宝贝创建禾苗册' : ''}`;
    const drop = () => {
      // The refusal isn't awaited, so the card goes at once, whatever the server answers.
      void invitationService.refuseFamilyInvite(item);
      // The last card isn't taken off the list; leaving the page replaces that, so the page never
      // stands empty after a drop.
      if (isLast) endInvitation();
      else setInviteList((all) => all.filter((other) => other !== item));
    };
    showZQDialog({ child: <ConfirmDialog desc={desc} onClickConfirm={drop} /> });
  };

  const [accept, isAccepting] = useSingleRun(async () => {
    const code = await FamilyInviteModel.acceptInvite(inviteList);
    // On failure the page and its list stay as they are, so the user can tap again.
    if (code !== 0) {
      Toast.show('关注失败');
      return;
    }
    endInvitation();
    eventBus.emit('EVENT_VOG_ACCEPT_INVITE_SUCCESS');
  });

  return (
    <main className={styles.page}>
      <img
        className={styles.ground}
        src={assetUrl('assets/bg_invite_notice.png', 'vog_invitation')}
        alt=""
      />
      <div className={styles.cards}>
        {inviteList.map((item) => (
          <InviteCard key={item.inviteId} inviteItem={item} onTap={() => confirmDrop(item)} />
        ))}
      </div>
      <div className={styles.accept}>
        <LoadingButton
          btnWidth={217}
          btnHeight={60}
          btnRadius={30}
          btnText="开启禾苗册"
          btnFontSize={20}
          loading={isAccepting}
          progressSize={18}
          onButtonClick={accept}
        />
      </div>
    </main>
  );
}

/** Without those that leave the user's role open: the home page asks about them. */
function readInvitations(json = '{}') {
  // A missing parameter is read as an empty object, which gives an empty list. Null entries must
  // go first, because the second filter destructures each item.
  const { data = [] } = FamilyInviteResponse.fromJson(JSON.parse(json));
  return data.filter((item) => item !== null).filter(({ roleType }) => roleType !== 'others');
}
