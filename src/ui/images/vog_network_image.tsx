import { useVogImage } from './use_vog_image';
import styles from './vog_network_image.module.css';

interface VogNetworkImageProps {
  url?: string;
  /** The pixels that the storage is asked for, in width and height. Without them it gives all. */
  imageSize?: number;
  width: number;
  height: number;
  /** The radius of the corners. */
  radius: number;
}

/** A stored picture that fills a box. Only the grey box is there until it is loaded. */
export function VogNetworkImage({ url, imageSize, width, height, radius }: VogNetworkImageProps) {
  const src = useVogImage(url, imageSize);
  return (
    <div className={styles.box} style={{ width, height, borderRadius: radius }}>
      {src && <img className={styles.image} src={src} alt="" decoding="sync" draggable={false} />}
    </div>
  );
}
