import { assetUrl } from '../../ui/asset_url';
import { AssetIcon } from '../../ui/icons/asset_icon';
import { useVogImage } from '../../ui/images/use_vog_image';
import styles from './user_icon.module.css';

/** What the storage is asked for, enough for the sharpest screens. */
const imageSize = 100;

interface UserIconProps {
  size: number;
  /** The address of a picture. Whoever has none has that of the assets. */
  url?: string;
  defaultAssetsAvatar?: string;
  defaultAssetsPackage?: string;
  isVip?: boolean;
}

/** The round picture of a user, on a disc that is there when the picture isn't. */
export function UserIcon({
  size,
  url,
  defaultAssetsAvatar,
  defaultAssetsPackage,
  isVip,
}: UserIconProps) {
  const isAddress = url?.startsWith('http');
  const loaded = useVogImage(isAddress ? url : undefined, imageSize);
  const asset = defaultAssetsAvatar && assetUrl(defaultAssetsAvatar, defaultAssetsPackage);
  const src = isAddress ? loaded : asset;
  return (
    <div className={styles.icon} style={{ width: size, height: size }}>
      {src && <img className={styles.image} src={src} alt="" decoding="sync" draggable={false} />}
      {isVip && (url || asset) && (
        <div className={styles.badge}>
          <AssetIcon
            item={{ asset: 'assets/vip.png', package: 'feed_cards' }}
            width={12}
            height={12}
          />
        </div>
      )}
    </div>
  );
}
