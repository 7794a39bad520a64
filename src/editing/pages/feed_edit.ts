import type { FamilyItem } from '../../family/family_item';
import { MomentFetcher } from '../../moments/engine/moment_fetcher';
import { MomentManager } from '../../moments/engine/moment_manager';
import { type FeedItem, MomentStatus } from '../../moments/feed_item';
import { FeedItemWrapper } from '../../moments/published/feed_item_wrapper';
import { ChangeNotifier } from '../../platform/change_notifier';
import { rebaseEdit } from './rebase_edit';

/** A published moment under edit. Tells when there is a newer state of the moment to work on. */
export class FeedEdit extends ChangeNotifier<void> {
  feedItemWrapper: FeedItemWrapper;
  readonly #familyId: string;

  constructor({ familyId = '' }: FamilyItem, moment: FeedItem) {
    super();
    this.#familyId = familyId;
    this.feedItemWrapper = new FeedItemWrapper(familyId, moment, this.#findCopy(moment));
    this.feedItemWrapper.revision = moment.revision;
  }

  /** The moment as the family has it now. */
  fetchMoment() {
    return MomentFetcher.getMoment(this.#familyId, this.feedItemWrapper.momentId ?? '');
  }

  /** Goes on with another state of the moment. What the user has changed stays. */
  rebase(moment: FeedItem) {
    this.feedItemWrapper = rebaseEdit(this.feedItemWrapper, moment, this.#findCopy(moment));
    this.notify();
  }

  /**
   * Saves what the user has changed. If somebody else has changed the moment too, the user goes on with
   * both, and if it is deleted there is nothing left to save.
   */
  async submit(): Promise<'saved' | 'failed' | 'changed' | 'deleted'> {
    if (await this.#send()) return 'saved';
    const moment = await this.fetchMoment();
    if (moment?.status === MomentStatus.deleted) return 'deleted';
    if (!moment || moment.revision === this.feedItemWrapper.revision) return 'failed';
    if (rebaseEdit(this.feedItemWrapper, moment).hasModify) {
      this.rebase(moment);
      return 'changed';
    }
    // It was this very edit, whose answer got lost.
    this.feedItemWrapper.revision = moment.revision;
    return (await this.#send()) ? 'saved' : 'failed';
  }

  #send() {
    return MomentManager.editFeedMoment(this.feedItemWrapper).catch(reportError);
  }

  #findCopy({ id = '' }: FeedItem) {
    return MomentManager.findMomentItem(this.#familyId, id);
  }
}
