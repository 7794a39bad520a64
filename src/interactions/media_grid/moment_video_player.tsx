/*
 * Finds the file to play, the phone's own copy before the stored video, and hands it to
 * playMomentVideo, whose manager is drawn once it is there.
 */
import { useEffectEvent } from 'react';
import { findOwnVideo } from '../../moments/media/find_own_video';
import { usePlayback } from '../../video/use_playback';
import { VideoShellWidget } from '../../video/views/video_shell_widget';
import type { MomentVideoProps } from './moment_video';
import { playMomentVideo } from './play_moment_video';

/** The player of an inline video, see-through until there is a picture. */
export function MomentVideoPlayer({ url, localMedia, momentId, onPlayNext }: MomentVideoProps) {
  // Calls the latest callback, though playback began with an older one.
  const askForNext = useEffectEvent(onPlayNext);
  const videoManager = usePlayback(async (signal) => {
    // An address that is already a local path needs no copy. An empty one does.
    const hasCopy = localMedia?.localIdentifier && (!url || url.startsWith('http'));
    const path = (hasCopy && (await findOwnVideo(localMedia))) || url;
    // Meanwhile another video may have its turn.
    if (!path || signal.aborted) return undefined;
    return playMomentVideo(path, momentId, () => askForNext(), signal);
  });

  if (!videoManager || videoManager === 'awaited') return null;
  return (
    <VideoShellWidget videoManager={videoManager} color="transparent" completeBuilder={null} />
  );
}
