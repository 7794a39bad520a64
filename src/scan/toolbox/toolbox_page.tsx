/*
 * Lays out a toolbox page as a header above a main area, and its back button closes the route that
 * the page stands on.
 */
import type { ReactNode, Ref } from 'react';
import { useRoute } from '../../toolkit/navigator/use_route';
import { BackButton } from '../../ui/widgets/back_button';
import { NavHeader } from '../../ui/widgets/nav_header';
import styles from './toolbox_page.module.css';

interface ToolboxPageProps {
  title: string;
  /**
   * Receives the scrolling element itself, for callers that need to measure or scroll it.
   */
  content?: Ref<HTMLElement>;
  children: ReactNode;
}

/** A page of the toolbox: a head with the way back, and a content that scrolls. */
export function ToolboxPage({ title, content, children }: ToolboxPageProps) {
  // A hook, so the page has to be rendered within a route.
  const route = useRoute();
  return (
    <div className={styles.page}>
      <NavHeader
        height={56}
        title={title}
        left={<BackButton onTap={() => route.close()} />}
        right={<span className={styles.right} />}
      />
      <main ref={content} className={styles.content}>
        {children}
      </main>
    </div>
  );
}
