/*
 * Builds the controls of an inline video and splits the host's videoStyle among them: the title,
 * the button in the middle and one of two bottom bars. BasePanel hands out keepControls, which
 * travels through the bar to the seek bar and is called there on each touch. Both bars report a
 * seek with tellSeek.
 */
import { useChanges } from '../../toolkit/use_changes';
import { JUXIcon, JUXIcons } from '../../ui/icons/jux_icon';
import type { VideoPlayerController } from '../video_player_controller';
import { BasePanel } from './base_panel';
import panelStyles from './base_panel.module.css';
import { Buffering } from './buffering';
import styles from './mini_panel.module.css';
import { PlayButton } from './play_button';
import { PlayTime } from './play_time';
import { ProgressSliderBar } from './progress_slider_bar';
import type { VideoPanel } from './video_panel';
import type { CenterWidgetStyle, VideoBottomBarStyle } from './video_style';
import { VideoTitle } from './video_title';

/** The controls of a video in a page. */
export const MiniPanel: VideoPanel = ({ controller, videoStyle = {} }) => {
  const { topBarStyle, centerWidgetStyle, bottomBarStyle } = videoStyle;
  // Any barType but 'verticalBar' gives DefaultBar, also when the style is missing. Both bars are
  // declared outside the component, so their identity stays the same between renders and React
  // doesn't remount the seek bar in the middle of a drag.
  const BottomBar = bottomBarStyle?.barType === 'verticalBar' ? VerticalBar : DefaultBar;
  return (
    <BasePanel
      controller={controller}
      videoStyle={videoStyle}
      center={<Center controller={controller} centerStyle={centerWidgetStyle} />}
      topBar={
        <div className={styles.topBar}>
          {topBarStyle?.showTitle !== false && <VideoTitle style={topBarStyle?.titleStyle} />}
        </div>
      }
      buildBottomBar={(keepControls) => (
        <BottomBar controller={controller} barStyle={bottomBarStyle} keepControls={keepControls} />
      )}
    />
  );
};

interface CenterProps {
  controller: VideoPlayerController;
  centerStyle?: CenterWidgetStyle;
}

function Center({ controller, centerStyle = {} }: CenterProps) {
  const isBuffering = useChanges(controller, () => controller.value.isBuffering);
  // This comes before the look at visible, so buffering shows even where the host has hidden the
  // button.
  if (isBuffering) return <Buffering controller={controller} size={40} />;
  // play, pause and iconSize get no default here: undefined has to reach PlayButton, which then
  // takes its own icon and size, whereas null leaves the button empty.
  const { visible = true, iconSize, play, pause } = centerStyle;
  if (!visible) return null;
  return (
    <div className={panelStyles.fading}>
      <PlayButton controller={controller} size={iconSize} play={play} pause={pause} />
    </div>
  );
}

interface BarProps {
  controller: VideoPlayerController;
  barStyle?: VideoBottomBarStyle;
  keepControls: () => void;
}

function DefaultBar({ controller, barStyle = {}, keepControls }: BarProps) {
  // What the host leaves out is undefined, which React omits from the inline style, so the
  // stylesheet decides.
  const { height, padding, progressStyle } = barStyle;
  return (
    <div className={styles.defaultBar} style={{ height, padding }}>
      <span className={styles.time}>
        <PlayTime controller={controller} of="position" /> /{' '}
        <PlayTime controller={controller} of="duration" />
      </span>
      <ProgressSliderBar
        controller={controller}
        progressStyle={progressStyle}
        onChanged={keepControls}
        onSeek={() => tellSeek(controller)}
      />
      <button
        type="button"
        className={styles.fullScreen}
        aria-label="全屏"
        onClick={() => controller.enterFullScreen()}
      >
        <JUXIcon item={JUXIcons.largeScreen} width={28} height={28} color="var(--jux-white)" />
      </button>
    </div>
  );
}

function VerticalBar({ controller, barStyle = {}, keepControls }: BarProps) {
  // Only the number 0 removes the button. Left out, playButton is undefined, and the button stays.
  const { height, padding, progressStyle, playButton } = barStyle;
  return (
    <div className={styles.verticalBar} style={{ height, padding }}>
      <div className={styles.verticalRow}>
        {playButton !== 0 && <PlayButton controller={controller} />}
        <PlayTime controller={controller} of="position" />
        <div className={styles.progress}>
          <ProgressSliderBar
            controller={controller}
            progressStyle={progressStyle}
            onChanged={keepControls}
            onSeek={() => tellSeek(controller)}
          />
        </div>
        <PlayTime controller={controller} of="duration" />
      </div>
    </div>
  );
}

/**
 * The seek bar calls this through onSeek just before the controller seeks, for touches as well as
 * for keys.
 */
function tellSeek(controller: VideoPlayerController) {
  controller.sendEvent({ eventId: 'onPanelClick', result: 'seek' });
}
