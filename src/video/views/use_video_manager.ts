import { createContext, useContext } from 'react';
import { useChanges } from '../../toolkit/use_changes';
import type { VideoManager } from '../video_manager';

export const VideoManagerContext = createContext<VideoManager | undefined>(undefined);

/** The playback that a panel, an end view or an error view lies over. */
export function useVideoManager() {
  const manager = useContext(VideoManagerContext);
  if (!manager) throw new Error('This view lies over no video');
  return manager;
}

/** What the playback's store holds. */
export function useVideoState() {
  const { store } = useVideoManager();
  return useChanges(store, () => store.state);
}
