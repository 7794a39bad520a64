/*
 * Draws nothing until the playback's store says "completed", then a button whose tap calls play on
 * the controller from the surrounding VideoManagerContext.
 */
import { JUXIcon, JUXIcons } from '../../ui/icons/jux_icon';
import styles from './end_views.module.css';
import { useVideoManager, useVideoState } from './use_video_manager';

/** Covers a video that has ended, and plays it again. */
export function CompleteWidget() {
  const { controller } = useVideoManager();
  const { playerState } = useVideoState();
  // Has to stay below both hooks, which must run on each render.
  if (playerState !== 'completed') return null;
  return (
    <button type="button" className={styles.cover} onClick={() => controller.play()}>
      <span className={styles.icon}>
        <JUXIcon item={JUXIcons.playFilled} width={32} height={32} color="var(--jux-white)" />
      </span>
      重播
    </button>
  );
}
