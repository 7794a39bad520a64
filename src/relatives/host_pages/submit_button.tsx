/*
 * Draws a button with the WeChat icon and runs its handler through useSingleRun. While isDisabled
 * is set the browser sends no click, and the icon turns paler to match.
 */
import { useSingleRun } from '../../toolkit/use_single_run';
import { AssetIcon } from '../../ui/icons/asset_icon';
import styles from './submit_button.module.css';

const wechatIcon = { asset: 'assets/wechat.svg', package: 'vog_invitation' };

interface SubmitButtonProps {
  label: string;
  isDisabled: boolean;
  /**
   * It may return a promise, which lets useSingleRun follow an asynchronous send to its end.
   */
  clickHandler: () => unknown;
}

/** Sends an invitation from a dialog. */
export function SubmitButton({ label, isDisabled, clickHandler }: SubmitButtonProps) {
  const [submit] = useSingleRun(clickHandler);
  return (
    <button
      type="button"
      className={styles.button}
      disabled={isDisabled}
      onClick={() => void submit()}
    >
      <AssetIcon item={wechatIcon} color={isDisabled ? 'var(--emphasis20)' : 'var(--emphasis80)'} />
      {label}
    </button>
  );
}
