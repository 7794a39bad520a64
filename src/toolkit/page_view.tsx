import { type ReactNode, useState } from 'react';
import { ErrorBoundary } from './navigator/error_boundary';
import type { PageController } from './page_controller';
import styles from './page_view.module.css';
import { useChanges } from './use_changes';

interface PageViewProps {
  controller: PageController;
  pages: readonly ReactNode[];
}

/** Shows one page at a time. It is built when it is first shown, and stays. */
export function PageView({ controller, pages }: PageViewProps) {
  return pages.map((page, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: a page is known by its place
    <Page key={index} controller={controller} index={index}>
      {page}
    </Page>
  ));
}

interface PageProps {
  controller: PageController;
  index: number;
  children: ReactNode;
}

function Page({ controller, index, children }: PageProps) {
  const isShown = useChanges(controller, () => controller.page === index);
  const [isBuilt, setBuilt] = useState(isShown);
  if (isShown && !isBuilt) setBuilt(true);
  if (!isBuilt) return null;
  return (
    <div className={styles.page} inert={!isShown} data-offstage={!isShown || undefined}>
      <ErrorBoundary>{children}</ErrorBoundary>
    </div>
  );
}
