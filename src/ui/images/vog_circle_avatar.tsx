import { assetUrl } from '../asset_url';
import { useVogImage } from './use_vog_image';
import styles from './vog_circle_avatar.module.css';

interface VogCircleAvatarProps {
  /** The diameter. */
  size: number;
  url?: string;
  /** The pixels that the storage is asked for, in width and height. */
  imageSize: number;
  /** The picture that stands in until the avatar is loaded, and when there is none. */
  placeholder?: string;
}

/** The round picture of a person. */
export function VogCircleAvatar({
  size,
  url,
  imageSize,
  placeholder = assetUrl('assets/images/moment_list/default_avatar.png'),
}: VogCircleAvatarProps) {
  const src = useVogImage(url, imageSize) ?? placeholder;
  return (
    <img
      className={styles.avatar}
      style={{ width: size, height: size }}
      src={src}
      alt=""
      decoding="sync"
      draggable={false}
    />
  );
}
