import type { MediaItem } from '../../moments/media/media_item';
import { DetectConfig } from '../detect_config';

/** Below 0 for a video of which nobody would want to know whether it shows a baby. */
export function shouldSkip({ isVideo, duration = 0 }: MediaItem) {
  const { videoMinDuration, videoMaxDuration } = DetectConfig;
  return isVideo && (duration < videoMinDuration || duration > videoMaxDuration) ? -1001 : 0;
}
