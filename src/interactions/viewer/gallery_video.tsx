import { type ReactNode, useRef, useState } from 'react';
import type { MediaItem } from '../../moments/media/media_item';
import { useChanges } from '../../toolkit/use_changes';
import { useLateCode } from '../../toolkit/use_late_code';
import { BigPlayIcon } from './big_play_icon';
import { galleryNotifier } from './gallery_notifier';
import styles from './gallery_video.module.css';
import { keepPicture } from './keep_picture';

export interface GalleryVideoProps {
  /** The place of its page in the viewer. */
  index: number;
  /** The video's picture. It shows until the video has one of its own. */
  coverWidget: ReactNode;
  /** The stored video, or a file of the phone. Empty for one that is only in the phone's gallery. */
  playUrl: string;
  /** The phone's own copy, which plays if it is there. */
  mediaItem?: MediaItem;
  momentId?: string;
}

/** A page of the viewer with a video, which plays as long as the page is in sight. */
export function GalleryVideo(props: GalleryVideoProps) {
  const { index, coverWidget, playUrl, mediaItem } = props;
  const code = useLateCode(() => import('./gallery_video_player'));
  const isInSight = useChanges(galleryNotifier, () => galleryNotifier.currentIndex === index);
  const hasEntered = useChanges(galleryNotifier, () => galleryNotifier.hasEntered);
  const [isTapped, setTapped] = useState(false);
  if (isTapped && !isInSight) setTapped(false);
  const isPlaying = isInSight && (hasEntered || isTapped);
  const lastPicture = useRef<HTMLCanvasElement>(null);

  return (
    <div className={styles.page}>
      {/* biome-ignore lint/a11y: for fingers that can't wait until the video starts by itself */}
      <div className={styles.layer} onClick={() => setTapped(true)}>
        {coverWidget}
        {!isPlaying && (
          <div className={styles.mark}>
            <BigPlayIcon />
          </div>
        )}
      </div>
      <canvas ref={lastPicture} className={styles.picture} width={0} />
      {isPlaying && code && (
        <code.GalleryVideoPlayer
          key={`${mediaItem?.id} ${playUrl}`}
          {...props}
          onEnd={(video) => lastPicture.current && keepPicture(lastPicture.current, video)}
        />
      )}
    </div>
  );
}
