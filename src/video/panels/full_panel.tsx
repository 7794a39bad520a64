import type { VideoPanel } from './video_panel';

export const FullPanel: VideoPanel = () => null;
