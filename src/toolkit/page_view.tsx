import { type ReactNode, useContext, useState } from 'react';
import { ErrorBoundary } from './navigator/error_boundary';
import { OffstageContext } from './offstage_context';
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
  return <KeptPage place={isShown ? 0 : undefined}>{children}</KeptPage>;
}

interface KeptPageProps {
  /** How many screens to the right it lies; none while it is out of sight. */
  place: number | undefined;
  children: ReactNode;
}

/** One of several pages in the same room. It is built when it first comes into sight, and stays. */
export function KeptPage({ place, children }: KeptPageProps) {
  const isShown = place !== undefined;
  const isCovered = useContext(OffstageContext);
  const [isBuilt, setBuilt] = useState(isShown);
  if (isShown && !isBuilt) setBuilt(true);
  if (!isBuilt) return null;
  return (
    <div
      className={styles.page}
      style={{ translate: place ? `${place * 100}%` : undefined }}
      inert={!isShown}
      data-offstage={!isShown || undefined}
    >
      <OffstageContext value={isCovered || !isShown}>
        <ErrorBoundary>{children}</ErrorBoundary>
      </OffstageContext>
    </div>
  );
}
