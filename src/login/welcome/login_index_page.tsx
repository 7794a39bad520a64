import { useEffect, useState } from 'react';
import { invitationService } from '../../family/invitation/invitation_service';
import { ZQAcntLoginType, ZQAcntResult } from '../../platform/host_api/account_channel';
import { lifecycle } from '../../platform/lifecycle';
import { RejectInviteConfirm } from '../../relatives/invitation_card/reject_invite_confirm';
import { SingleRowButton } from '../../relatives/invitation_card/single_row_button';
import { InvitedBackground, InvitedContent } from '../../relatives/invited/invited_content';
import { ZQAcntLoginWithThirdPatyRespItem } from '../../shell/plugins/account_records';
import { appManager } from '../../shell/plugins/app_manager';
import { zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';
import { appRouter } from '../../shell/router/router';
import { ThirdPartyAppHelper } from '../../shell/utils/third_party_app_helper';
import { RouteAwareUserTrackWidget } from '../../telemetry/page_track/route_aware_user_track_widget';
import { createUserTrack } from '../../telemetry/page_track/user_track_controller';
import { UserTrack } from '../../telemetry/user_track';
import { useBackGuard } from '../../toolkit/navigator/use_back_guard';
import { useSingleRun } from '../../toolkit/use_single_run';
import { assetUrl } from '../../ui/asset_url';
import { AssetIcon } from '../../ui/icons/asset_icon';
import { VogLoadingButton, VogLoadingWidget } from '../../ui/page_states/vog_loading';
import { Toast } from '../../ui/toast/toast';
import { DelayWidget } from '../../ui/widgets/delay_widget';
import { getAnswer } from '../get_answer';
import styles from './login_index_page.module.css';
import { useHeldInvitation } from './use_held_invitation';
import { WelcomeVideo } from './welcome_video';

const weChatIcon = { asset: 'assets/wechat.svg', package: 'vog_invitation' };

const delegate = {
  spmBPoint: 'welcome',
  pageName: 'page_welcome',
  get params() {
    return { ev_ct: 'register', invited: invitationService.inviteCodeSource };
  },
};

const track = createUserTrack(delegate, { ev_ct: 'register' });

/** The ways to log in, and the invitation that waits behind them. After a login it is closed. */
export function LoginIndexPage() {
  const { isLoading, invitation, drop } = useHeldInvitation();
  const [hasWeChat, setHasWeChat] = useState(true);
  useEffect(() => {
    void ThirdPartyAppHelper.checkWeChatInstalled().then(setHasWeChat);
  }, []);
  useBackGuard((mayExit) => {
    if (mayExit) void appManager.exit();
    return false;
  });

  const [isLoggedIn, setLoggedIn] = useState(false);
  const [logInByWeChat] = useSingleRun(async () => {
    if (isLoggedIn) return;
    trackClick('wx');
    const answer = getAnswer(ZQAcntLoginWithThirdPatyRespItem, (callback) =>
      zqAccountPlugin.loginByThirdPartyAccount(ZQAcntLoginType.WeChat, callback),
    );
    void answer.then((given) => {
      setLoggedIn(given.result === ZQAcntResult.Success);
      handleWeChatAnswer(given);
    });
    // Whoever comes back without an answer may never get one.
    await Promise.race([answer, waitForReturn()]);
  });

  const decline = () => {
    const { kidsNameV2 = '' } = invitation?.familyInfo ?? {};
    RejectInviteConfirm.showRejectInviteConfirmDialog(kidsNameV2, (isConfirmed) => {
      if (isConfirmed) drop();
    });
  };

  return (
    <RouteAwareUserTrackWidget delegate={delegate}>
      <main className={styles.page}>
        <WelcomeVideo isHidden={isLoading || Boolean(invitation)} />
        {isLoading ? (
          <DelayWidget delay={1000}>
            <VogLoadingWidget />
          </DelayWidget>
        ) : (
          <>
            {invitation && <InvitedBackground />}
            <div className={styles.fade} />
            <div className={styles.scroller}>
              <img
                className={styles.title}
                src={assetUrl('assets/login_nav_title.png', 'user')}
                alt="禾苗册"
              />
              {invitation && <InvitedContent inviteItem={invitation} onClose={decline} />}
              <div className={styles.buttons}>
                {hasWeChat && (
                  <SingleRowButton onTap={logInByWeChat}>
                    {isLoggedIn ? (
                      <VogLoadingButton />
                    ) : (
                      <>
                        <AssetIcon item={weChatIcon} color="var(--emphasis80)" />
                        微信登录
                      </>
                    )}
                  </SingleRowButton>
                )}
                <SingleRowButton color="var(--black70)" textColor="var(--white)" onTap={openLogin}>
                  手机号登录
                </SingleRowButton>
              </div>
            </div>
          </>
        )}
      </main>
    </RouteAwareUserTrackWidget>
  );
}

/** Completes when the app comes back to the foreground. */
function waitForReturn() {
  return new Promise<void>((resolve) => {
    const unsubscribe = lifecycle.subscribe((state) => {
      if (state !== 'resumed') return;
      unsubscribe();
      resolve();
    });
  });
}

function openLogin() {
  trackClick('phone');
  appRouter.pushWithParams('/flarn/login_ui', { loginType: String(ZQAcntLoginType.Mobile) });
}

function handleWeChatAnswer({
  result,
  thirdPartyToken = '',
  openId = '',
}: ZQAcntLoginWithThirdPatyRespItem) {
  if (result !== ZQAcntResult.Success && result !== ZQAcntResult.MobileAuth) {
    Toast.show('微信登录失败，请检查网络情况');
    return;
  }
  const invited = invitationService.inviteCodeSource;
  const params = { ev_ct: 'login_success', invited };
  void new UserTrack('kirn', { pageName: 'page_welcome' }).custom('wx_suc', params);
  if (result === ZQAcntResult.MobileAuth) {
    const loginType = String(ZQAcntLoginType.WeChat);
    appRouter.pushWithParams('/flarn/login_ui', { loginType, thirdPartyToken, openID: openId });
  }
}

function trackClick(button: 'phone' | 'wx') {
  const invited = invitationService.inviteCodeSource;
  void track.click('register_click', { invited }, { spmc: 'button', spmd: button });
}
