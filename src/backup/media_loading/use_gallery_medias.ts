import { useEffect, useState } from 'react';
import type { MediaType } from '../../platform/host_api/gallery_channel';
import { textureImageCache } from '../../ui/texture_image/texture_image_cache';
import { GalleryMedias } from './gallery_medias';

/** The phone's photos and videos, or those of some kinds, as long as a page shows them. */
export function useGalleryMedias(mediaTypes?: MediaType[]) {
  const [gallery] = useState(() => new GalleryMedias(mediaTypes));
  useEffect(() => {
    void gallery.load();
    return () => textureImageCache.clear();
  }, [gallery]);
  return gallery;
}
