import { type CSSProperties, useMemo } from 'react';
import { useChanges } from '../../toolkit/use_changes';
import { ForeignImageProvider, isWebAddress } from './foreign_image_provider';

const noImage = { subscribe: () => () => {}, src: undefined };

/** What an `img` shows the picture from. There is nothing until it is loaded. */
export function useForeignImage(url: string | null | undefined) {
  const image = useMemo(() => (isWebAddress(url) ? new ForeignImageProvider(url) : noImage), [url]);
  return useChanges(image, () => image.src);
}

interface ForeignImageProps {
  url: string | null | undefined;
  className?: string;
  style?: CSSProperties;
}

/** A picture whose address anybody may have written. It takes no place until it is loaded. */
export function ForeignImage({ url, ...look }: ForeignImageProps) {
  const src = useForeignImage(url);
  return src && <img {...look} src={src} alt="" decoding="sync" draggable={false} />;
}
