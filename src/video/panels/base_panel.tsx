import { type ReactNode, useEffect, useRef, useState } from 'react';
import { useChanges } from '../../toolkit/use_changes';
import { Spinner } from '../../ui/page_states/spinner';
import type { VideoPlayerController } from '../video_player_controller';
import styles from './base_panel.module.css';
import type { VideoStyle } from './video_style';

/** How long the controls stay, in milliseconds. */
const controlsTime = 5000;

interface BasePanelProps {
  controller: VideoPlayerController;
  videoStyle?: VideoStyle;
  /** Stays when the controls go. */
  center?: ReactNode;
  topBar?: ReactNode;
  /** Gets what lets the controls stay for another while. */
  buildBottomBar?: (keepControls: () => void) => ReactNode;
}

/** Controls that come with a tap on the video, and go with the next one or by themselves. */
export function BasePanel({
  controller,
  videoStyle,
  center,
  topBar,
  buildBottomBar,
}: BasePanelProps) {
  const hasLoaded = useChanges(controller, () => controller.value.duration !== undefined);
  const [isHidden, setHidden] = useState(true);
  const panel = useRef<HTMLDivElement>(null);
  const timer = useRef<number>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);

  const keepControls = () => {
    clearTimeout(timer.current);
    timer.current = window.setTimeout(() => {
      // They don't go from under the keyboard.
      if (panel.current?.matches(':root[data-keys] :focus-within')) keepControls();
      else setHidden(true);
    }, controlsTime);
  };
  const toggle = () => {
    controller.sendEvent({ eventId: 'onPanelClick', result: 'none' });
    if (isHidden) keepControls();
    setHidden(!isHidden);
  };

  const height = videoStyle?.bottomBarStyle?.shadeHeight;
  return (
    <div ref={panel} className={styles.panel} data-hidden={isHidden || undefined}>
      <button
        type="button"
        className={styles.surface}
        aria-label={isHidden ? '显示控制栏' : '隐藏控制栏'}
        onClick={toggle}
      />
      <div className={styles.topShade} style={{ height }} />
      <div className={styles.bottomShade} style={{ height }} />
      <div className={styles.center}>
        {hasLoaded ? center : <Spinner size={40} strokeWidth={4} color="var(--jux-background)" />}
      </div>
      {hasLoaded && <div className={styles.topBar}>{topBar}</div>}
      {hasLoaded && <div className={styles.bottomBar}>{buildBottomBar?.(keepControls)}</div>}
    </div>
  );
}
