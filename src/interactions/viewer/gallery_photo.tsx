import { useEffect, useMemo, useRef, useState } from 'react';
import { useChanges } from '../../toolkit/use_changes';
import { useLongPress } from '../../toolkit/use_long_press';
import { Spinner } from '../../ui/page_states/spinner';
import { DrawnPhoto } from './drawn_photo';
import type { GalleryViewItem } from './gallery_config';
import type { GalleryController } from './gallery_controller';
import type { GalleryGestures } from './gallery_gestures';
import { getMediaLabel } from './get_media_label';
import { findPhoto } from './photo_provider';
import styles from './viewer_page.module.css';

interface GalleryPhotoProps {
  gallery: GalleryController;
  gestures: GalleryGestures;
  item: GalleryViewItem;
  index: number;
  isCurrent: boolean;
}

/**
 * A photo in the pixels of the screen, with the whole photo above it once it has been zoomed. A tap
 * closes the viewer.
 */
export function GalleryPhoto({ gallery, gestures, item, index, isCurrent }: GalleryPhotoProps) {
  /** False for what can't be drawn in the pixels of the screen, such as an asset or a GIF. */
  const [isDrawn, setDrawn] = useState<boolean>();
  const isResting = useChanges(gestures, () => isCurrent && gestures.isResting);
  const [isZoomed, setZoomed] = useState(false);
  if (isResting && !isZoomed) setZoomed(true);
  if (!isCurrent && isZoomed) setZoomed(false);
  const whole = useWholePhoto(item, isZoomed || isDrawn === false, isResting || !isDrawn);
  const { isLate, wait } = usePatience();
  const longPress = useLongPress();
  const isThere = isDrawn || whole.src;
  const isMissing = !isThere && (whole.hasFailed || isLate);

  return (
    <>
      {/* biome-ignore lint/a11y: a way to leave for fingers only, beside the back key */}
      <div
        className={styles.tap}
        {...longPress}
        onClick={() => gestures.hasStopped || gallery.close()}
      >
        {!isThere &&
          !isMissing &&
          (item.thumbnail || <Spinner size={20} strokeWidth={4} color="white" />)}
        <DrawnPhoto
          label={getMediaLabel(index)}
          provider={findPhoto(item)}
          onPiece={wait}
          onEnd={setDrawn}
        />
        {whole.src && <img className={styles.photo} src={whole.src} alt="" draggable={false} />}
      </div>
      {isMissing && gallery.config.errorChild?.(gallery, item)}
    </>
  );
}

const noPhoto = { subscribe: () => () => {}, src: undefined, hasFailed: false };

/** Loads the whole photo if it is needed. It comes only when it may: a finger would feel it. */
function useWholePhoto(item: GalleryViewItem, isNeeded: boolean, mayCome: boolean) {
  const provider = findPhoto(item);
  // biome-ignore lint/correctness/useExhaustiveDependencies: pages make a new one for each rendering
  const photo = useMemo(() => (isNeeded ? provider : noPhoto), [isNeeded, provider.key]);
  const src = useChanges(photo, () => photo.src);
  const hasFailed = useChanges(photo, () => photo.hasFailed);
  const [shown, setShown] = useState<string>();
  if (shown !== src && (mayCome || !src)) setShown(src);
  return { src: shown, hasFailed };
}

/**
 * After so long without a piece of it, in milliseconds, a photo counts as lost. What comes later still
 * shows.
 */
const patience = 15_000;

/** Tells whether nothing has come for too long since the last call of `wait`. */
function usePatience() {
  const [isLate, setLate] = useState(false);
  const timer = useRef<number>(undefined);
  const wait = () => {
    clearTimeout(timer.current);
    timer.current = window.setTimeout(() => setLate(true), patience);
    setLate(false);
  };
  useEffect(() => () => clearTimeout(timer.current), []);
  return { isLate, wait };
}
