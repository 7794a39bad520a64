import { useLayoutEffect, useRef } from 'react';
import { useChanges } from '../../toolkit/use_changes';
import type { VideoPlayerController } from '../video_player_controller';
import { videoPlayerPlatform } from '../video_player_platform';
import styles from './video_layers.module.css';

/** The moving picture alone, in the shape of its box. Of several views the newest one has it. */
export function VideoPlayer({ controller }: { controller: VideoPlayerController }) {
  const textureId = useChanges(controller, () => controller.textureId);
  const ref = useRef<HTMLDivElement>(null);

  // Before the box leaves the page, or the browser would pause the video.
  useLayoutEffect(() => {
    if (!ref.current || textureId === undefined) return;
    return videoPlayerPlatform.showIn(ref.current, textureId);
  }, [textureId]);

  return <div ref={ref} className={styles.player} />;
}
