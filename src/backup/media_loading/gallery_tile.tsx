import { GalleryThumbnailWidget } from '../../interactions/viewer/gallery_thumbnail_widget';
import { getMediaLabel } from '../../interactions/viewer/get_media_label';
import type { MediaItem } from '../../moments/media/media_item';
import { TextureMediaProvider } from '../../moments/media/texture_media_provider';
import { TextureImage } from '../../ui/texture_image/texture_image';

interface GalleryTileProps {
  media: MediaItem;
  index: number;
  /** Tells the tile from those of other pages. */
  heroTag: string;
  onTap: () => void;
}

/** A small picture of the phone's gallery. */
export function GalleryTile({ media, index, heroTag, onTap }: GalleryTileProps) {
  return (
    <GalleryThumbnailWidget
      heroTag={heroTag}
      label={getMediaLabel(index, media.isVideo)}
      onTap={onTap}
    >
      <TextureImage provider={findTilePicture(media)} fit="cover" />
    </GalleryThumbnailWidget>
  );
}

/** In the pixels of a tile. */
export const findTilePicture = (media: MediaItem) =>
  new TextureMediaProvider(media, undefined, { useThumb: true, localSize: 400 });
