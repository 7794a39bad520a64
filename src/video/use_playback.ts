import { useEffect, useEffectEvent, useState } from 'react';
import type { VideoManager } from './video_manager';

/**
 * Starts a playback that ends with the view: then the signal aborts, also while the video is still
 * looked for. Gives nothing if there is none to play.
 */
export function usePlayback(start: (signal: AbortSignal) => Promise<VideoManager | undefined>) {
  const [playback, setPlayback] = useState<VideoManager | 'awaited' | undefined>('awaited');
  const begin = useEffectEvent(async (signal: AbortSignal) => setPlayback(await start(signal)));
  useEffect(() => {
    const use = new AbortController();
    void begin(use.signal);
    return () => use.abort();
  }, []);
  return playback;
}
