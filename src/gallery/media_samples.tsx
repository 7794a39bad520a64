/*
 * Loads the latest photo and the latest video once access has been granted, and shows both through
 * two kinds of providers. Each media is drawn three times per kind: at a reduced size, in full,
 * and from a copy with an altered path that has a url to fall back on. Nothing is read until the
 * button is tapped, and on iOS the files are written before the medias reach the state.
 */
import { useState } from 'react';
import { MediaItem } from '../moments/media/media_item';
import { MediaProvider } from '../moments/media/media_provider';
import { TextureMediaProvider } from '../moments/media/texture_media_provider';
import { device } from '../platform/device';
import { MediaType } from '../platform/host_api/gallery_channel';
import { JuxMediaPlugin } from '../shell/plugins/jux_media_plugin';
import { useChanges } from '../toolkit/use_changes';
import { assetUrl } from '../ui/asset_url';
import { PermissionHelper } from '../ui/permission_helper/permission_helper';
import { TextureImage } from '../ui/texture_image/texture_image';
import { Actions, Sample } from './sample';
import styles from './state_samples.module.css';

/** Stands for the server's copy. */
const url = assetUrl('assets/welcome.png', 'user');

/**
 * Sides of the boxes in CSS pixels; the small pictures are asked for at twice that, 144.
 */
const small = 72;
const whole = 120;

/** Drawn sharply, also where the box cuts off the sides. */
const pixels = 2 * small;

/** The newest photo and video of the phone: small, whole, and as if the phone had lost them. */
export function MediaSamples() {
  const [medias, setMedias] = useState<MediaItem[]>([]);

  const load = () =>
    PermissionHelper.requestImagePermissionWithDialog(async (isGranted) => {
      if (isGranted) setMedias(await findMedias());
    });

  return (
    <>
      <Actions actions={{ 读取相册: load }} />
      <Sample name="MediaProvider">
        {medias.map((mediaItem) => (
          <div key={mediaItem.mediaItemKey} className={styles.row}>
            <MediaPicture provider={new MediaProvider({ mediaItem, width: pixels })} size={small} />
            <MediaPicture
              provider={new MediaProvider({ mediaItem, isOrigin: true })}
              size={whole}
            />
            <MediaPicture
              provider={new MediaProvider({ mediaItem: lose(mediaItem), url })}
              size={small}
            />
          </div>
        ))}
      </Sample>
      <Sample name="TextureMediaProvider">
        {medias.map((media) => (
          <div key={media.mediaItemKey} className={styles.row}>
            <TextureImage
              provider={new TextureMediaProvider(media, undefined, { localSize: pixels })}
              width={small}
              height={small}
              fit="cover"
            />
            <TextureImage
              provider={new TextureMediaProvider(media, undefined)}
              width={whole}
              height={whole}
              fit="contain"
            />
            <TextureImage
              provider={new TextureMediaProvider(lose(media), url)}
              width={small}
              height={small}
              fit="cover"
            />
          </div>
        ))}
      </Sample>
    </>
  );
}

function MediaPicture({ provider, size }: { provider: MediaProvider; size: number }) {
  // The parent builds a new provider in each render. State keeps the first one, so the picture
  // isn't started over; another media gets its own through the key of its row.
  const [shown] = useState(provider);
  // As long as there is no src, no image is drawn, but the box around it keeps its size.
  const src = useChanges(shown, () => shown.src);
  return (
    <div style={{ width: size, height: size }}>
      {src && <img src={src} alt="" width={size} height={size} style={{ objectFit: 'contain' }} />}
    </div>
  );
}

async function findMedias() {
  // One request per kind, as a single one with maxCount 1 for both would give only one media. The
  // pages come back in the order photo, video.
  const pages = await Promise.all(
    [MediaType.photo, MediaType.video].map((type) =>
      JuxMediaPlugin.loadRecentMedias({ index: 0, maxCount: 1, mediaTypes: [type] }),
    ),
  );
  // A page can be absent or empty, so fewer than two medias may come out, or none.
  const medias = pages
    .flatMap((page) => page?.medias ?? [])
    .map((json) => MediaItem.fromJson(json));
  // Awaited before the return, so that the paths are set when the rows first render; lose reads
  // them there.
  if (device.isIos) await Promise.all(medias.map(writeFile));
  return medias;
}

/** An iPhone has no files to show before it is asked for them. */
async function writeFile(media: MediaItem) {
  const answer = await JuxMediaPlugin.saveMediaToFile({ imageKey: media.localIdentifier });
  media.path = answer?.path ?? undefined;
}

/** The media as it is known once it has been deleted from the phone. */
function lose(media: MediaItem) {
  // Only the kind and the path are carried over, not the localIdentifier: a path /a.jpg turns into
  // /a.jpg.gone.
  return MediaItem.of({ mediaType: media.mediaType, path: `${media.path}.gone` });
}
