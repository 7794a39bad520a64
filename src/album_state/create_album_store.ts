/*
 * Builds a store with the album's reducers and middleware and listens to it. After each change it
 * compares the playing video with the one last announced and tells `momentNotifier` only if the
 * card's id or the index differs.
 */
import { momentNotifier } from '../moments/engine/moment_notifier';
import { Store } from '../toolkit/store';
import { buildMiddleware } from './album_middleware';
import { albumReducers } from './album_reducers';
import { initialAlbumState, type MomentFeedsState } from './album_state';

/** The state of an album's tabs, which tells the tiles of the cards which video plays. */
export function createAlbumStore(): Store<MomentFeedsState> {
  const store = new Store(initialAlbumState, albumReducers, buildMiddleware());
  let { playingItem, playingIndex } = store.state;
  store.subscribe(() => {
    const { state } = store;
    const last = playingItem;
    if (state.playingItem?.id === last?.id && state.playingIndex === playingIndex) return;
    // Remembered before the notifier is called, so that a dispatch by one of its listeners is
    // compared with the new values.
    ({ playingItem, playingIndex } = state);
    // When playing stops, the state has no card any more. The last one is announced with index -1,
    // so its tile learns that it has to stop.
    const item = playingItem ?? last;
    if (item) momentNotifier.onVideoItemShowAutoPlay(item, playingIndex);
  });
  return store;
}
