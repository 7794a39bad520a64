import type { ReactNode } from 'react';
import { assetUrl } from '../../ui/asset_url';
import { AssetIcon } from '../../ui/icons/asset_icon';
import styles from './empty_moment.module.css';

const picture = assetUrl('assets/empty_moment.png', 'scan_detect');
const uploadIcon = { asset: 'assets/uploadPicture.svg', package: 'scan_detect' };

interface EmptyMomentProps {
  buttonText?: string;
  buttonIcon?: ReactNode;
  /** Without it there is no button. */
  onTap?: () => void;
}

/** Stands where there are no moments yet. */
export function EmptyMoment({
  buttonText,
  buttonIcon = <AssetIcon item={uploadIcon} />,
  onTap,
}: EmptyMomentProps) {
  return (
    <div className={styles.page}>
      <img src={picture} width={212} height={269} alt="" />
      {onTap && (
        <button type="button" className={styles.button} onClick={onTap}>
          {buttonIcon}
          {buttonText}
        </button>
      )}
    </div>
  );
}
