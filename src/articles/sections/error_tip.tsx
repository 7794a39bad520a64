/*
 * Draws a fixed picture with two lines of text and takes no props, so whoever shows it decides
 * when an article counts as lost.
 */
import { AssetIcon } from '../../ui/icons/asset_icon';
import styles from './sections.module.css';

const icon = { asset: 'assets/images/page_error.png', package: 'detail_pages' };

/** Stands for an article that can't be loaded. */
export function ErrorTip() {
  return (
    <div className={styles.errorTip}>
      <AssetIcon item={icon} width={200} height={200} />
      <p className={styles.errorTitle}>文章找不到了</p>
      <p className={styles.errorHint}>看看别的文章吧</p>
    </div>
  );
}
