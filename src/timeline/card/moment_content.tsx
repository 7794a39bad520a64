/*
 * Connects a moment's view to the timeline: it supplies the media grid, the menu and the handlers
 * that feed the statistics. `BaseMomentContent` does the drawing, the liking and the commenting,
 * and calls back here at the points worth counting. The store is watched for the right to edit
 * alone; everything else is read from it when a handler needs it.
 */
import { PlayNextAction } from '../../album_state/album_actions';
import { FeedsStoreInstance } from '../../album_state/feeds_store_instance';
import { PageAlbumStat } from '../../album_state/page_album_stat';
import { ConfigManger } from '../../feed/config_manger';
import { MomentFlowGrid } from '../../interactions/media_grid/moment_flow_grid';
import type { FeedItem } from '../../moments/feed_item';
import { canEditMoment } from '../../moments/published/can_edit_moment';
import { clipboard } from '../../platform/clipboard';
import { useChanges } from '../../toolkit/use_changes';
import { BottomSheetModal } from '../../ui/dialog/bottom_sheet_modal';
import { Toast } from '../../ui/toast/toast';
import { findFamily } from '../list/use_family';
import { BaseMomentContent } from './base_moment_content';
import { deleteMoment } from './delete_moment';
import { editMoment } from './edit_moment';
import type { MomentCardController } from './moment_card_controller';

export interface MomentContentProps {
  item: FeedItem;
  /** The card's place in the timeline, for the statistics. */
  index: number;
  userId: string;
  cardController: MomentCardController;
}

/** What a card of the timeline shows of its moment. */
export function MomentContent({ item, index, userId, cardController }: MomentContentProps) {
  const store = FeedsStoreInstance.getStore();
  // A function and not a value, because a change in the family that leaves the rights alone
  // doesn't render the card again. A value kept from the last render could be out of date by the
  // time of a tap.
  const getFamily = () => findFamily(cardController.familyId);
  // Of all that the store has, only the user's rights change what the card shows.
  const canEdit = useChanges(store, () => canEditMoment(getFamily(), item, userId));

  // The choice is counted even if the family can't be found, but the editor opens only with one.
  const edit = () => {
    const family = getFamily();
    PageAlbumStat.statFeedCardMenuEdit(index, item, family);
    if (family) void editMoment(item, family);
  };
  const remove = () => {
    // This merely opens the dialog that asks once more, so the statistics below count the choice
    // in the menu and not a deletion.
    deleteMoment(item);
    PageAlbumStat.statFeedCardMenuDelete(index, item, getFamily());
  };
  const showMenu = () =>
    BottomSheetModal.showMenu([
      { title: '编辑', callback: edit },
      { title: '删除', callback: remove },
    ]);

  /** For whoever looks into a fault of the album. */
  const copyState = () => {
    const { status, dataSource, id, familyId } = item;
    // Both family ids are written out, the moment's own and that of the timeline, so that a
    // difference between them can be seen.
    const text = `[To剪贴板]当前Moment发布状态:${status}\n数据来源：${dataSource}\nitemId：${id}\nitemFamily:${familyId}\nfeedFamily:${cardController.familyId}`;
    // It can be read all the same.
    clipboard.writeText(text).catch(console.info);
    Toast.showNative(text);
    PageAlbumStat.statMomentAvatarLongPress(item, cardController.familyId, userId);
  };

  return (
    <BaseMomentContent
      feedItem={item}
      userId={userId}
      getFamily={getFamily}
      maxLines={5}
      grid={
        <MomentFlowGrid
          familyItem={getFamily()}
          feedItem={item}
          currentUserId={userId}
          isPlayingFloatingVideo={(media) => {
            // Read at the time of the call, without watching the store. Both the moment and the
            // position must match: if item 'm' plays at index 2, its medium 1 gives false, and so
            // does medium 2 of another moment.
            const { playingItem, playingIndex } = store.state;
            return playingItem?.id === item.id && playingIndex === media;
          }}
          onPlayNext={() => store.dispatch(new PlayNextAction())}
          needRemindCount
          pageName="flow"
          onMediaTap={({ isVideo }, isMore) =>
            PageAlbumStat.statFeedCardMediaClick(index, item, getFamily(), userId, isVideo, isMore)
          }
        />
      }
      onTap={() => ConfigManger.bizApi?.openUrl(item, { params: { familyId: item.familyId } })}
      onMenuClick={canEdit ? showMenu : undefined}
      onTitleLongPress={copyState}
      onLike={(isLiked) => PageAlbumStat.statFeedCardFooterLike(index, item, getFamily(), isLiked)}
      onComment={() => PageAlbumStat.statFeedCardFooterComment(index, item, getFamily())}
      onCommentSent={(answered) => {
        // `answered` is the comment being replied to. The comment button passes none, so its
        // comments are counted as new ones.
        if (answered) PageAlbumStat.statFeedCardCommentReply(index, item, getFamily());
        else PageAlbumStat.statFeedCardCommentDialogSend(index, item, getFamily());
      }}
      onShare={() => PageAlbumStat.statFeedCardFooterShare(index, item, getFamily())}
    />
  );
}
