import { useEffect, useState } from 'react';
import { ZQAcntLoginType, ZQAcntResult } from '../../platform/host_api/account_channel';
import {
  ZQAcntLoginWithSmsCodeReqItem,
  ZQAcntSendSmsCodeReqItem,
} from '../../shell/plugins/account_records';
import { zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';
import { AssetIcon } from '../../ui/icons/asset_icon';
import { TeskIcon, TeskIcons } from '../../ui/icons/tesk_icon';
import { TitledPage } from '../../ui/widgets/titled_page';
import styles from './login_test_page.module.css';

/** For developers: calls the phone's account component and shows what it answers. */
export function LoginTestPage() {
  const [phoneNumber, setPhoneNumber] = useState('');
  const [smsCode, setSmsCode] = useState('');
  const [status, setStatus] = useState('');
  useEffect(() => {
    void describeLogin(setStatus);
    return logEvents();
  }, []);

  const sendSmsCode = () => {
    const request = ZQAcntSendSmsCodeReqItem.of({ phoneNumber });
    void zqAccountPlugin.sendSmsCode(request, ({ result, message }) =>
      setStatus(isSuccess(result) ? '发送验证码成功！' : `发送验证码失败！${message}`),
    );
    setStatus('开始发送验证码！');
    console.info(`sendSms with phone : ${phoneNumber} `);
  };

  const logIn = () => {
    const request = ZQAcntLoginWithSmsCodeReqItem.of({ phoneNumber, smsCode });
    void zqAccountPlugin.loginByMobile(request, ({ result, message }) =>
      setStatus(isSuccess(result) ? '登录成功！' : `登录失败！${message}`),
    );
    setStatus('登录请求发送成功');
    console.info('登录请求发送成功');
  };

  const logInByWechat = () => {
    console.info('start loginWechat');
    void zqAccountPlugin.loginByThirdPartyAccount(ZQAcntLoginType.WeChat, ({ result }) => {
      console.info(result);
      setStatus(isSuccess(result) ? '微信登录成功!' : `微信登录失败!${result}`);
    });
  };

  const logOut = () =>
    zqAccountPlugin.logout(() => {
      setStatus('登出成功');
      return false;
    });

  return (
    <TitledPage
      title="Plugin example app"
      right={
        <button type="button" className={styles.action} aria-label="Search" onClick={logOut}>
          <TeskIcon item={TeskIcons.search} />
        </button>
      }
    >
      <div className={styles.content}>
        <input
          className={styles.field}
          placeholder="输入手机号码"
          inputMode="tel"
          value={phoneNumber}
          onChange={({ target }) => setPhoneNumber(target.value)}
        />
        <input
          className={styles.field}
          placeholder="请输入短信验证码"
          inputMode="numeric"
          autoComplete="one-time-code"
          value={smsCode}
          onChange={({ target }) => setSmsCode(target.value)}
        />
        <div className={styles.buttons}>
          <button type="button" onClick={sendSmsCode}>
            发送验证码
          </button>
          <button type="button" onClick={logIn}>
            登录
          </button>
          <button type="button" onClick={logInByWechat}>
            微信登录
          </button>
        </div>
        <p role="status">{status}</p>
        <button type="button" className={styles.send} aria-label="send" onClick={closeKeyboard}>
          <AssetIcon item={{ asset: 'assets/send.svg', package: 'user' }} />
        </button>
      </div>
    </TitledPage>
  );
}

function closeKeyboard() {
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
}

const isSuccess = (result?: number) => result === ZQAcntResult.Success;

async function describeLogin(setStatus: (status: string) => void) {
  const isLogin = await zqAccountPlugin.isLogin();
  console.info(`isLogin:${isLogin}`);
  if (!isLogin) return;
  setStatus('当前账号已登录');
  const { uid } = await zqAccountPlugin.currentAccountInfo();
  setStatus(`当前账号已登录uid:${uid}`);
}

/** Gives the way to stop it. */
function logEvents() {
  const logLogin = ({ uid }: { uid?: string }) =>
    console.info(`=============onAccounLoginSuccess uid: ${uid}`);
  const logLogout = (data: unknown) => {
    const { isKickedOut } = (data ?? {}) as { isKickedOut?: boolean };
    console.info(`=============onAccountLogoutSuccess isKickedOut: ${isKickedOut}`);
  };
  const logRefresh = () => console.info('=============onAccountUserInfoRefresh');
  zqAccountPlugin.onAccounLoginSuccess(logLogin);
  zqAccountPlugin.onAccountLogoutSuccess(logLogout);
  zqAccountPlugin.onAccountUserInfoRefresh(logRefresh);
  return () => {
    for (const listener of [logLogin, logLogout, logRefresh]) zqAccountPlugin.offEvent(listener);
  };
}
