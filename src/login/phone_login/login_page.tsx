import { useRef, useState } from 'react';
import { LatestRun } from '../../toolkit/latest_run';
import { useKeyboardRoom } from '../../toolkit/use_keyboard_room';
import { LoadingButton } from '../../ui/page_states/loading_button';
import { Toast } from '../../ui/toast/toast';
import { BackButton } from '../../ui/widgets/back_button';
import { NavHeader } from '../../ui/widgets/nav_header';
import { PolicyLink } from '../privacy/policy_link';
import styles from './login_page.module.css';
import { MobileLoginCard } from './mobile_login_card';
import { getCodeLength, isValidMobilePhoneNumber } from './mobile_phone_number';

interface LoginPageProps {
  onGetSmsCode: (phone: string) => void;
  /** Completes with whether the user is logged in, and with nothing where the server hasn't answered. */
  onLogin: (code: string, phone: string) => Promise<boolean | undefined>;
  onBackBtnClick: () => void;
}

/** What the user sees of the login by phone number. It knows nothing of accounts. */
export function LoginPage({ onGetSmsCode, onLogin, onBackBtnClick }: LoginPageProps) {
  const [phone, setPhone] = useState('');
  const [code, setCode] = useState('');
  /** What the server has once refused must change before it is sent again. */
  const [isSent, setSent] = useState(false);
  const [isLoggingIn, setLoggingIn] = useState(false);
  const [isCodeWrong, setCodeWrong] = useState(false);
  const logins = useRef(new LatestRun());
  const isReady =
    !isSent && isValidMobilePhoneNumber(phone) && code.length === getCodeLength(phone);

  const page = useRef<HTMLDivElement>(null);
  const next = useRef<HTMLDivElement>(null);
  useKeyboardRoom(page, next);

  const changePhone = (text: string) => {
    setPhone(text);
    setSent(false);
  };

  const changeCode = (text: string) => {
    // Whatever is said of the last code is not about this one.
    logins.current.end();
    setCode(text);
    setSent(false);
    setLoggingIn(false);
    setCodeWrong(false);
  };

  const logIn = async () => {
    const signal = logins.current.start();
    setSent(true);
    setLoggingIn(true);
    setCodeWrong(false);
    const isLoggedIn = await onLogin(code, phone);
    // After a login the button keeps turning until the home page has closed this one.
    if (isLoggedIn || signal.aborted) return;
    setLoggingIn(false);
    if (isLoggedIn === false) setCodeWrong(true);
    else setSent(false);
  };

  const handleTap = () => {
    (document.activeElement as HTMLElement).blur();
    if (!isReady && !isLoggingIn) Toast.show(phone.length < 11 ? '请输入手机号' : '请输入验证码');
  };

  return (
    <div ref={page} className={styles.page}>
      <NavHeader height={50} left={<BackButton onTap={onBackBtnClick} />} />
      <main className={styles.content}>
        <h1 className={styles.title}>登录/注册</h1>
        <MobileLoginCard
          phone={phone}
          code={code}
          isCodeWrong={isCodeWrong}
          onMobileInputChanged={changePhone}
          onSmsCodeInputChanged={changeCode}
          onGetSmsCode={onGetSmsCode}
        />
        <p className={styles.agreement}>
          输入验证码即代表您同意 <PolicyLink policy="licenseAgreement">用户协议</PolicyLink> 及{' '}
          <PolicyLink policy="privacyAgreement">隐私政策</PolicyLink> 登录注册
        </p>
        {/* biome-ignore lint/a11y: hears what the button lets through, also from the keyboard */}
        <div ref={next} className={styles.next} onClick={handleTap}>
          <LoadingButton
            btnWidth={217}
            btnHeight={60}
            enable={isReady}
            btnRadius={29.5}
            btnText="下一步"
            btnFontSize={17}
            loading={isLoggingIn}
            progressSize={18}
            onButtonClick={logIn}
          />
        </div>
      </main>
    </div>
  );
}
