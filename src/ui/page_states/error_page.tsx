/*
 * Shows a network error with a button to try again. `retryTap` runs on a tap and also by itself
 * when the network reports a state other than 'none'.
 */
import styles from './error_page.module.css';
import { useNetworkReturn } from './use_network_return';

interface ErrorPageProps {
  backgroundColor?: string;
  /**
   * Without it the button stays visible but does nothing.
   */
  retryTap?: () => void;
}

/** Covers a place whose content the network has kept back. */
export function ErrorPage({ backgroundColor = 'white', retryTap }: ErrorPageProps) {
  useNetworkReturn(retryTap);
  return (
    <div className={styles.place} style={{ background: backgroundColor }}>
      <p className={styles.title}>网络不可用</p>
      <button type="button" className={styles.retry} onClick={retryTap}>
        点击重试
      </button>
    </div>
  );
}
