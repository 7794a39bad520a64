import styles from './page_error.module.css';
import type { PageErrorProps } from './shell/router/late_page';
import { useRoute } from './toolkit/navigator/use_route';
import { ErrorPage } from './ui/page_states/error_page';
import { Loading } from './ui/page_states/loading';
import { NavHeader } from './ui/widgets/nav_header';

/**
 * Stands for a page that the network has kept back. It has come with the app, and its way back is a
 * word because an icon would have to be loaded.
 */
export function PageError({ retry, isRetrying }: PageErrorProps) {
  const route = useRoute();
  const back = (
    <button type="button" className={styles.back} onClick={() => route.close()}>
      返回
    </button>
  );
  return (
    <div className={styles.page}>
      <NavHeader height={56} left={back} />
      {isRetrying ? <Loading /> : <ErrorPage retryTap={retry} />}
    </div>
  );
}
