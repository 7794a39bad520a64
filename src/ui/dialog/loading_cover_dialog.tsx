import { useBackGuard } from '../../toolkit/navigator/use_back_guard';
import { Spinner } from '../page_states/spinner';
import styles from './loading_cover_dialog.module.css';

/** Holds all taps back while something is being deleted. Only who has opened it closes it. */
export function LoadingCoverDialog() {
  useBackGuard(() => false);
  return (
    <div role="dialog" aria-modal="true" aria-label="删除中" className={styles.cover}>
      <Spinner size={26} strokeWidth={5} color="var(--white)" />
      删除中
    </div>
  );
}
