import { useEffect, useMemo, useState } from 'react';
import { useChanges } from '../../toolkit/use_changes';
import type { PictureProvider } from '../../ui/images/picture_provider';
import { Spinner } from '../../ui/page_states/spinner';
import type { GalleryViewItem } from './gallery_config';
import type { GalleryController } from './gallery_controller';
import type { GalleryGestures } from './gallery_gestures';
import styles from './gallery_page.module.css';
import { findPicture } from './photo_provider';

interface GalleryPhotoProps {
  gallery: GalleryController;
  gestures: GalleryGestures;
  item: GalleryViewItem;
  isCurrent: boolean;
}

/** How long a picture may take, in milliseconds. What comes later still shows. */
const patience = 15_000;

/** A photo in the pixels of the screen, and once it is zoomed in its own. A tap closes the viewer. */
export function GalleryPhoto({ gallery, gestures, item, isCurrent }: GalleryPhotoProps) {
  const { tries } = gallery;
  const picture = usePicture(findPicture(item, getScreen()), tries);
  const isLate = useLateness(!picture.src, tries);
  const isResting = useChanges(gestures, () => isCurrent && gestures.isResting);
  const [isSharp, setSharp] = useState(false);
  if (isResting && !isSharp) setSharp(true);
  if (!isCurrent && isSharp) setSharp(false);

  if (!picture.src && (picture.hasFailed || isLate)) return gallery.config.errorChild?.(gallery);
  return (
    // biome-ignore lint/a11y: a way to leave for fingers only, beside the back key
    <div className={styles.tap} onClick={() => gallery.close()}>
      {picture.src ? (
        <img className={styles.photo} src={picture.src} alt="" decoding="sync" draggable={false} />
      ) : (
        (item.thumbnail ?? <Spinner size={20} strokeWidth={4} color="white" />)
      )}
      {isSharp && <SharpPhoto provider={findPicture(item)} isResting={isResting} />}
    </div>
  );
}

interface SharpPhotoProps {
  provider: PictureProvider;
  isResting: boolean;
}

/** The whole photo. It comes only while no finger moves it, which it would disturb. */
function SharpPhoto({ provider, isResting }: SharpPhotoProps) {
  const { src } = usePicture(provider);
  const [isShown, setShown] = useState(false);
  if (src && isResting && !isShown) setShown(true);
  return isShown && <img className={styles.photo} src={src} alt="" draggable={false} />;
}

/** Follows a picture. Pages make a new provider for each rendering, and each try takes a new one. */
function usePicture(provider: PictureProvider, tries = 0) {
  // biome-ignore lint/correctness/useExhaustiveDependencies: the key tells which picture it is
  const shown = useMemo(() => provider, [provider.key, tries]);
  const src = useChanges(shown, () => shown.src);
  const hasFailed = useChanges(shown, () => shown.hasFailed);
  return { src, hasFailed };
}

function useLateness(isWaiting: boolean, tries: number) {
  const [lateTry, setLateTry] = useState<number>();
  useEffect(() => {
    if (!isWaiting) return;
    const timer = setTimeout(() => setLateTry(tries), patience);
    return () => clearTimeout(timer);
  }, [isWaiting, tries]);
  return lateTry === tries;
}

function getScreen() {
  const width = Math.round(innerWidth * devicePixelRatio);
  return { width, height: Math.round(innerHeight * devicePixelRatio) };
}
