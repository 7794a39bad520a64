import type { ReactNode } from 'react';
import type { MediaItem } from '../moments/media/media_item';
import { useLateCode } from '../toolkit/use_late_code';
import styles from './moment_video.module.css';

export interface MomentVideoProps {
  /** The cell's thumbnail. It shows until the video's first picture is there. */
  cover: ReactNode;
  /** The stored video. Empty for one that is only on this phone. */
  url: string;
  /** The phone's own copy. */
  localMedia?: MediaItem;
  momentId?: string;
  /** Asks once for the next video: after 15 seconds, or at the end of a shorter one. */
  onPlayNext: () => void;
}

/** The one video of a timeline that plays by itself, silently, in place of its thumbnail. */
export function MomentVideo(props: MomentVideoProps) {
  const code = useLateCode(() => import('./moment_video_player'));
  return (
    <div className={styles.video}>
      {props.cover}
      {code && <code.MomentVideoPlayer {...props} />}
    </div>
  );
}
