import { type ReactNode, useState } from 'react';
import { useChanges } from '../../toolkit/use_changes';
import { ErrorPage } from './error_page';
import { Loading } from './loading';
import styles from './loading_container.module.css';
import { LoadingController, type LoadingStatus } from './loading_controller';

interface LoadingContainerProps {
  /** The content. It is there from the start and keeps its state under whatever covers it. */
  children: ReactNode;
  /** Taken once: another one later changes nothing. */
  loadingController?: LoadingController;
  /** What the container's own error view does to try again. */
  retryTap?: () => void;
  loading?: ReactNode;
  error?: ReactNode;
  /** Without one the empty content itself is seen. */
  empty?: ReactNode;
}

/** Covers its content while that is being loaded, and when there is none. */
export function LoadingContainer({
  children,
  loadingController,
  retryTap,
  loading = <Loading />,
  error = <ErrorPage retryTap={retryTap} />,
  empty,
}: LoadingContainerProps) {
  const [controller] = useState(() => loadingController ?? new LoadingController());
  const status = useChanges(controller, () => controller.status);
  const covers: Partial<Record<LoadingStatus, ReactNode>> = {
    Loading: loading,
    Error: error,
    Empty: empty,
  };
  const cover = covers[status];

  return (
    <div className={styles.container}>
      <div className={styles.content} inert={Boolean(cover)}>
        {children}
      </div>
      {cover && <div className={styles.cover}>{cover}</div>}
    </div>
  );
}
