import { useEffect, useEffectEvent, useState } from 'react';
import type { MediaItem } from '../moments/media/media_item';
import type { VideoManager } from '../video/video_manager';
import { VideoShellWidget } from '../video/views/video_shell_widget';
import type { MomentVideoProps } from './moment_video';
import styles from './moment_video.module.css';
import { playMomentVideo } from './play_moment_video';

/** The player of an inline video, see-through until there is a picture. */
export function MomentVideoPlayer({ url, localMedia, momentId, onPlayNext }: MomentVideoProps) {
  const [videoManager, setVideoManager] = useState<VideoManager>();
  const askForNext = useEffectEvent(onPlayNext);
  const play = useEffectEvent(async (signal: AbortSignal) => {
    const hasCopy = localMedia?.localIdentifier && (!url || url.startsWith('http'));
    const path = (hasCopy && (await fetchCopy(localMedia))) || url;
    // Meanwhile another video may have its turn.
    if (!path || signal.aborted) return;
    setVideoManager(playMomentVideo(path, momentId, () => askForNext(), signal));
  });

  useEffect(() => {
    const use = new AbortController();
    void play(use.signal);
    return () => use.abort();
  }, []);

  if (!videoManager) return null;
  return (
    <div className={styles.player}>
      <VideoShellWidget videoManager={videoManager} completeBuilder={null} />
    </div>
  );
}

/** An iPhone may have to fetch its own copy first, and may not get it. */
async function fetchCopy(media: MediaItem) {
  const path = await media.getVideoMediaInICloud().catch(() => undefined);
  if (!path) console.info(`iCloud视频url异常${media.localIdentifier}`);
  return path;
}
