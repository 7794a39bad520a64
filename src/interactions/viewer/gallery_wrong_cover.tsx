import { AssetIcon } from '../../ui/icons/asset_icon';
import styles from './gallery_wrong_cover.module.css';

interface GalleryWrongCoverProps {
  /** A drawing of the package "scan_detect". */
  imagePath: string;
  tipText: string;
}

/** Lies on a page of the viewer whose media can't be shown, and says why. */
export function GalleryWrongCover({ imagePath, tipText }: GalleryWrongCoverProps) {
  return (
    <div className={styles.cover}>
      <AssetIcon item={{ asset: imagePath, package: 'scan_detect' }} width={64} height={64} />
      {tipText}
    </div>
  );
}
