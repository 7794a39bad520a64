import { FamilyModel } from '../family/family_model';
import { getFamily } from '../family/get_families';
import { MediaInfo } from '../feed/base_item';
import { CommentManager } from '../interactions/comments/comment_manager';
import {
  CommentEvent,
  type Interactives,
  type LikeType,
} from '../interactions/comments/comment_notifier';
import { applyTap, findLikers } from '../interactions/comments/likers';
import { MomentControllerManager } from '../moments/cards/moment_controller_manager';
import { MomentEvent, momentNotifier } from '../moments/engine/moment_notifier';
import type { MomentItem } from '../moments/media/moment_item';
import type { MomentQueueItem } from '../moments/queue/moment_queue_item';
import { ScanDetectStartUp } from '../moments/scan_detect_start_up';
import { loadCode } from '../toolkit/load_code';

/**
 * To be called once, before the first timeline. From then on likes, comments and finished backups reach
 * the cards of their family, whether a list shows them or only the cache has them.
 */
export function startTimelines() {
  ScanDetectStartUp.initMomentFeed();

  CommentManager.commentNotifier.subscribe(({ code, data }) => {
    if (code === CommentEvent.ON_UNREAD_UPDATE) return;
    const { familyId = '', momentId } = data.momentItem;
    if (code === CommentEvent.ON_LIKE_UPDATE) {
      const likers = findLikers(data.interactives);
      void MomentControllerManager.updateLikeList(familyId, momentId, likers);
    } else if (code === CommentEvent.ON_COMMENT_UPDATE) {
      const comments = data.comments.filter((comment) => comment !== null);
      void MomentControllerManager.updateCommentList(familyId, momentId, comments);
    } else void showTap(data.momentItem, data.interactives, data.type);
  });

  // Backups run only once the engine does, whose code comes late.
  const stopWaiting = momentNotifier.subscribe(({ code }) => {
    if (code !== MomentEvent.ON_INIT_FINISH) return;
    stopWaiting();
    void followBackups();
  });
}

/** Shows a like, or takes it back, before the server knows of it. */
async function showTap(moment: MomentItem, interactives: Interactives | undefined, type: LikeType) {
  const { familyId = '', momentId } = moment;
  const { uid } = await FamilyModel.quickGetCurrAccountInfo();
  const name = getFamily(FamilyModel.lastFamilies, familyId)?.nickname;
  const likers = applyTap(findLikers(interactives), MediaInfo.of({ id: uid, name }), type);
  await MomentControllerManager.updateLikeList(familyId, momentId, likers, { needSave: false });
}

async function followBackups() {
  const { MessageCenterUploadListener } = await loadCode(
    () => import('../interactions/messages/message_center_upload_listener'),
  );
  MessageCenterUploadListener.messageUploadNotifier.subscribe(async ({ data: { item } }) => {
    const count = await countEarlier(item);
    if (count > 0) MessageCenterUploadListener.showSuccessItem(item, count);
  });
}

/** How many moments of a backup the user doesn't see at the top of the timeline. */
async function countEarlier({ familyId, momentList }: MomentQueueItem) {
  const cards = await MomentControllerManager.getCacheItems(familyId);
  if (cards.length < 3) return 0;
  const [isFirst, isSecond] = cards.slice(0, 2).map(({ id = '' }) => momentList.includes(id));
  if (isFirst) return isSecond ? 0 : momentList.length - 1;
  return isSecond ? 0 : momentList.length;
}
