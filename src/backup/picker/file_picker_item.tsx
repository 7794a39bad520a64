/*
 * Draws one cell of the picker's grid: the picture, a button that selects it, and a mark for its
 * backup. Selection and upload state are both read from the picker, which notifies of changes to
 * either, so the cell keeps no state of its own. The button calls the picker, and the picker's
 * notification redraws the cell.
 */
import { UploadStateIcon } from '../../interactions/media_grid/upload_state_icon';
import { VideoBottomDuration } from '../../interactions/media_grid/video_bottom_duration';
import { getMediaLabel } from '../../interactions/viewer/get_media_label';
import type { MediaItem } from '../../moments/media/media_item';
import { MomentUploadState } from '../../moments/queue/queue_state';
import { UploadState } from '../../platform/host_api/upload_channel';
import { useChanges } from '../../toolkit/use_changes';
import { AssetIcon } from '../../ui/icons/asset_icon';
import { GalleryTile } from '../media_loading/gallery_tile';
import type { FilePicker } from './file_picker';
import styles from './file_picker_item.module.css';

interface FilePickerItemProps {
  picker: FilePicker;
  media: MediaItem;
  index: number;
  onTap: (index: number) => void;
  /** Tells the user something about the media. */
  say: (message: string) => void;
}

/** In milliseconds. */
const longestVideo = 300_000;

/** A photo or video that can be selected, and how far its backup is. */
export function FilePickerItem({ picker, media, index, onTap, say }: FilePickerItemProps) {
  const isSelected = useChanges(picker, () => picker.isSelected(media));
  const duration = media.duration ?? 0;
  const uploadState = useChanges(picker, () => picker.getUploadState(media));
  // Any state but notQueued gets a mark, a failed upload included.
  const hasMark = uploadState !== MomentUploadState.notQueued;

  const toggle = () => {
    // Exactly 300,000 ms still passes, and a video without a duration counts as 0. The check comes
    // before the selection, so a longer video leaves the picker unchanged.
    if (media.isVideo && duration > longestVideo) {
      say('视频超过5分钟，暂不支持备份');
      return;
    }
    picker.select(media, !isSelected);
    // Here isSelected is still the value from before the tap, so the note comes when a media is
    // selected and not when it is dropped. It only informs: the media stays selected.
    const note = isSelected ? undefined : picker.getBackupNote(media);
    if (note) say(note);
  };

  // The check button stands beside the tile, not inside it, so selecting does not also call onTap.
  return (
    <div className={styles.cell}>
      <GalleryTile
        media={media}
        index={index}
        heroTag={getHeroTag(index)}
        onTap={() => onTap(index)}
      />
      {media.isVideo && <VideoBottomDuration duration={duration} />}
      {isSelected && <span className={styles.cover} />}
      {hasMark && !isSelected && !media.isVideo && <span className={styles.shade} />}
      {hasMark && <UploadMark state={uploadState} />}
      <button
        type="button"
        className={styles.check}
        aria-label={`选择${getMediaLabel(index, media.isVideo)}`}
        aria-pressed={isSelected}
        onClick={toggle}
      >
        <AssetIcon item={isSelected ? selected : unselected} />
      </button>
    </div>
  );
}

/** The id of the viewer's page that comes from the cell. */
export const getHeroTag = (index: number) => `file_picker_${index}`;

const selected = { asset: 'assets/select_confirm.svg', package: 'scan_detect' };
const unselected = { asset: 'assets/select.png', package: 'scan_detect' };
const ground = { asset: 'assets/status_icon_bg.png', package: 'scan_detect' };

/** The cloud says that the family has the media, and that the phone could do without it. */
function UploadMark({ state }: { state: number }) {
  const icon = (
    <UploadStateIcon state={state} progress={0} showCloudIcon={state === UploadState.Uploaded} />
  );
  // A failure is drawn without the round ground and under a class of its own.
  if (state === UploadState.Failed) return <span className={styles.failure}>{icon}</span>;
  return (
    <span className={styles.mark}>
      <AssetIcon item={ground} width={30} height={30} />
      <span className={styles.icon}>{icon}</span>
    </span>
  );
}
