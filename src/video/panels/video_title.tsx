/*
 * Shows the title of the video source in the surrounding video state, with the caller's style
 * passed through.
 */
import type { CSSProperties } from 'react';
import { useVideoState } from '../views/use_video_manager';
import styles from './video_title.module.css';

export function VideoTitle({ style }: { style?: CSSProperties }) {
  const { title } = useVideoState().videoSource;
  return (
    <div className={styles.title} style={style}>
      {title}
    </div>
  );
}
