/*
 * Draws the bar from the controller's state, with the way back, the count and one last button.
 * Where the config allows deletion, that button has the controller delete the photo in sight;
 * otherwise it pushes a menu as a route of its own above the viewer, from which savePhoto gets the
 * item.
 */
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { fade } from '../../toolkit/navigator/transitions';
import { JUXIcon, JUXIcons } from '../../ui/icons/jux_icon';
import type { GalleryController } from './gallery_controller';
import { savePhoto } from './save_photo';
import styles from './top_bar.module.css';

/** The bar of a viewer whose caller has none: which photo it is, and a menu that saves it. */
export function TopBar({ gallery }: { gallery: GalleryController }) {
  // The index counts from zero, so index 0 of 5 reads "1 / 5".
  const { currentIndex, total, config } = gallery;
  return (
    <div className={styles.bar}>
      <button type="button" aria-label="返回" onClick={() => gallery.close()}>
        <JUXIcon item={JUXIcons.arrowback} width={28} height={28} color="white" />
      </button>
      <span className={styles.count} aria-live="polite">
        {`${currentIndex + 1} / ${total}`}
      </span>
      {config.canDelete ? (
        <button type="button" aria-label="删除" onClick={() => gallery.deleteCurrentImage()}>
          <JUXIcon item={deleteIcon} color="white" />
        </button>
      ) : (
        <button type="button" aria-label="更多" onClick={() => showMenu(gallery)}>
          <JUXIcon item={JUXIcons.more} width={28} height={28} color="white" />
        </button>
      )}
    </div>
  );
}

const deleteIcon = { asset: 'assets/images/delete.png', package: 'jux_gallery' };

function showMenu(gallery: GalleryController) {
  // Taken once as the menu opens, so the download concerns the photo that was in sight then.
  const item = gallery.getItem(gallery.currentIndex);
  const route = appNavigator.push({
    view: () => (
      <div role="menu" className={styles.menu}>
        <button
          type="button"
          role="menuitem"
          onClick={() => {
            // The route is known by now, as a click can come only after push has returned. The
            // menu goes at once and doesn't wait for the saving.
            route.close();
            void savePhoto(item);
          }}
        >
          <JUXIcon item={JUXIcons.download} width={20} height={20} />
          下载
        </button>
      </div>
    ),
    isOpaque: false,
    barrier: { color: 'transparent', isDismissible: true },
    transition: fade,
  });
}
