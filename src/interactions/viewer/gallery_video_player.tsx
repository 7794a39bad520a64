/*
 * Finds the address of a video, plays it through a `VideoManager` and shows it with its controls.
 * `usePlayback` runs the lookup and hands over a signal, whose abort ends the manager that `play`
 * has started. Until the lookup is done a spinner shows, and if it finds nothing a cover says that
 * the video is gone. When the view is removed, `onEnd` gets the video element while it can still
 * be drawn.
 */
import { useEffectEvent, useLayoutEffect, useRef } from 'react';
import { findOwnVideo } from '../../moments/media/find_own_video';
import { useChanges } from '../../toolkit/use_changes';
import { VogLoadingWidget } from '../../ui/page_states/vog_loading';
import type { VideoStyle } from '../../video/panels/video_style';
import { usePlayback } from '../../video/use_playback';
import { VideoManager } from '../../video/video_manager';
import { VideoShellWidget } from '../../video/views/video_shell_widget';
import { BigPlayIcon } from './big_play_icon';
import { galleryNotifier } from './gallery_notifier';
import type { GalleryVideoProps } from './gallery_video';
import styles from './gallery_video.module.css';
import { GalleryWrongCover } from './gallery_wrong_cover';
import { ShowBigImageStat } from './show_big_image_stat';

interface GalleryVideoPlayerProps extends GalleryVideoProps {
  /** Gets the video, which still has its last picture. */
  onEnd: (video: HTMLVideoElement) => void;
}

/** Plays the video with its sound, again and again, until the view goes. */
export function GalleryVideoPlayer({
  playUrl,
  mediaItem,
  momentId,
  onEnd,
}: GalleryVideoPlayerProps) {
  const view = useRef<HTMLDivElement>(null);
  const bottomBarHeight = useChanges(galleryNotifier, () => galleryNotifier.bottomBarHeight);
  const videoManager = usePlayback(async (signal) => {
    // A file of the phone that isn't found there is gone.
    const stored = isStored(playUrl) ? playUrl : undefined;
    // The phone's own copy wins. Without one, an http address is played, while a path such as
    // "/DCIM/gone.mp4" leaves nothing and leads to the cover below.
    const url = (mediaItem && (await findOwnVideo(mediaItem))) || stored;
    // The page may have been left during the lookup. A manager started then would never be
    // destroyed, since a listener added to an aborted signal isn't called.
    return url && !signal.aborted ? play(url, momentId, signal) : undefined;
  });

  // Sees the latest `onEnd`, which the parent makes anew for each rendering, though the effect
  // below is set up just once.
  const end = useEffectEvent(() => {
    const video = view.current?.querySelector('video');
    // The width is 0 until the video's metadata is known, and then there is no picture to keep.
    if (video?.videoWidth) onEnd(video);
  });
  // A layout effect cleans up before React takes the elements out and empties the ref. The cleanup
  // of a plain effect would come too late to find the video.
  useLayoutEffect(() => () => end(), []);

  if (videoManager === 'awaited') {
    return (
      <div className={styles.mark}>
        <VogLoadingWidget size={24} strokeWidth={4} />
      </div>
    );
  }
  if (!videoManager) {
    return <GalleryWrongCover imagePath="assets/wrongPic.png" tipText="视频已删除或无法打开" />;
  }
  return (
    <div ref={view} className={styles.layer}>
      <VideoShellWidget
        videoManager={videoManager}
        color="transparent"
        videoStyle={createStyle(bottomBarHeight)}
        completeBuilder={null}
      />
    </div>
  );
}

const isStored = (url: string) => url.startsWith('http');

/**
 * Expects a signal that isn't aborted yet, and ties the life of the manager to it.
 */
function play(url: string, momentId = '', signal: AbortSignal) {
  const manager = new VideoManager(
    {
      url,
      dataSourceType: isStored(url) ? 'network' : 'file',
      panelType: 'defaultPanel',
      extra: { moment_id: momentId, is_local: isStored(url) ? '0' : '1', play_type: '1' },
    },
    {
      videoStatObserver,
      videoEventListener: ({ eventId }) => {
        // Starting again at each end is what makes the video loop.
        if (eventId === 'onComplete') manager.controller.play();
      },
    },
  );
  const { controller } = manager;
  manager.startPlay();
  signal.addEventListener('abort', () => {
    // Counts how long it has played.
    controller.pause();
    manager.destroy();
  });
  return manager;
}

const videoStatObserver = {
  onVideoPlay: ShowBigImageStat.statVideoPlay,
  onVideoStop: ShowBigImageStat.statVideoStop,
  onVideoPerformance: ShowBigImageStat.statVideoPerf,
  onVideoClick: ShowBigImageStat.statVideoClick,
};

/** The controls lie above the viewer's own bar. */
function createStyle(bottomBarHeight: number): VideoStyle {
  // With a bar of 60 pixels the height is 160 and the lower padding 108. Both grow by the same
  // amount, so the room for the controls stays the same.
  return {
    topBarStyle: { showTitle: false },
    centerWidgetStyle: {
      play: <BigPlayIcon />,
      pause: null,
      iconSize: 64,
    },
    bottomBarStyle: {
      barType: 'verticalBar',
      height: 100 + bottomBarHeight,
      padding: `0 0 ${48 + bottomBarHeight}px`,
      shadeHeight: 250,
      progressStyle: { trackHeight: 4, trackRadius: 4, cursorInnerRadius: 10 },
    },
  };
}
