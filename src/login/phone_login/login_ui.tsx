/*
 * Connects the login page to the host's account plugin. The login type decides the requests: a
 * plain login sends the number and the code alone, while a binding adds the other service's token
 * and id. Both ways go through `getAnswer`, which turns the plugin's callback into a promise; the
 * answer then becomes a toast and, for a login, a verdict that `LoginPage` receives. The page
 * closes itself only when the user goes back or turns out to be logged in already.
 */
import { useEffect } from 'react';
import { invitationService } from '../../family/invitation/invitation_service';
import { ZQAcntLoginType, ZQAcntResult } from '../../platform/host_api/account_channel';
import {
  ZQAcntLoginWithSmsCodeReqItem,
  ZQAcntLoginWithSmsCodeRespItem,
  ZQAcntLoginWithUserNameReqItem,
  ZQAcntSendSmsCodeReqItem,
  ZQAcntSendSmsCodeRespItem,
} from '../../shell/plugins/account_records';
import { zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';
import { RouteAwareUserTrackWidget } from '../../telemetry/page_track/route_aware_user_track_widget';
import { createUserTrack } from '../../telemetry/page_track/user_track_controller';
import { UserTrack } from '../../telemetry/user_track';
import { useRoute } from '../../toolkit/navigator/use_route';
import { Toast } from '../../ui/toast/toast';
import { getAnswer } from '../get_answer';
import { LoginPage } from './login_page';
import { isReviewerAccountName } from './mobile_phone_number';

interface LoginUIProps {
  /** A `ZQAcntLoginType`. Any but `Mobile` binds the phone number to the account of that service. */
  loginType?: string;
  /** What the other service's login has given. */
  thirdPartyToken?: string;
  openID?: string;
}

/**
 * Shared by the page's tracking and the clicks, so both are reported under the same page.
 */
const delegate = { spmBPoint: 'login', pageName: 'page_login' };
const track = createUserTrack(delegate, { ev_ct: 'register' });

/** Logs in, or registers, by a phone number and the code that is sent there. */
export function LoginUI({
  loginType = String(ZQAcntLoginType.Mobile),
  thirdPartyToken = '',
  openID = '',
}: LoginUIProps) {
  const route = useRoute();
  // The prop is text, '3' for example, but the comparison below and the requests need the number
  // 3.
  const type = Number(loginType) as ZQAcntLoginType;
  const isBinding = type !== ZQAcntLoginType.Mobile;

  useEffect(() => {
    const leaveLoggedIn = async () => {
      // Closes this route, even if another has been opened above it while the answer was on its
      // way.
      if (await zqAccountPlugin.isLogin()) route.close();
    };
    void leaveLoggedIn();
  }, [route]);

  const getSmsCode = async (phoneNumber: string) => {
    // Not awaited yet: the request goes out first, then the click is reported, and the toast waits
    // for the answer.
    const answer = getAnswer(ZQAcntSendSmsCodeRespItem, (callback) => {
      if (!isBinding) {
        const request = ZQAcntSendSmsCodeReqItem.of({ phoneNumber });
        return zqAccountPlugin.sendSmsCode(request, callback);
      }
      const service = { thirdPartyToken, openId: openID, loginType: type };
      const request = ZQAcntSendSmsCodeReqItem.of({ phoneNumber, ...service });
      return zqAccountPlugin.sendSmsCodeAssociatedThirdParty(request, callback);
    });
    void track.click('register_click', {}, { spmc: 'button', spmd: 'code' });
    Toast.show(describeSending(await answer));
  };

  // Gives `LoginPage` true for a success, false for a refusal of this code, and undefined when the
  // server has not judged it.
  const logIn = async (smsCode: string, phoneNumber: string) => {
    const answer = getAnswer(ZQAcntLoginWithSmsCodeRespItem, (callback) => {
      // Comes before the reviewer check, so a binding sends even a reviewer's name as a phone
      // number.
      if (isBinding) {
        const service = { token: thirdPartyToken, openId: openID, loginType: type };
        const request = ZQAcntLoginWithSmsCodeReqItem.of({ phoneNumber, smsCode, ...service });
        return zqAccountPlugin.thirdPartyAccountAssociatedPhoneNum(request, callback);
      }
      if (isReviewerAccountName(phoneNumber)) {
        // For a reviewer the two fields hold a name and a password, so `smsCode` is the password
        // here.
        const account = { userName: phoneNumber, password: smsCode };
        return zqAccountPlugin.loginByUserName(
          ZQAcntLoginWithUserNameReqItem.of(account),
          callback,
        );
      }
      const request = ZQAcntLoginWithSmsCodeReqItem.of({ phoneNumber, smsCode });
      return zqAccountPlugin.loginByMobile(request, callback);
    });
    void track.click('register_click', {}, { spmc: 'button', spmd: 'login' });
    return handleLoginResult(await answer);
  };

  return (
    <RouteAwareUserTrackWidget delegate={delegate}>
      <LoginPage onGetSmsCode={getSmsCode} onLogin={logIn} onBackBtnClick={() => route.close()} />
    </RouteAwareUserTrackWidget>
  );
}

function describeSending({ result, statusCode }: ZQAcntSendSmsCodeRespItem) {
  // Looked at before the status code, which a successful answer may carry too.
  if (result === ZQAcntResult.Success) return '发送成功';
  switch (statusCode) {
    case 40024:
    case 50073:
      return '发送太频繁啦，请稍后重试';
    case 51007:
    case 50001:
      return '发送失败，请检查填写的手机号';
    case 54001:
      return '验证失败';
    default:
      return '验证码发送失败';
  }
}

/** The way on after a login is the home page's, which hears of it from the host. */
function handleLoginResult(answer: ZQAcntLoginWithSmsCodeRespItem) {
  // An answer without a result counts as a failure.
  const { result = ZQAcntResult.Failed, statusCode } = answer;
  if (result === ZQAcntResult.Success) {
    const invited = invitationService.inviteCodeSource;
    const track = new UserTrack('kirn', { pageName: 'page_login' });
    void track.custom('login_suc', { ev_ct: 'login_success', invited });
    return true;
  }
  Toast.show(describeFailure(answer));
  // A failure without a code comes from the phone, which hasn't reached the server.
  return result === ZQAcntResult.Failed && statusCode === undefined ? undefined : false;
}

/**
 * The order matters: `NotAllowed` with 50061 shows the server's tip, not the advice to log in by
 * number. A missing tip or status code leaves just 登录失败.
 */
function describeFailure({ result, statusCode, tip }: ZQAcntLoginWithSmsCodeRespItem) {
  if (result === ZQAcntResult.NotAllowed) return `登录失败${tip ?? ''}`;
  if (result === ZQAcntResult.InvalidSmsCode) return '验证码错误';
  if (statusCode === 50061) return '请使用手机号码直接登录';
  return `登录失败${statusCode ?? ''}`;
}
