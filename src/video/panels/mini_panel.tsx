import type { VideoPanel } from './video_panel';

export const MiniPanel: VideoPanel = () => null;
