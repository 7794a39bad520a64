import { AssetIcon } from '../../ui/icons/asset_icon';
import styles from './no_content_media_widget.module.css';

/** Fills the place of a media that is nowhere to be found. */
export function NoContentMediaWidget() {
  return (
    <span className={styles.box}>
      <AssetIcon
        item={{ asset: 'assets/images/moment_list/media_wrong.svg', package: '' }}
        width={32}
        height={32}
      />
    </span>
  );
}
