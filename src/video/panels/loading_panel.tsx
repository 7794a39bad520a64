import type { VideoPanel } from './video_panel';

export const LoadingPanel: VideoPanel = () => null;
