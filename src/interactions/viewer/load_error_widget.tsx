import { AssetIcon } from '../../ui/icons/asset_icon';
import type { GalleryController } from './gallery_controller';
import styles from './load_error_widget.module.css';

/** Stands for a photo that can't be loaded. */
export function LoadErrorWidget({ gallery }: { gallery: GalleryController }) {
  return (
    <div className={styles.place}>
      <AssetIcon item={failureIcon} width={64} height={64} />
      <p className={styles.text}>网络不给力，稍后试试吧</p>
      <button
        type="button"
        className={styles.button}
        onClick={() => gallery.retryLoadCurrentImage()}
      >
        重新加载
      </button>
    </div>
  );
}

const failureIcon = { asset: 'assets/networkFailure.png', package: 'scan_detect' };
