import { useChanges } from '../../toolkit/use_changes';
import { Spinner } from '../../ui/page_states/spinner';
import type { VideoPlayerController } from '../video_player_controller';
import styles from './buffering.module.css';

/** Turns around how much has arrived of what the video waits for. */
export function Buffering({
  controller,
  size,
}: {
  controller: VideoPlayerController;
  size: number;
}) {
  const percent = useChanges(controller, () => controller.value.percent);
  return (
    <div className={styles.buffering}>
      <Spinner size={size} strokeWidth={4} color="var(--jux-white)" />
      <span>{percent}%</span>
    </div>
  );
}
