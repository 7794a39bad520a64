import { useMemo } from 'react';
import { useChanges } from '../../toolkit/use_changes';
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
  const { type, uri, headers, color, colorBlendMode } = provider;
  // biome-ignore lint/correctness/useExhaustiveDependencies: pages make a new provider for each rendering
  const shown = useMemo(() => provider, [type, uri, headers, color, colorBlendMode]);
  const src = useChanges(shown, () => shown.src);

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
