import { ColorLoader } from './color_loader';
import styles from './page_loading_widget.module.css';

/** Fills a page while its content is being loaded. */
export function PageLoadingWidget() {
  return (
    <div className={styles.page}>
      <ColorLoader size={24} strokeWidth={4} colors={['var(--secondary)']} />
    </div>
  );
}
