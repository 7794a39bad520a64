/*
 * Lays out the phone field and the code field and moves the focus between them. The texts belong
 * to the parent: what is typed goes up through the callbacks and comes back as `phone` and `code`.
 * The card itself keeps only the countdown, which together with the validity of the number decides
 * whether a code can be asked for.
 */
import { useEffect, useRef } from 'react';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { useRoute } from '../../toolkit/navigator/use_route';
import { useChanges } from '../../toolkit/use_changes';
import { AssetIcon } from '../../ui/icons/asset_icon';
import { TeskIcon, TeskIcons } from '../../ui/icons/tesk_icon';
import styles from './mobile_login_card.module.css';
import { getCodeLength, isValidMobilePhoneNumber } from './mobile_phone_number';
import { NumberField } from './number_field';
import { useCountdown } from './use_countdown';

interface MobileLoginCardProps {
  phone: string;
  code: string;
  /**
   * Set by the parent, which knows the verdict on the code. It marks the field and shows the icon
   * beside it.
   */
  isCodeWrong: boolean;
  onMobileInputChanged: (phone: string) => void;
  onSmsCodeInputChanged: (code: string) => void;
  onGetSmsCode: (phone: string) => void;
}

const wrongMark = { asset: 'assets/wrong.svg', package: 'login_ui' };

/** Where a phone number is typed, and the code that comes to that phone. */
export function MobileLoginCard({
  phone,
  code,
  isCodeWrong,
  onMobileInputChanged,
  onSmsCodeInputChanged,
  onGetSmsCode,
}: MobileLoginCardProps) {
  const phoneField = useRef<HTMLInputElement>(null);
  const codeField = useRef<HTMLInputElement>(null);
  // Undefined before the first request and 0 after the countdown has run out. Both leave the
  // button free, but only the first shows 获取验证码.
  const { secondsLeft, start } = useCountdown(60);
  // Opens the code field and the button alike, so no code can be asked for or typed without a
  // usable number.
  const isPhoneValid = isValidMobilePhoneNumber(phone);

  const route = useRoute();
  const hasEntered = useChanges(appNavigator, () => route.hasEntered);
  useEffect(() => {
    // The keyboard would else come up under a page that still moves.
    if (hasEntered) phoneField.current?.focus();
  }, [hasEntered]);

  // The clear button vanishes with the text, so the focus is put back into the field for the next
  // number.
  const clear = () => {
    onMobileInputChanged('');
    phoneField.current?.focus();
  };

  // The countdown starts before the answer is known, so a sending that fails has to wait out the
  // minute as well. The code field can take the focus because the button works only with a valid
  // number.
  const getSmsCode = () => {
    codeField.current?.focus();
    start();
    onGetSmsCode(phone);
  };

  return (
    <>
      <div className={styles.row}>
        <NumberField
          ref={phoneField}
          value={phone}
          onChange={onMobileInputChanged}
          maxLength={11}
          // As address books have it: "+86 138-0000-1234", often between marks that nobody sees.
          ignored={/\+86|[\s\p{Cf}-]/gu}
          hint="请输入手机号"
          autoComplete="tel-national"
        />
        {phone && (
          <button type="button" className={styles.clear} aria-label="清空手机号" onClick={clear}>
            <TeskIcon item={TeskIcons.close} width={16} height={16} color="var(--emphasis40)" />
          </button>
        )}
      </div>
      <div className={styles.row}>
        <NumberField
          ref={codeField}
          value={code}
          onChange={onSmsCodeInputChanged}
          maxLength={getCodeLength(phone)}
          ignored={/\s/g}
          hint="请输入验证码"
          autoComplete="one-time-code"
          disabled={!isPhoneValid}
          isWrong={isCodeWrong}
        />
        {isCodeWrong && <AssetIcon item={wrongMark} width={16} height={16} />}
        <button
          type="button"
          className={styles.getCode}
          disabled={!isPhoneValid || Boolean(secondsLeft)}
          onClick={getSmsCode}
        >
          {secondsLeft === undefined ? '获取验证码' : '重新获取'}
          {secondsLeft ? `(${secondsLeft})` : ''}
        </button>
      </div>
    </>
  );
}
