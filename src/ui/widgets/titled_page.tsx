import type { ReactNode, Ref } from 'react';
import { useRoute } from '../../toolkit/navigator/use_route';
import { BackButton } from './back_button';
import { NavHeader } from './nav_header';
import styles from './titled_page.module.css';

interface TitledPageProps {
  title: string;
  /** The element that scrolls. */
  content?: Ref<HTMLElement>;
  /** What stands at the right of the title. */
  right?: ReactNode;
  children: ReactNode;
}

/** A page as the app has many: a head with the way back, and a content that scrolls. */
export function TitledPage({ title, content, right, children }: TitledPageProps) {
  const route = useRoute();
  return (
    <div className={styles.page}>
      <NavHeader
        height={56}
        title={title}
        left={<BackButton onTap={() => route.close()} />}
        right={right}
      />
      <main ref={content} className={styles.content}>
        {children}
      </main>
    </div>
  );
}
