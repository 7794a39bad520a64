import { useContext } from 'react';
import type { MediaItem } from '../../moments/media/media_item';
import { OffstageContext } from '../../toolkit/offstage_context';
import { useLateCode } from '../../toolkit/use_late_code';

export interface MomentVideoProps {
  /** The stored video. Empty for one that is only on this phone. */
  url: string;
  /** The phone's own copy. */
  localMedia?: MediaItem;
  momentId?: string;
  /** Asks once for the next video: after 15 seconds, or at the end of a shorter one. */
  onPlayNext: () => void;
}

/**
 * The one video of a timeline that plays by itself, silently. It fills the place above its thumbnail,
 * which shows until the first picture is there. Out of sight there is none, and it begins anew.
 */
export function MomentVideo(props: MomentVideoProps) {
  const code = useLateCode(() => import('./moment_video_player'));
  const isOffstage = useContext(OffstageContext);
  return code && !isOffstage && <code.MomentVideoPlayer {...props} />;
}
