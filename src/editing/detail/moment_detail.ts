import type { FamilyItem } from '../../family/family_item';
import { FamilyService } from '../../family/family_service';
import { MediaInfo } from '../../feed/base_item';
import { CommentManager } from '../../interactions/comments/comment_manager';
import { CommentEvent } from '../../interactions/comments/comment_notifier';
import { applyTap, findLikers } from '../../interactions/comments/likers';
import { MomentControllerManager } from '../../moments/cards/moment_controller_manager';
import { MomentFetcher } from '../../moments/engine/moment_fetcher';
import { MomentEvent, momentNotifier } from '../../moments/engine/moment_notifier';
import { type FeedItem, MomentStatus } from '../../moments/feed_item';
import { canEditMoment } from '../../moments/published/can_edit_moment';
import { ChangeNotifier } from '../../platform/change_notifier';
import { zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';
import { appRouter } from '../../shell/router/router';
import { commentMoment, likeMoment } from '../../timeline/card/moment_actions';
import { findFamily } from '../../timeline/list/use_family';
import { LatestRun } from '../../toolkit/latest_run';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import type { Route } from '../../toolkit/navigator/route';
import { Toast } from '../../ui/toast/toast';
import { hasLeftFamily } from '../has_left_family';
import { PageDetailStat } from './page_detail_stat';

interface MomentDetailState {
  readonly status: 'opening' | 'loading' | 'shown' | 'deleted' | 'failed' | 'foreign';
  readonly userId: string;
  readonly family?: FamilyItem;
  readonly moment?: FeedItem;
  /** The comment that the next one answers, if the moment has it. */
  readonly commentId: string;
}

/** The pages on which moments are written and changed. */
const editorName = /^\/flarn\/(moment|feeds)EditPage/;

/** One published moment as its own page shows it. Tells whenever its state is another one. */
export class MomentDetail extends ChangeNotifier<void> {
  state: MomentDetailState;
  readonly #loads = new LatestRun();

  constructor(
    private readonly route: Route,
    readonly familyId: string,
    readonly momentId: string,
    commentId = '',
  ) {
    super();
    this.state = { status: 'opening', userId: '', commentId };
    PageDetailStat.updatePublicParams(familyId, momentId);
  }

  get canEdit() {
    const { status, family, moment, userId } = this.state;
    return status === 'shown' && moment !== undefined && canEditMoment(family, moment, userId);
  }

  get isLiked() {
    const { moment, userId } = this.state;
    return findLikers(moment?.interactives).some(({ id }) => id === userId);
  }

  get answered() {
    const { moment, commentId } = this.state;
    if (!commentId) return undefined;
    return moment?.comments?.find((comment) => comment?.commentId === commentId) ?? undefined;
  }

  /** Loads the moment and follows it until the returned function is called. */
  open() {
    const ends = [this.#followTalk(), this.#followMoment(), () => this.#loads.end()];
    void this.load();
    return () => {
      for (const end of ends) end();
    };
  }

  /** Finds the family and the moment, also for another try. */
  async load() {
    const run = this.#loads.start();
    const account = await zqAccountPlugin.currentAccountInfo().catch(console.info);
    const family = findFamily(this.familyId) ?? (await this.#fetchFamily(run));
    if (run.aborted) return;
    this.#set({ userId: account?.uid ?? '', family });
    if (!family) return this.#fail(run);
    PageDetailStat.updatePublicParams(this.familyId, this.momentId, family);
    const { familyId, momentId } = this;
    const card = await MomentControllerManager.getCard(familyId, momentId).catch(reportError);
    if (run.aborted) return;
    if (card) this.#show(card);
    else this.#set({ status: 'loading' });
    await this.#fetchMoment(run);
  }

  async like() {
    const { state, isLiked } = this;
    if (!state.moment) return;
    PageDetailStat.statLikeBtnClick(isLiked);
    await likeMoment(state.moment, isLiked);
  }

  async comment() {
    const { moment } = this.state;
    if (!moment) return;
    PageDetailStat.statInputClick();
    const code = await commentMoment(moment, this.answered);
    if (code === undefined) return;
    if (code === 0) this.#set({ commentId: '' });
    await this.#fetchMoment();
  }

  async #fetchFamily(run: AbortSignal) {
    if (!run.aborted) this.#set({ status: 'loading' });
    return (await FamilyService.getFamily(this.familyId).catch(reportError)) ?? undefined;
  }

  async #fetchMoment(run = this.#loads.start()) {
    const moment = await MomentFetcher.getMoment(this.familyId, this.momentId).catch(reportError);
    if (run.aborted) return;
    // An older moment is better than none.
    if (!moment && !this.state.moment) return this.#fail(run);
    this.#loads.end();
    if (!moment) return;
    this.#show(moment);
    // The timeline's card may not know yet what others have said.
    void MomentControllerManager.updateCard(this.familyId, moment).catch(reportError);
  }

  async #fail(run: AbortSignal) {
    this.#set({ status: 'failed' });
    if ((await hasLeftFamily(this.familyId)) && !run.aborted) this.#set({ status: 'foreign' });
  }

  #followTalk() {
    return CommentManager.commentNotifier.subscribe(({ code, data }) => {
      const { moment, userId, family } = this.state;
      if (code === CommentEvent.ON_UNREAD_UPDATE || !moment) return;
      const { familyId, momentId } = data.momentItem;
      if (familyId !== this.familyId || momentId !== this.momentId) return;
      const changed = moment.clone();
      if (code === CommentEvent.ON_LIKE_UPDATE) changed.interactives = data.interactives;
      else if (code === CommentEvent.ON_COMMENT_UPDATE) changed.comments = data.comments;
      else {
        const user = MediaInfo.of({ id: userId, name: family?.nickname });
        changed.insertLikeList(applyTap(findLikers(data.interactives), user, data.type));
      }
      this.#set({ moment: changed });
      // What is just being loaded may not know of it.
      const isTold = code !== CommentEvent.ON_BEFORE_LIKE_UPDATE;
      if (isTold && !this.#loads.signal.aborted) void this.#fetchMoment();
    });
  }

  #followMoment() {
    return momentNotifier.subscribe(({ code, data }) => {
      const isEdit = code === MomentEvent.ON_MOMENT_EDIT;
      const isDeletion = code === MomentEvent.ON_MOMENT_DELETE;
      if (!this.state.moment || !(isEdit || isDeletion) || data.familyId !== this.familyId) return;
      if (isEdit && data.feedItem.id === this.momentId) {
        this.#show(data.feedItem);
        void this.#fetchMoment();
      }
      if (isDeletion && data.momentId === this.momentId) void this.#leave();
    });
  }

  /** Goes home, but never takes an editor along: what is written there is nowhere else. */
  async #leave() {
    const editor = appNavigator.layers.find(
      ({ isOpen, name = '' }) => isOpen && editorName.test(name),
    );
    if (editor) {
      this.#set({ status: 'deleted' });
      await editor.result;
    } else {
      // Who has deleted it here hears of that right after.
      Toast.show('此记录已被删除');
    }
    if (this.route.isOpen) appRouter.popUntil('/');
  }

  #show(moment: FeedItem) {
    this.#set({ moment, status: moment.status === MomentStatus.deleted ? 'deleted' : 'shown' });
  }

  #set(change: Partial<MomentDetailState>) {
    this.state = { ...this.state, ...change };
    this.notify();
  }
}
