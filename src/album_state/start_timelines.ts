import { FamilyModel } from '../family/family_model';
import { getFamily, getFamilyIds } from '../family/get_families';
import { MediaInfo } from '../feed/base_item';
import { CommentManager } from '../interactions/comments/comment_manager';
import {
  CommentEvent,
  type Interactives,
  type LikeType,
} from '../interactions/comments/comment_notifier';
import { applyTap, findLikers } from '../interactions/comments/likers';
import { historyTaps } from '../interactions/history/history_taps';
import { MomentControllerManager } from '../moments/cards/moment_controller_manager';
import { MomentEvent, momentNotifier } from '../moments/engine/moment_notifier';
import type { MomentItem } from '../moments/media/moment_item';
import { eventBus } from '../shell/events/event_bus';
import { zqAccountPlugin } from '../shell/plugins/zq_account_plugin';
import { loadCode } from '../toolkit/load_code';
import { PageAlbumStat } from './page_album_stat';

/**
 * To be called once, before the first timeline. From then on likes, comments, finished backups and how
 * the family calls somebody reach its cards, whether a list shows them or only the cache has them.
 */
export function startTimelines() {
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

  historyTaps.report = (moment, family, { isVideo }, isMore) =>
    PageAlbumStat.statFeedCardMediaClick(0, moment, family, '', isVideo, isMore);

  // Another call-name or picture stands on every card of a member.
  eventBus.on('EVENT_VOG_INVITATION_ROLE_TYPE_CHANGE', outdateCards);
  zqAccountPlugin.onAccountUserInfoRefresh(outdateCards);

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

function outdateCards() {
  for (const familyId of getFamilyIds(FamilyModel.lastFamilies)) {
    void MomentControllerManager.outdate(familyId);
  }
}

async function followBackups() {
  const [{ MessageCenterUploadListener }, { MomentManager }] = await Promise.all([
    loadCode(() => import('../interactions/messages/message_center_upload_listener')),
    loadCode(() => import('../moments/engine/moment_manager')),
  ]);
  MessageCenterUploadListener.messageUploadNotifier.subscribe(async ({ data: { item } }) => {
    const { familyId, momentList } = item;
    const [first, second, third] = await MomentControllerManager.getCacheItems(familyId);
    if (!first || !second || !third || momentList.includes(second.id ?? '')) return;
    const isBelow = (id: string) => {
      const { momentTime = 0 } = MomentManager.findMomentItem(familyId, id) ?? {};
      // Newer ones come on top once the user is back there.
      return id !== first.id && momentTime <= (first.publishTime ?? 0);
    };
    const count = momentList.filter(isBelow).length;
    if (count > 0) MessageCenterUploadListener.showSuccessItem(item, count);
  });
}
