import { useLayoutEffect, useState } from 'react';
import styles from './texture_image.module.css';
import type { TextureImageProvider } from './texture_image_provider';

interface TextureImageProps {
  provider: TextureImageProvider;
  /** Without a size it fills the place that it is given. */
  width?: number;
  height?: number;
  /** Whether the picture fills the box or lies in it as a whole. */
  fit: 'cover' | 'contain';
}

/** A picture of the gallery or the album, in a box that is empty until it is loaded. */
export function TextureImage({ provider, width, height, fit }: TextureImageProps) {
  const [src, setSrc] = useState<string>();
  const { type, uri, headers, color, colorBlendMode } = provider;
  // Before the screen is drawn, so that a picture of the cache shows at once.
  // biome-ignore lint/correctness/useExhaustiveDependencies: pages make a new provider for each rendering
  useLayoutEffect(() => {
    const controller = provider.resolveImage();
    const update = () => setSrc(controller.address);
    const unsubscribe = controller.subscribe(update);
    update();
    return () => {
      unsubscribe();
      void controller.dispose();
    };
  }, [type, uri, headers, color, colorBlendMode]);

  return (
    <div className={styles.box} style={{ width, height, flex: width && 'none' }}>
      {src && (
        <img
          className={styles.image}
          style={{ objectFit: fit }}
          src={src}
          alt=""
          decoding="sync"
          draggable={false}
        />
      )}
    </div>
  );
}
