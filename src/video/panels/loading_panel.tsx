/*
 * Gives BasePanel nothing but a center: the Buffering element while the controller reports
 * buffering, and false, which React draws as nothing, at other times.
 */
import { useChanges } from '../../toolkit/use_changes';
import { BasePanel } from './base_panel';
import { Buffering } from './buffering';
import type { VideoPanel } from './video_panel';

/** Shows only that the video loads. */
export const LoadingPanel: VideoPanel = ({ controller, videoStyle }) => {
  const isBuffering = useChanges(controller, () => controller.value.isBuffering);
  const center = isBuffering && <Buffering controller={controller} size={40} />;
  return <BasePanel controller={controller} videoStyle={videoStyle} center={center} />;
};
