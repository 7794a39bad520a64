/*
 * Places one page in the viewer's strip and gives it a zoom of its own, which it registers with
 * the shared gestures under its index. Only the current page can be used; the others are inert,
 * and their zoom is reset once they are out of sight.
 */
import { useEffect, useLayoutEffect, useState } from 'react';
import { contain, PanZoom } from '../../toolkit/pan_zoom/pan_zoom';
import { measurePicture } from './flight';
import type { GalleryViewItem } from './gallery_config';
import type { GalleryController } from './gallery_controller';
import type { GalleryGestures } from './gallery_gestures';
import { GalleryPhoto } from './gallery_photo';
import { findPhoto } from './photo_provider';
import { turnTime } from './turn_time';
import styles from './viewer_page.module.css';

interface ViewerPageProps {
  gallery: GalleryController;
  gestures: GalleryGestures;
  item: GalleryViewItem;
  index: number;
}

/** A picture that can be zoomed, or whatever else the caller shows on that page. */
export function ViewerPage({ gallery, gestures, item, index }: ViewerPageProps) {
  const { strip, photos } = gestures;
  const isCurrent = index === gallery.currentIndex;
  const { child, childSize } = item;
  // Made once and kept through later renders, so it goes on measuring with the childSize of the
  // first one.
  const [photo] = useState(() => new PanZoom((sheet) => measure(sheet, childSize)));

  useLayoutEffect(() => {
    photos.set(index, photo);
    return () => {
      // Another page may have registered under this index meanwhile, and its entry must stay.
      if (photos.get(index) === photo) photos.delete(index);
    };
  }, [photos, index, photo]);

  useEffect(() => {
    if (isCurrent) return;
    // Resetting at once would show the picture jump while it slides away. A page that comes back
    // within the time keeps its zoom, as the timer is cleared.
    const timer = setTimeout(() => photo.reset(), turnTime);
    return () => clearTimeout(timer);
  }, [isCurrent, photo]);

  return (
    <div
      className={styles.page}
      style={{ left: `${(index - strip.first) * 100}%` }}
      inert={!isCurrent}
      aria-current={isCurrent || undefined}
    >
      <div ref={photo.attach} className={styles.sheet}>
        {child ?? (
          <GalleryPhoto
            key={`${gallery.tries} ${findPhoto(item).key}`}
            {...{ gallery, gestures, item, index, isCurrent }}
          />
        )}
      </div>
    </div>
  );
}

/** From half as large as it fits to a little more than the whole screen. */
function measure(sheet: HTMLElement, childSize?: GalleryViewItem['childSize']) {
  const frame = { width: innerWidth, height: innerHeight };
  const content = childSize ? contain(childSize, frame) : measurePicture(sheet);
  // The scale at which the content covers both sides. With a frame of 400 × 800 and content of 400
  // × 300 it is max(1, 2.67) = 2.67, so maxScale is about 2.93.
  const covered = Math.max(frame.width / content.width, frame.height / content.height);
  return { frame, content, minScale: 0.5, maxScale: 1.1 * covered };
}
