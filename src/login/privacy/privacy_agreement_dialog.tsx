/*
 * Asks for consent to the terms in two steps. Agreeing closes the question and confirms at once;
 * refusing first opens a notice above it, from which the user returns to the question or refuses
 * for good. `onConfirm` carries the outcome to the owner, and this dialog stores nothing itself.
 * `isRefused` is set for as long as the notice is open.
 */
import { useState } from 'react';
import { createUserTrack } from '../../telemetry/page_track/user_track_controller';
import { useRoute } from '../../toolkit/navigator/use_route';
import { assetUrl } from '../../ui/asset_url';
import { DialogPanel } from '../../ui/dialog/dialog_panel';
import { PillButton } from '../../ui/dialog/pill_button';
import { showZQDialog } from '../../ui/dialog/show_zq_dialog';
import { PolicyLink } from './policy_link';
import styles from './privacy_agreement_dialog.module.css';

interface PrivacyAgreementDialogProps {
  /** Hears the user's last word: a first refusal only brings the notice. */
  onConfirm: (agree: boolean) => void;
}

/** How the question is reported. */
export const agreementDelegate = {
  spmBPoint: 'auth',
  pageName: 'page_auth',
  params: { ev_ct: 'register' },
};
/**
 * Clicks are reported under the same names as the page, which uses `agreementDelegate` too.
 */
const track = createUserTrack(agreementDelegate, agreementDelegate.params);

/** Asks the user to agree to the app's terms. */
export function PrivacyAgreementDialog({ onConfirm }: PrivacyAgreementDialogProps) {
  const route = useRoute();
  const [isRefused, setRefused] = useState(false);

  const agree = () => {
    // A second quick tap can still reach the button after the route was closed. It ends here, so
    // consent is reported and confirmed once.
    if (!route.isOpen) return;
    void track.click('register_click', {}, { spmc: 'button', spmd: 'agree' });
    // Closed before `onConfirm`, so whoever hears of the consent finds this route gone already.
    route.close();
    onConfirm(true);
  };

  const disagree = () => {
    void track.click('register_click', {}, { spmc: 'button', spmd: 'disagree' });
    setRefused(true);
    // The inner `route` is the notice's own, so staying closes the notice and leaves the question
    // open. Leaving only calls `onConfirm(false)` and closes neither; what follows is up to the
    // listener. A tap beside the notice doesn't dismiss it, as that would be no clear answer.
    const notice = showZQDialog({
      builder: (route) => <Notice onStay={() => route.close()} onLeave={() => onConfirm(false)} />,
      barrierDismissible: false,
    });
    // Runs when the notice has closed and takes `data-refused` off the question, which can then be
    // answered anew.
    void notice.result.then(() => setRefused(false));
  };

  return (
    <div className={styles.dimmed} data-refused={isRefused || undefined}>
      <DialogPanel label="欢迎使用禾苗册" className={styles.dialog}>
        <img
          className={styles.background}
          src={assetUrl('assets/bg_privacy_dialog.png', 'privacy_agreement')}
          alt=""
        />
        <h1 className={styles.title}>
          欢迎使用
          <wbr />
          禾苗册
        </h1>
        <p className={styles.text}>
          我们非常重视您的个人信息保护，在您使用我们提供的服务之前，请阅读并同意
          <PolicyLink policy="licenseAgreement">《禾苗册软件许可协议》</PolicyLink>及
          <PolicyLink policy="privacyAgreement">《隐私权政策》</PolicyLink>
          ，我们将遵照前述文本的约定，为您提供服务、守护利益。
        </p>
        <PillButton isPrimary className={styles.agree} onClick={agree}>
          同意
        </PillButton>
        <button type="button" className={styles.refuse} onClick={disagree}>
          不同意
        </button>
      </DialogPanel>
    </div>
  );
}

/** What follows from a refusal. */
function Notice({ onStay, onLeave }: { onStay: () => void; onLeave: () => void }) {
  // Both the visible text and the label of the panel, so the two can't drift apart.
  const text = '您需要同意本隐私权政策，才能继续使用禾苗册。否则我们将很遗憾地无法为您提供服务。';
  return (
    <DialogPanel label={text} className={styles.dialog}>
      <p className={styles.text}>{text}</p>
      <PillButton isPrimary className={styles.agree} onClick={onStay}>
        好的
      </PillButton>
      <button type="button" className={styles.refuse} onClick={onLeave}>
        不同意并关闭
      </button>
    </DialogPanel>
  );
}
