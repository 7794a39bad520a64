import type { MomentItem } from '../media/moment_item';
import { phoneUser } from '../phone_user';
import { MomentQueueActiveState } from './queue_state';
import { MomentQueueItemUploadInfo } from './upload_units';

/** One backup run of a family, with what one user of the phone brings. */
export class MomentQueueItem {
  /** Its row, once it has one. */
  id?: number;
  active: MomentQueueActiveState = MomentQueueActiveState.processing;
  /** Ids of moments, in the order in which they have joined. */
  momentList: string[] = [];
  /** Ids of uploads that were done before their moments have joined. They don't count. */
  readonly earlierRecordIds = new Set<string>();
  /** There is none before the family's moments are read. */
  detail?: MomentQueueItemDetail;

  constructor(
    readonly familyId: string,
    readonly createTime = Date.now(),
    readonly uid = phoneUser.uid,
  ) {}
}

/** What a run has uploaded, in files. The totals follow each moment, however many there are. */
export class MomentQueueItemDetail {
  totalCount = 0;
  totalSuccessCount = 0;
  readonly uploadInfoMap = new Map<string, MomentQueueItemUploadInfo>();
  /** Moments without all their results. */
  #pendingCount = 0;

  constructor(private readonly earlierRecordIds: ReadonlySet<string>) {}

  get active() {
    if (this.#pendingCount > 0) return MomentQueueActiveState.processing;
    return this.totalCount === this.totalSuccessCount
      ? MomentQueueActiveState.finished
      : MomentQueueActiveState.waitFailConfirm;
  }

  /** Counts a moment anew. */
  set(moment: MomentItem) {
    this.delete(moment.momentId);
    const info = new MomentQueueItemUploadInfo(moment, this.earlierRecordIds);
    this.uploadInfoMap.set(moment.momentId, info);
    this.#add(info, 1);
    return info;
  }

  delete(momentId: string) {
    const info = this.uploadInfoMap.get(momentId);
    if (info && this.uploadInfoMap.delete(momentId)) this.#add(info, -1);
  }

  #add({ unitCount, successCount, finish }: MomentQueueItemUploadInfo, sign: 1 | -1) {
    this.totalCount += sign * unitCount;
    this.totalSuccessCount += sign * successCount;
    if (!finish) this.#pendingCount += sign;
  }
}
