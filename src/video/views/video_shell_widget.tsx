import { type ComponentType, type ReactNode, useEffect, useEffectEvent } from 'react';
import { useChanges } from '../../toolkit/use_changes';
import { openFullScreen } from '../full_screen/open_full_screen';
import { FullPanel } from '../panels/full_panel';
import { LoadingPanel } from '../panels/loading_panel';
import { MiniPanel } from '../panels/mini_panel';
import { SimplePanel } from '../panels/simple_panel';
import type { VideoPanel } from '../panels/video_panel';
import type { VideoStyle } from '../panels/video_style';
import type { VideoManager } from '../video_manager';
import type { VideoTextureFit } from '../video_source';
import { CompleteWidget } from './complete_widget';
import { VideoManagerContext } from './use_video_manager';
import { VideoErrorWidget } from './video_error_widget';
import { VideoLayers } from './video_layers';

interface VideoShellWidgetProps {
  videoManager: VideoManager;
  /** Shows until the video's first picture is there. */
  cover?: ReactNode;
  /** Lies around the picture. */
  color?: string;
  videoStyle?: VideoStyle;
  /** The controls of the default panel: in the page, and on the whole screen. */
  miniPanelBuilder?: VideoPanel;
  fullPanelBuilder?: VideoPanel;
  /** Covers a video that has ended. Null leaves the last picture in sight. */
  completeBuilder?: ComponentType | null;
  /** Covers a video that has failed. */
  errorBuilder?: ComponentType | null;
}

/** Shows a playback in the place that it is given, and on the whole screen when that is asked for. */
export function VideoShellWidget({
  videoManager,
  cover,
  color = 'black',
  videoStyle,
  miniPanelBuilder = MiniPanel,
  fullPanelBuilder = FullPanel,
  completeBuilder: CompleteView = CompleteWidget,
  errorBuilder: ErrorView = VideoErrorWidget,
}: VideoShellWidgetProps) {
  const { controller, videoSource } = videoManager;
  const { panelType, inlineFit, fullScreenFit } = videoSource;
  const isFullScreen = useChanges(controller, () => controller.value.fullScreen);

  const build = (Panel: VideoPanel | undefined, fit: VideoTextureFit | undefined) => (
    <VideoManagerContext value={videoManager}>
      <VideoLayers fit={fit} cover={cover} color={color}>
        {Panel && <Panel controller={controller} videoStyle={videoStyle} />}
        {ErrorView && <ErrorView />}
        {CompleteView && <CompleteView />}
      </VideoLayers>
    </VideoManagerContext>
  );

  const openPage = useEffectEvent(() => {
    const panel = panelType === 'defaultPanel' ? fullPanelBuilder : undefined;
    const page = (
      <div style={{ height: '100%', background: color }}>{build(panel, fullScreenFit)}</div>
    );
    return openFullScreen(controller, page);
  });
  useEffect(() => {
    if (isFullScreen) void openPage();
  }, [isFullScreen]);

  const panels = {
    defaultPanel: miniPanelBuilder,
    verticalPanel: SimplePanel,
    loadingPanel: LoadingPanel,
  };
  return build(panelType && panels[panelType], inlineFit);
}
