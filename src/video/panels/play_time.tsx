import { useChanges } from '../../toolkit/use_changes';
import type { VideoPlayerController } from '../video_player_controller';
import { duration2String } from './media_util';

interface PlayTimeProps {
  controller: VideoPlayerController;
  of: 'position' | 'duration';
}

/** How far the video is, or how long it is. */
export function PlayTime({ controller, of }: PlayTimeProps) {
  return useChanges(controller, () => duration2String(controller.value[of] ?? 0));
}
