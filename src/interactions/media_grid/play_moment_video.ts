import { lifecycle } from '../../platform/lifecycle';
import { VideoManager } from '../../video/video_manager';
import type { VideoSource } from '../../video/video_source';
import type { VideoStateEvent } from '../../video/video_state_event';
import { GalleryEvent, galleryNotifier } from '../viewer/gallery_notifier';
import { ShowBigImageStat } from '../viewer/show_big_image_stat';

/** When the next video has its turn, in milliseconds. */
const longestPlay = 15_000;

const videoStatObserver = {
  onVideoPlay: ShowBigImageStat.statVideoPlay,
  onVideoPerformance: ShowBigImageStat.statVideoPerf,
};

/**
 * Plays the video at an address, or at a path on the phone, until the signal aborts. While the
 * full-screen viewer is open it is paused, and asks for no next one.
 */
export function playMomentVideo(
  url: string,
  momentId: string | undefined,
  askForNext: () => void,
  signal: AbortSignal,
) {
  let hasEnded = false;
  let hasAsked = false;
  const manager = new VideoManager(createVideoSource(url, momentId), {
    videoStatObserver,
    videoEventListener: (event) => {
      hasEnded ||= event.eventId === 'onComplete';
      if (isOver(event)) askOnce();
    },
  });
  const { controller } = manager;
  const askOnce = () => {
    if (hasAsked || galleryNotifier.isOpen) return;
    hasAsked = true;
    askForNext();
  };
  const playOn = () => {
    // The end may have come just when the viewer opened.
    if (hasEnded) askOnce();
    else if (!galleryNotifier.isOpen) controller.play();
  };

  manager.startPlay();
  if (galleryNotifier.isOpen) controller.pause();
  const stopFollowingViewer = galleryNotifier.subscribe(({ code }) => {
    if (code === GalleryEvent.show) controller.pause();
    if (code === GalleryEvent.exit) playOn();
  });
  // Its cell has no button for that.
  const stopFollowingApp = lifecycle.subscribe((state) => {
    if (state === 'resumed') playOn();
  });
  signal.addEventListener('abort', () => {
    stopFollowingViewer();
    stopFollowingApp();
    manager.destroy();
  });
  return manager;
}

/** Whether the next video has its turn. */
function isOver(event: VideoStateEvent) {
  if (event.eventId === 'onComplete') return true;
  if (event.eventId !== 'onProgressUpdate') return false;
  return event.position >= Math.min(longestPlay, event.duration);
}

function createVideoSource(url: string, momentId = ''): VideoSource {
  const isStored = url.startsWith('http');
  return {
    url,
    dataSourceType: isStored ? 'network' : 'file',
    mute: true,
    inlineFit: { alignment: { x: 0, y: 0 }, aspectRatio: -1, sizeFactor: -0.5 },
    extra: { moment_id: momentId, is_local: isStored ? '0' : '1', play_type: '0' },
  };
}
