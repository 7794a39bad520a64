import { useMemo } from 'react';
import { useChanges } from '../../toolkit/use_changes';
import { VogImageProvider } from './vog_image_provider';

const noImage = { subscribe: () => () => {}, src: undefined };

/** What an `img` shows the picture at that address from. There is nothing until it is loaded. */
export function useVogImage(url: string | undefined, avatarSize?: number) {
  const image = useMemo(
    () => (url ? new VogImageProvider(url, avatarSize) : noImage),
    [url, avatarSize],
  );
  return useChanges(image, () => image.src);
}
