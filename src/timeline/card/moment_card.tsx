/*
 * Wraps a moment's content in a `BaseCard` and reports when it comes into view or leaves it.
 * Appearing feeds the statistics and then the store, while disappearing tells the store alone.
 * Items are compared by their JSON text, so a new object with the same content counts as
 * unchanged.
 */
import { CardAppearAction, CardDisappearAction } from '../../album_state/album_actions';
import { FeedsStoreInstance } from '../../album_state/feeds_store_instance';
import { PageAlbumStat } from '../../album_state/page_album_stat';
import { BaseCard } from '../../feed/list/base_card';
import { findFamily } from '../list/use_family';
import { MomentContent, type MomentContentProps } from './moment_content';

/** A moment in its family's timeline. */
export function MomentCard(props: MomentContentProps) {
  const { item, index, userId, cardController } = props;
  const store = FeedsStoreInstance.getStore();

  const appear = () => {
    // Looked up on appearing, not on rendering, so the statistics get the family as it is then.
    const family = findFamily(cardController.familyId);
    PageAlbumStat.statFeedCardExpose(index, item, family, userId);
    PageAlbumStat.statMomentFamilyDiff(index, item, family, userId);
    store.dispatch(new CardAppearAction(item));
  };

  return (
    <BaseCard
      item={item}
      buildContent={() => <MomentContent {...props} />}
      shoulRebuild={(old, item) => JSON.stringify(old) !== JSON.stringify(item)}
      appear={appear}
      disappear={(type) => {
        // Behind another app the card stays in its place, and its video plays on afterwards.
        if (type !== 'AppLifecycleState') store.dispatch(new CardDisappearAction(item));
      }}
    />
  );
}
