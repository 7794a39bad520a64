/*
 * Puts a video's full-screen controls together: BasePanel lays out a top bar with the way back and
 * the title, and a bottom bar with the seek bar, play button and times. VideoGestureController
 * wraps it all, so slides for volume and brightness work over the controls too. The controller
 * goes down to the parts, which read their own values from it, while keepControls from BasePanel
 * reaches the seek bar as onChanged.
 */
import { useChanges } from '../../toolkit/use_changes';
import { JUXIcon, JUXIcons } from '../../ui/icons/jux_icon';
import { BasePanel } from './base_panel';
import { Buffering } from './buffering';
import styles from './full_panel.module.css';
import { PlayButton } from './play_button';
import { PlayTime } from './play_time';
import { ProgressSliderBar } from './progress_slider_bar';
import { VideoGestureController } from './video_gesture_controller';
import type { VideoPanel } from './video_panel';
import { VideoTitle } from './video_title';

/** The controls of a video that fills the screen. */
export const FullPanel: VideoPanel = ({ controller, videoStyle }) => {
  // While nothing buffers, center is false, which React draws as nothing.
  const isBuffering = useChanges(controller, () => controller.value.isBuffering);
  // Shared by the back arrow at the top and the button in the bottom bar, so both leave in the
  // same way.
  const exit = () => controller.exitFullScreen();
  // No onSeek goes to the seek bar here, so unlike in MiniPanel a seek sends no onPanelClick
  // event; the play button still sends its own.
  return (
    <VideoGestureController>
      <BasePanel
        controller={controller}
        videoStyle={videoStyle}
        center={isBuffering && <Buffering controller={controller} size={50} />}
        topBar={
          <div className={styles.topBar}>
            <button type="button" className={styles.back} aria-label="返回" onClick={exit}>
              <JUXIcon item={JUXIcons.arrowback} width={32} height={32} color="var(--jux-white)" />
            </button>
            <VideoTitle />
          </div>
        }
        buildBottomBar={(keepControls) => (
          <div className={styles.bottomBar}>
            <div className={styles.progress}>
              <ProgressSliderBar
                controller={controller}
                progressStyle={videoStyle?.bottomBarStyle?.progressStyle}
                onChanged={keepControls}
              />
            </div>
            <div className={styles.buttons}>
              <div className={styles.play}>
                <PlayButton controller={controller} size={32} />
              </div>
              <span className={styles.time}>
                <PlayTime controller={controller} of="position" /> /{' '}
                <PlayTime controller={controller} of="duration" />
              </span>
              <button type="button" className={styles.exit} aria-label="退出全屏" onClick={exit}>
                <JUXIcon
                  item={JUXIcons.smallScreen}
                  width={32}
                  height={32}
                  color="var(--jux-white80)"
                />
              </button>
            </div>
          </div>
        )}
      />
    </VideoGestureController>
  );
};
