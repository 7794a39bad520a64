import { useCallback, useState } from 'react';
import { GalleryGrid } from '../../backup/media_loading/gallery_grid';
import { GalleryTile } from '../../backup/media_loading/gallery_tile';
import { MediaPickerFrame } from '../../backup/media_loading/media_picker_frame';
import { useGalleryMedias } from '../../backup/media_loading/use_gallery_medias';
import type { MediaItem } from '../../moments/media/media_item';
import { MediaType } from '../../platform/host_api/gallery_channel';
import { useRoute } from '../../toolkit/navigator/use_route';
import { AvatarCropWidget } from './avatar_crop_widget';
import styles from './avatar_picker_page.module.css';

export interface AvatarPickerPageProps {
  /** Gets the square as PNG, and the photo's place in the gallery. Gives whether the picker closes. */
  selectedCallback: (png: Uint8Array<ArrayBuffer>, index: number) => Promise<boolean>;
}

interface Choice {
  readonly media: MediaItem;
  readonly index: number;
}

const photosOnly = [MediaType.photo];

/** The phone's photos, one of which becomes somebody's picture. */
export function AvatarPickerPage({ selectedCallback }: AvatarPickerPageProps) {
  const route = useRoute();
  const gallery = useGalleryMedias(photosOnly);
  const [choice, setChoice] = useState<Choice>();

  const buildItem = useCallback(
    (media: MediaItem, index: number) => (
      <GalleryTile
        media={media}
        index={index}
        heroTag={`avatar_picker_${index}`}
        onTap={() => setChoice({ media, index })}
      />
    ),
    [],
  );

  return (
    <>
      <MediaPickerFrame
        title="所有文件"
        onCancel={() => route.close()}
        inert={choice !== undefined}
      >
        <main className={styles.medias}>
          <GalleryGrid gallery={gallery} itemBuilder={buildItem} />
        </main>
      </MediaPickerFrame>
      {choice && (
        <AvatarCropWidget
          media={choice.media}
          onCloseCropWidget={() => setChoice(undefined)}
          onConfirmCropWidget={(png) => selectedCallback(png, choice.index)}
        />
      )}
    </>
  );
}
