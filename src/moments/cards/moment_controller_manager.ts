import type { BaseItem, Comment, MediaInfo } from '../../feed/base_item';
import { deletedIds } from '../../feed/deleted_ids';
import { FeedsDB } from '../../feed/feeds_db';
import type { FeedController } from '../../feed/list/feed_controller';
import { outdateItems } from '../../feed/outdate_items';
import { ChangeNotifier } from '../../platform/change_notifier';
import { ULog } from '../../shell/plugins/ulog';
import { FeedItem, MomentStatus } from '../feed_item';
import { ScanDetectStartUp } from '../scan_detect_start_up';

interface SaveOptions {
  /** Whether the cache is to know of it, too. */
  needSave?: boolean;
}

/**
 * The cards of each family's timeline, for whoever changes them from outside. A list that shows them
 * gets the change. Without one the cache does, which the next list begins with.
 */
class TimelineCards {
  /** Tells of moments that were to be shown though the server has deleted them. */
  readonly deletedMoments = new ChangeNotifier<{ card: FeedItem; option: 'insert' | 'update' }>();

  readonly #controllers = new Map<string, FeedController>();

  /** The family's list takes the changes until the returned function is called. */
  addFeedController(familyId: string, controller: FeedController) {
    this.#controllers.set(familyId, controller);
    return () => {
      if (this.#controllers.get(familyId) === controller) this.#controllers.delete(familyId);
    };
  }

  /** What the phone has of the timeline, the highest rank first. */
  async getCacheItems(familyId: string): Promise<FeedItem[]> {
    const controller = this.#findOpen(familyId);
    const items = controller
      ? await new Promise(controller.getItems.bind(controller))
      : await FeedsDB.findBaseItemsById(familyId);
    return items.filter((item) => item instanceof FeedItem);
  }

  async getTopItem(familyId: string): Promise<FeedItem | undefined> {
    return (await this.getCacheItems(familyId))[0];
  }

  async getCard(familyId: string, momentId: string): Promise<FeedItem | undefined> {
    return (await this.getCacheItems(familyId)).find(({ id }) => id === momentId);
  }

  /** Puts cards in at their places. However many they are, the cache is written once. */
  async insertCard(familyId: string, cards: readonly FeedItem[]): Promise<void> {
    const alive = cards.filter((card) => this.#isAlive(card, 'insert'));
    if (alive.length > 0) await this.#put(familyId, alive, 'insert');
  }

  /** Replaces a card, which may move. One that isn't there comes in only if it is asked for. */
  async updateCard(familyId: string, card: FeedItem, { needInsert = false } = {}): Promise<void> {
    const isThere = Boolean(await this.getCard(familyId, card.id ?? ''));
    // Asked last, since a list may have had to read its cache first.
    if (!this.#isAlive(card, 'update')) return;
    if (isThere) await this.#put(familyId, [card], 'update');
    else if (needInsert) await this.#put(familyId, [card], 'insert');
  }

  /** Takes out deleted moments. No answer that is still under way brings them back. */
  async deleteCard(familyId: string, momentIds: readonly string[], source = ''): Promise<void> {
    for (const id of momentIds) deletedIds.add(id);
    await this.removeCard(familyId, momentIds, source);
  }

  /** Takes out moments that have moved to where the cards don't reach. The cache is written once. */
  async removeCard(familyId: string, momentIds: readonly string[], source: string): Promise<void> {
    if (momentIds.length === 0) return;
    const controller = this.#findOpen(familyId);
    if (controller) {
      const last = momentIds.at(-1);
      for (const id of momentIds) controller.deleteCard(id, { needSave: id === last });
    } else {
      const removed = new Set<string | undefined>(momentIds);
      await FeedsDB.changeItems(familyId, (items) => items.filter(({ id }) => !removed.has(id)));
    }
    const isKnown = this.#controllers.has(familyId);
    for (const id of momentIds) {
      log(`deleteCard() [${source}] [${isKnown}] [${familyId}] [${id}]`);
    }
  }

  async updateLikeList(
    familyId: string,
    momentId: string,
    likers: MediaInfo[],
    { needSave = true }: SaveOptions = {},
  ): Promise<void> {
    const controller = this.#findOpen(familyId);
    if (controller) controller.updateLikeList(momentId, likers, { needSave });
    else if (needSave) {
      await this.#changeCached(familyId, momentId, (card) => card.insertLikeList(likers));
    }
  }

  async updateCommentList(
    familyId: string,
    momentId: string,
    comments: Comment[],
    { needSave = true }: SaveOptions = {},
  ): Promise<void> {
    const controller = this.#findOpen(familyId);
    if (controller) controller.updateCommentList(momentId, comments, { needSave });
    else if (needSave) {
      await this.#changeCached(familyId, momentId, (card) => Object.assign(card, { comments }));
    }
  }

  /** Loads the timeline anew from its top, now or when it is shown next. */
  async requestCleanData(familyId: string): Promise<void> {
    const controller = this.#findOpen(familyId);
    if (!controller) return FeedsDB.deleteAllById(familyId);
    log(`requestCleanData() [true] [${familyId}]`);
    controller.refreshByCustomParameters({ rank: '0', include_rank: '1' });
  }

  /** There are moments above the cards. The list quietly asks for them, now or when it next opens. */
  async outdate(familyId: string): Promise<void> {
    const controller = this.#findOpen(familyId);
    if (controller) controller.outdate();
    else await FeedsDB.changeItems(familyId, outdateItems);
  }

  /** There is something new: what a list is just loading may be older, and an empty one shows nothing. */
  catchUp(familyId: string) {
    this.#findOpen(familyId)?.catchUp();
  }

  #findOpen(familyId: string) {
    const controller = this.#controllers.get(familyId);
    return controller?.isAttach ? controller : undefined;
  }

  #isAlive(card: FeedItem, option: 'insert' | 'update') {
    const isDeleted = card.status === MomentStatus.deleted;
    if (isDeleted) this.deletedMoments.notify({ card, option });
    return !isDeleted && !deletedIds.has(card.id ?? '');
  }

  async #put(familyId: string, cards: readonly FeedItem[], option: 'insert' | 'update') {
    const controller = this.#findOpen(familyId);
    const way = `_${option === 'insert' ? 'A' : 'U'}_${controller ? 'MM' : 'DB'}`;
    for (const card of cards) card.dataSource = (card.dataSource ?? '') + way;
    if (controller) controller.insertCard(cards, 0, { needSave: true });
    else await FeedsDB.changeItems(familyId, (items) => merge(items, cards));
    for (const { id, rank, dataSource } of cards) {
      log(`${option}Card() [${dataSource}] [${familyId}] id:[${id}] rank:[${rank ?? null}]`);
    }
  }

  #changeCached(familyId: string, momentId: string, change: (card: BaseItem) => void) {
    return FeedsDB.changeItems(familyId, (items) => {
      const index = items.findIndex(({ id }) => id === momentId);
      const card = items[index]?.clone();
      if (!card) return items;
      change(card);
      return items.with(index, card);
    });
  }
}

/** Cards in their order, the added ones in place of their older copies. */
function merge(items: readonly BaseItem[], added: readonly FeedItem[]) {
  const ids = new Set(added.map(({ id }) => id));
  const others = items.filter(({ id }) => !ids.has(id));
  return [...others, ...added].toSorted(FeedItem.itemCompareTo);
}

function log(text: string) {
  ULog.i('MomentControllerManager', `MomentController.${text}`);
}

// The host can open a page that reads them before the album is there.
ScanDetectStartUp.initMomentFeed();

export const MomentControllerManager = new TimelineCards();
