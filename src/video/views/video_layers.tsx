import type { ReactNode } from 'react';
import { useChanges } from '../../toolkit/use_changes';
import type { VideoTextureFit } from '../video_source';
import { getTextureStyle } from './get_texture_style';
import { useVideoManager } from './use_video_manager';
import styles from './video_layers.module.css';
import { VideoPlayer } from './video_player';

interface VideoLayersProps {
  fit?: VideoTextureFit;
  /** Lies below the video, and alone until its first picture is there. */
  cover?: ReactNode;
  color: string;
  /** What lies above, from the panel up. */
  children: ReactNode;
}

/** The picture of the playback in its box, with what lies below and above it. */
export function VideoLayers({ fit, cover, color, children }: VideoLayersProps) {
  const { controller } = useVideoManager();
  const isFirstFrame = useChanges(controller, () => controller.value.isFirstFrame);
  const size = useChanges(controller, () => controller.value.size);
  return (
    <div className={styles.box}>
      {cover && <div className={styles.layer}>{cover}</div>}
      {isFirstFrame && (
        <div className={styles.layer} style={{ background: color }}>
          <div style={getTextureStyle(size, fit)}>
            <VideoPlayer controller={controller} />
          </div>
        </div>
      )}
      {children}
    </div>
  );
}
