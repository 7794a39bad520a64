import type { ReactNode } from 'react';
import styles from './gallery_thumbnail_widget.module.css';

interface GalleryThumbnailWidgetProps {
  /** The id of the viewer's page that comes from this tile. */
  heroTag: string;
  label: string;
  onTap: () => void;
  children: ReactNode;
}

/** A picture that flies into the viewer when it is tapped, and back when the viewer closes. */
export function GalleryThumbnailWidget({
  heroTag,
  label,
  onTap,
  children,
}: GalleryThumbnailWidgetProps) {
  return (
    <button
      type="button"
      className={styles.tile}
      data-hero={heroTag}
      aria-label={label}
      onClick={onTap}
    >
      {children}
    </button>
  );
}
