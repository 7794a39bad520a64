import type { ReactNode, Ref } from 'react';
import { RouteAwareUserTrackWidget } from '../telemetry/page_track/route_aware_user_track_widget';
import { useRoute } from '../toolkit/navigator/use_route';
import { BackButton } from '../ui/widgets/back_button';
import { NavHeader } from '../ui/widgets/nav_header';
import styles from './sample_page.module.css';

interface SamplePageProps {
  title: string;
  /** Tells the page apart in what is tracked. */
  name: string;
  content?: Ref<HTMLElement>;
  children: ReactNode;
}

/** A page as the app has many: a head with the way back, and a content that scrolls. */
export function SamplePage({ title, name, content, children }: SamplePageProps) {
  const route = useRoute();
  return (
    <RouteAwareUserTrackWidget
      delegate={{ spmBPoint: name, pageName: `page_${name}`, params: { ev_ct: 'gallery' } }}
    >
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
    </RouteAwareUserTrackWidget>
  );
}
