/*
 * Draws one media of the edit grid: its cover, or a placeholder when there is nothing to show, and
 * over it the duration of a video, the number of hidden medias and a delete button where they
 * apply. It keeps no state and leaves the moment as it is. Taps go to the owner's callbacks, and
 * the owner has to render again after a change.
 */
import { MediaRemainCount } from '../../interactions/media_grid/media_remain_count';
import { NoContentMediaWidget } from '../../interactions/media_grid/no_content_media_widget';
import { VideoBottomDuration } from '../../interactions/media_grid/video_bottom_duration';
import { GalleryThumbnailWidget } from '../../interactions/viewer/gallery_thumbnail_widget';
import { getMediaLabel } from '../../interactions/viewer/get_media_label';
import { MediaType } from '../../platform/host_api/gallery_channel';
import { AssetIcon } from '../../ui/icons/asset_icon';
import { JUXIcons } from '../../ui/icons/jux_icon';
import { TextureImage } from '../../ui/texture_image/texture_image';
import { type EditedMoment, findShownMedia, getMedias } from '../edited_moment';
import styles from './edit_media_tile.module.css';

interface EditMediaTileProps {
  moment: EditedMoment;
  index: number;
  /** So many medias come after this one, and don't show. */
  remainCount?: number;
  onTap: () => void;
  /**
   * Without it there is no delete button, as on the tile that stands for the hidden medias.
   */
  onDelete?: () => void;
}

/** One photo or video of a moment under edit. */
export function EditMediaTile({
  moment,
  index,
  remainCount = 0,
  onTap,
  onDelete,
}: EditMediaTileProps) {
  // An index past the end falls back to an empty object, so the tile counts as a photo with
  // duration 0.
  const { mediaType, duration = 0 } = getMedias(moment)[index] ?? {};
  const isVideo = mediaType === MediaType.video;
  const label = getMediaLabel(index, isVideo);
  // May give nothing although the list has a media at this index. A video then still gets its
  // duration over the placeholder.
  const media = findShownMedia(moment, index);

  return (
    <div className={styles.tile}>
      {media ? (
        <GalleryThumbnailWidget heroTag={media.heroTag} label={label} onTap={onTap}>
          <TextureImage provider={media.cover} fit="cover" />
        </GalleryThumbnailWidget>
      ) : (
        <NoContentMediaWidget />
      )}
      {isVideo && <VideoBottomDuration duration={duration} />}
      {remainCount > 0 && <MediaRemainCount count={remainCount} />}
      {onDelete && (
        <button
          type="button"
          className={styles.delete}
          aria-label={`删除${label}`}
          onClick={onDelete}
        >
          <span className={styles.cross}>
            <AssetIcon item={JUXIcons.close} width={16} height={16} color="var(--white)" />
          </span>
        </button>
      )}
    </div>
  );
}
