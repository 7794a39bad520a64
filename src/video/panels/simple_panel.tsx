import type { VideoPanel } from './video_panel';

export const SimplePanel: VideoPanel = () => null;
