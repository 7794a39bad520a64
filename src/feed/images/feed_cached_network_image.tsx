import { type ReactNode, useState } from 'react';
import { useVogImage } from '../../ui/images/use_vog_image';
import styles from './feed_cached_network_image.module.css';
import { FeedImageProcessor } from './feed_image_processor';

interface FeedCachedNetworkImageProps {
  url?: string;
  width?: number;
  /** Without it the box is as high as the picture. */
  height?: number;
  /** Fills the box until the picture is loaded, and where there is none. */
  placeholder?: ReactNode;
}

/** A picture that fades in over its placeholder, unless it was there before. */
export function FeedCachedNetworkImage({ url = '', ...props }: FeedCachedNetworkImageProps) {
  const { width = 0, height = 0 } = props;
  const address = FeedImageProcessor.process(url, {
    width: Math.floor(width),
    height: Math.floor(height),
  });
  return <FadingImage key={address} address={address} {...props} />;
}

interface FadingImageProps extends Omit<FeedCachedNetworkImageProps, 'url'> {
  address: string;
}

function FadingImage({
  address,
  width,
  height,
  placeholder = <div className={styles.grey} />,
}: FadingImageProps) {
  const src = useVogImage(address);
  const [wasThere] = useState(src !== undefined);
  return (
    <div className={styles.box} style={{ width, height }}>
      {!wasThere && (
        <div className={`${styles.placeholder} ${src ? styles.leaving : ''}`}>{placeholder}</div>
      )}
      {src && (
        <img
          className={`${styles.image} ${wasThere ? '' : styles.coming}`}
          src={src}
          alt=""
          decoding="sync"
          draggable={false}
        />
      )}
    </div>
  );
}
