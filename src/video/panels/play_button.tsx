/*
 * Draws a button that plays or pauses the video. Its label, picture, event and action all follow
 * the one isPlaying value read from the controller, so they agree within a render.
 */
import type { ReactNode } from 'react';
import { useChanges } from '../../toolkit/use_changes';
import { JUXIcon, JUXIcons } from '../../ui/icons/jux_icon';
import type { VideoPlayerController } from '../video_player_controller';
import styles from './play_button.module.css';

interface PlayButtonProps {
  controller: VideoPlayerController;
  size?: number;
  /** Shown while the video is paused, and while it plays. Null shows nothing. */
  play?: ReactNode;
  pause?: ReactNode;
}

export function PlayButton({ controller, size = 28, play, pause }: PlayButtonProps) {
  const isPlaying = useChanges(controller, () => controller.value.isPlaying);
  const playOrPause = () => {
    // The event goes out before the controller acts, and names the action to come.
    controller.sendEvent({ eventId: 'onPanelClick', result: isPlaying ? 'pause' : 'play' });
    if (isPlaying) controller.pause();
    else controller.play();
  };
  const item = isPlaying ? JUXIcons.stopFilled : JUXIcons.playFilled;
  const icon = <JUXIcon item={item} width={size} height={size} color="var(--jux-white)" />;
  const picture = isPlaying ? pause : play;
  // The picture is compared with undefined below because null is a choice of the host: it leaves
  // the button empty but still there to press.
  return (
    <button
      type="button"
      className={styles.button}
      style={{ width: size, height: size }}
      aria-label={isPlaying ? '暂停' : '播放'}
      onClick={playOrPause}
    >
      {picture === undefined ? icon : picture}
    </button>
  );
}
