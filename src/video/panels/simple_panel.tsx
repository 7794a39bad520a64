/*
 * Draws a whole panel as one button, without BasePanel and its bars. Until the duration is known,
 * the loading line takes the place of the progress line and no play icon shows. Buffering later
 * brings the loading line back, but the button works on.
 */
import { useChanges } from '../../toolkit/use_changes';
import { JUXIcon, JUXIcons } from '../../ui/icons/jux_icon';
import { LinerLoadingWidget } from './liner_loading_widget';
import styles from './simple_panel.module.css';
import type { VideoPanel } from './video_panel';

/** For upright videos: a tap anywhere plays and pauses, and a line shows how far the video is. */
export const SimplePanel: VideoPanel = ({ controller }) => {
  const { isPlaying, isBuffering, position, duration } = useChanges(
    controller,
    () => controller.value,
  );
  // Without a duration, or with 0, this is 0, so scaleX never gets NaN. At 2500 of 10,000 ms the
  // line fills a quarter.
  const played = duration ? position / duration : 0;
  return (
    <button
      type="button"
      className={styles.panel}
      aria-label={isPlaying ? '暂停' : '播放'}
      onClick={() => (isPlaying ? controller.pause() : controller.play())}
    >
      {!isPlaying && duration !== undefined && (
        <JUXIcon item={JUXIcons.play} width={36} height={36} color="var(--jux-white)" />
      )}
      <span className={styles.bottom}>
        {isBuffering || duration === undefined ? (
          <LinerLoadingWidget />
        ) : (
          <span className={styles.line}>
            <span className={styles.played} style={{ transform: `scaleX(${played})` }} />
          </span>
        )}
      </span>
    </button>
  );
};
