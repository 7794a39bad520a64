/*
 * Draws the seek bar from CSS variables and seeks in two ways: by touch through followTouch, and
 * by keys through a range input. Both end in seekTo. During a touch the finger's place is written
 * straight to the element as --touched, without a render, and data-held marks that the finger is
 * down.
 */
import { useEffect, useEffectEvent, useRef } from 'react';
import { useChanges } from '../../toolkit/use_changes';
import type { VideoPlayerController } from '../video_player_controller';
import { followTouch } from './follow_touch';
import { duration2String } from './media_util';
import styles from './progress_slider_bar.module.css';
import type { VideoProgressStyle } from './video_style';

interface ProgressSliderBarProps {
  controller: VideoPlayerController;
  progressStyle?: VideoProgressStyle;
  /** A finger is on the bar, or has moved there. */
  onChanged: () => void;
  onSeek?: () => void;
}

/** Shows how far the video is and how much is loaded, and goes where a finger leaves the bar. */
export function ProgressSliderBar({
  controller,
  progressStyle,
  onChanged,
  onSeek,
}: ProgressSliderBarProps) {
  const { position, duration = 0, buffered } = useChanges(controller, () => controller.value);
  // The end of the first loaded range, or 0 while nothing is loaded.
  const loaded = buffered[0]?.[1] ?? 0;
  const bar = useRef<HTMLDivElement>(null);

  const seekTo = (moment: number) => {
    // onSeek comes first, so the owner hears of the seek before it starts. The controller gets
    // whole milliseconds: 3333.7 becomes 3333.
    onSeek?.();
    return controller.seekTo(Math.trunc(moment));
  };
  // These two read the props of the latest render. So the effect below can subscribe once, and a
  // release still uses the current duration, not the one of the first render.
  const hold = useEffectEvent(onChanged);
  const release = useEffectEvent((place: number) => seekTo(place * duration));

  useEffect(() => {
    const element = bar.current;
    if (!element) return;
    const following = new AbortController();
    // The bar follows the finger in the finger's own event. At 0 it shows where the video is.
    const show = (place: number) => element.style.setProperty('--touched', place ? `${place}` : '');
    followTouch(
      element,
      {
        move(place) {
          element.dataset.held = '';
          show(place);
          hold();
        },
        async end(place) {
          delete element.dataset.held;
          await release(place);
          // The seek has been awaited, so the bar doesn't jump back to the old position meanwhile.
          // If a new touch has begun by then, its place must stay.
          if (element.dataset.held === undefined) show(0);
        },
        // Nothing is sought, so the bar returns to the video's position at once.
        cancel() {
          delete element.dataset.held;
          show(0);
        },
      },
      following.signal,
    );
    return () => following.abort();
  }, []);

  // A duration of 0 gives 0 and avoids a division by zero. At 2500 of 10,000 ms --played is 0.25,
  // and Math.min keeps it at 1 or less.
  const variables: Record<string, unknown> = {
    ...getVariables(progressStyle),
    '--played': duration && Math.min(position / duration, 1),
    '--buffered': duration && Math.min(loaded / duration, 1),
  };
  return (
    <div
      ref={bar}
      className={styles.bar}
      data-touchable
      style={{
        ...variables,
        visibility: duration ? undefined : 'hidden',
      }}
    >
      <div className={styles.track}>
        <div className={styles.buffered} />
        <div className={styles.played} />
      </div>
      <div className={styles.cursor} />
      <input
        className={styles.input}
        type="range"
        aria-label="播放进度"
        aria-valuetext={duration2String(position)}
        max={duration}
        step="any"
        value={position}
        onChange={({ target }) => seekTo(target.valueAsNumber)}
      />
    </div>
  );
}

function getVariables({
  trackHeight,
  trackRadius,
  cursorInnerRadius,
  sliderColors = {},
}: VideoProgressStyle = {}) {
  // React adds no px to custom properties, so a trackHeight of 4 arrives as the bare number 4.
  // Undefined ones are left out.
  return {
    '--track-height': trackHeight,
    '--track-radius': trackRadius,
    '--cursor-radius': cursorInnerRadius,
    '--played-color': sliderColors.playedColor,
    '--buffered-color': sliderColors.bufferedColor,
    '--cursor-color': sliderColors.cursorColor,
    '--baseline-color': sliderColors.baselineColor,
  };
}
