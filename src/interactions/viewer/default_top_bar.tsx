import type { ReactNode } from 'react';
import { AssetIcon } from '../../ui/icons/asset_icon';
import styles from './default_top_bar.module.css';
import type { GalleryController } from './gallery_controller';

interface ViewerBarProps {
  title: string;
  onClose: () => void;
  /** Stands at the right. */
  children: ReactNode;
}

/** The frame of the viewer's bars: the way back, and the title in the middle. */
export function ViewerBar({ title, onClose, children }: ViewerBarProps) {
  return (
    <div className={styles.bar}>
      <div className={styles.row}>
        <button type="button" className={styles.close} aria-label="关闭" onClick={onClose}>
          <AssetIcon item={closeIcon} color="white" />
        </button>
        <h1 className={styles.title} aria-live="polite">
          {title}
        </h1>
        {children}
      </div>
    </div>
  );
}

const closeIcon = { asset: 'assets/close.png', package: 'scan_detect' };

interface DefaultTopBarProps {
  gallery: GalleryController;
  title: string;
}

/** Tells the day of the photos, and which of them is in sight. */
export function DefaultTopBar({ gallery, title }: DefaultTopBarProps) {
  return (
    <ViewerBar title={title} onClose={() => gallery.close()}>
      <span className={styles.count} aria-live="polite">
        {`${gallery.currentIndex + 1} / ${gallery.total}`}
      </span>
    </ViewerBar>
  );
}
