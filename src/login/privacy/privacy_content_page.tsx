import { RouteAwareUserTrackWidget } from '../../telemetry/page_track/route_aware_user_track_widget';
import { useRoute } from '../../toolkit/navigator/use_route';
import { TeskIcon, TeskIcons } from '../../ui/icons/tesk_icon';
import { NavHeader } from '../../ui/widgets/nav_header';
import styles from './privacy_content_page.module.css';

export interface PolicySection {
  readonly title?: string;
  readonly paragraphs: readonly string[];
}

interface PrivacyContentPageProps {
  title: string;
  body: readonly PolicySection[];
}

const delegate = { spmBPoint: 'authdetail', pageName: 'page_authdetail' };

/** One of the app's policies, to be read. */
export function PrivacyContentPage({ title, body }: PrivacyContentPageProps) {
  const route = useRoute();
  return (
    <RouteAwareUserTrackWidget delegate={delegate}>
      <div className={styles.page}>
        <NavHeader
          height={48}
          left={<span className={styles.side} />}
          title={<span className={styles.title}>{title}</span>}
          right={
            <button
              type="button"
              className={styles.side}
              aria-label="关闭"
              onClick={() => route.close()}
            >
              <TeskIcon item={TeskIcons.close} color="var(--black)" />
            </button>
          }
        />
        <main className={styles.body}>
          {body.map((section) => (
            <section key={section.paragraphs[0]}>
              {section.title && <h2 className={styles.heading}>{section.title}</h2>}
              {section.paragraphs.map((paragraph) => (
                <p key={paragraph} className={styles.paragraph}>
                  {paragraph}
                </p>
              ))}
            </section>
          ))}
        </main>
      </div>
    </RouteAwareUserTrackWidget>
  );
}
