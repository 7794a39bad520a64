import { useRef } from 'react';
import { useBackGuard } from '../../toolkit/navigator/use_back_guard';
import { ErrorTipWidget } from './error_tip_widget';
import styles from './network_error_page.module.css';

/** A page that couldn't be loaded. Only its button leads on: the back key is refused. */
export function NetworkErrorPage({ onTap }: { onTap: () => void }) {
  const page = useRef<HTMLDivElement>(null);
  // In a tab that isn't the selected one it holds nobody.
  useBackGuard(() => Boolean(page.current?.closest('[data-offstage]')));

  return (
    <div ref={page} className={styles.page}>
      <ErrorTipWidget showBtn onTap={onTap} />
    </div>
  );
}
