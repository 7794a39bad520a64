import type { ComponentType } from 'react';
import type { VideoPlayerController } from '../video_player_controller';
import type { VideoStyle } from './video_style';

interface VideoPanelProps {
  controller: VideoPlayerController;
  videoStyle?: VideoStyle;
}

/** Controls that fill the view of a video. */
export type VideoPanel = ComponentType<VideoPanelProps>;
