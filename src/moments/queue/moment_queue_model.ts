import { openDatabase } from '../../platform/database';
import { UploadState } from '../../platform/host_api/upload_channel';
import { wakeLock } from '../../platform/wake_lock';
import { zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';
import { record, text, texts } from '../../toolkit/record';
import type { MediaItem } from '../media/media_item';
import type { MomentItem } from '../media/moment_item';
import { phoneUser } from '../phone_user';
import type { MomentModel } from '../stores/moment_model';
import { runOnce } from '../stores/run_once';
import { MomentQueueItem, MomentQueueItemDetail } from './moment_queue_item';
import { MomentQueueNotifier } from './moment_queue_notifier';
import {
  MomentQueueActiveState,
  MomentUploadState,
  type QueueState,
  SwitchCode,
} from './queue_state';
import {
  getDoneRecordIds,
  getFailedRecordIds,
  getPendingRecordIds,
  getUploadRecords,
} from './upload_units';

const create = `
  CREATE TABLE moment_queue (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    family_id TEXT,
    moment_list TEXT,
    active INTEGER,
    create_time DOUBLE
  )`;

interface QueueRow {
  readonly id: number;
  readonly family_id: string;
  readonly moment_list: string;
  readonly active: MomentQueueActiveState;
  readonly create_time: number;
}

class StoredMomentList extends record({
  momentList: texts('moment_list'),
  earlierRecordIds: texts('earlier_record_ids'),
  uid: text('uid'),
}) {}

interface Options {
  findMomentModel: (familyId: string) => MomentModel | undefined;
  /** Hears of each end of a run, whatever has brought it about. */
  onEnd: (item: MomentQueueItem) => void;
}

/**
 * The families' backup runs: which moments belong to them, and how far they are. The runs in memory
 * are what counts. The file follows, and gets what it has refused with the next change.
 */
export class MomentQueueModel {
  readonly momentQueueNotifier = new MomentQueueNotifier();
  readonly loadFromDatabase = runOnce(() => this.#load());

  /** The newest run of each family, for each user of the phone. */
  readonly #itemsOfUsers = new Map<string, Map<string, MomentQueueItem>>();
  /** The last code of the upload switch for each family. */
  readonly #switchCodes = new Map<string, SwitchCode>();
  #handOverCount = 0;
  readonly #unsavedItems = new Set<MomentQueueItem>();
  #isSaving = false;
  #lastRowId = 0;

  constructor(private readonly options: Options) {
    // The phone then pauses all uploads, and nobody tells a code.
    zqAccountPlugin.changes.subscribe(() => {
      for (const item of [...this.#itemsOfUsers.values()].flatMap((items) => [...items.values()])) {
        wakeLock.disable(getWakeLockName(item.familyId));
        // The next user may change these moments, too.
        item.detail = undefined;
      }
    });
  }

  loadActiveItem(familyId: string) {
    return this.#items.get(familyId);
  }

  /** To be called once a family's moments are read, and again once the runs are. */
  countMoments(familyId: string) {
    const item = this.#items.get(familyId);
    if (!item || item.detail) return;
    this.#getDetail(item);
    this.#checkQueueHasFinish(item);
  }

  /** A moment joins its family's run, or has got new medias there. A failed run goes on with it. */
  addMomentItem({ familyId = '', momentId }: MomentItem) {
    const momentItem = this.#findMoment(familyId, momentId);
    // It has been deleted meanwhile, and nobody would tell of its uploads.
    if (!momentItem) return;
    const item = this.#getOpenItem(familyId);
    if (!item.momentList.includes(momentId)) {
      item.momentList.push(momentId);
      for (const id of getDoneRecordIds(momentItem)) item.earlierRecordIds.add(id);
    }
    const hasFailed = item.active === MomentQueueActiveState.waitFailConfirm;
    item.active = MomentQueueActiveState.processing;
    void this.#save(item);
    this.#getDetail(item).set(momentItem);
    if (hasFailed) this.momentQueueNotifier.onMomentQueueState(item);
    this.#checkQueueHasFinish(item);
  }

  /** A moment has lost medias. */
  updateMomentItem(momentItem: MomentItem) {
    const item = this.#items.get(momentItem.familyId ?? '');
    if (!item?.detail?.uploadInfoMap.has(momentItem.momentId)) return;
    if (item.active === MomentQueueActiveState.finished) return;
    item.detail.set(momentItem);
    this.#checkQueueHasFinish(item);
  }

  deleteMomentItemList(familyId: string, momentItems: readonly MomentItem[]) {
    const item = this.#items.get(familyId);
    if (!item?.detail || item.active === MomentQueueActiveState.finished) return;
    const deleted = new Set(momentItems.map(({ momentId }) => momentId));
    item.momentList = item.momentList.filter((id) => !deleted.has(id));
    for (const id of deleted) item.detail.delete(id);
    void this.#save(item);
    this.#checkQueueHasFinish(item);
  }

  /** No run ends while more moments are being handed over. */
  startUpload() {
    this.#handOverCount++;
  }

  endUpload() {
    this.#handOverCount--;
    for (const item of this.#items.values()) {
      if (item.active !== MomentQueueActiveState.finished) this.#checkQueueHasFinish(item);
    }
  }

  /** The upload of a media, or of its cover, has moved on. */
  updateDetailByUploadState({ familyId = '', momentId }: MomentItem, mediaItem: MediaItem) {
    const item = this.#items.get(familyId);
    const momentItem = this.#findMoment(familyId, momentId);
    const before = item?.detail?.uploadInfoMap.get(momentId);
    // What comes after the last result counts only once the moment is tried again.
    if (!item?.detail || !momentItem || !before || before.finish) return;
    const info = item.detail.set(momentItem);

    const state = mediaItem.uploadInfo?.state;
    const isUploaded = state === UploadState.Uploaded;
    const hasResult = isUploaded || state === UploadState.Failed;
    const notifier = this.momentQueueNotifier;
    if (hasResult) notifier.onMomentMediaUploadResult(momentItem, mediaItem, isUploaded);
    if (info.finish) notifier.onMomentUploadState(momentItem, info.failedCount === 0);
    else if (!hasResult) notifier.onMomentUploadStart(momentItem);

    // After a pause some results may still be on the way.
    if (this.#getSwitchCode(familyId) === SwitchCode.running) {
      wakeLock.enable(getWakeLockName(familyId));
    }
    this.#checkQueueHasFinish(item);
  }

  /** The failed files of a moment are to be uploaded after all. */
  retryActiveMoment(momentItem: MomentItem) {
    this.#retry(momentItem.familyId ?? '', [momentItem]);
  }

  retryActiveItem(familyId: string) {
    this.#retry(familyId, this.currentMomentItemList(familyId));
  }

  /** Takes a code of the upload switch, which also holds for runs to come. */
  setActiveNotifyState(familyId: string, code: SwitchCode) {
    this.#switchCodes.set(familyId, code);
    if (code !== SwitchCode.running) wakeLock.disable(getWakeLockName(familyId));
  }

  isUploading(familyId: string) {
    const item = this.#items.get(familyId);
    return item?.active === MomentQueueActiveState.processing || this.#handOverCount > 0;
  }

  /** The run's state, or while it uploads the last code of the upload switch. */
  currentActiveState(familyId: string): QueueState {
    const { active } = this.#items.get(familyId) ?? { active: MomentQueueActiveState.finished };
    return active === MomentQueueActiveState.processing ? this.#getSwitchCode(familyId) : active;
  }

  /** In percent, or -1 without a run. */
  currentProgress(familyId: string) {
    const { active, detail } = this.#items.get(familyId) ?? {};
    if (!detail) return -1;
    if (active !== MomentQueueActiveState.processing) return 100;
    return detail.totalCount && (detail.totalSuccessCount / detail.totalCount) * 100;
  }

  /** In files: a video is two, as its cover is one. So are all counts of medias but that of videos. */
  currentQueueMediaCount(familyId: string) {
    return this.#items.get(familyId)?.detail?.totalCount ?? 0;
  }

  currentQueueVideoMediaCount(familyId: string) {
    const { earlierRecordIds } = this.#items.get(familyId) ?? {};
    const medias = this.#getMoments(familyId).flatMap(({ medias }) => medias);
    return medias.filter(
      (media) =>
        media.isVideo &&
        phoneUser.brings(media) &&
        !earlierRecordIds?.has(media.uploadInfo?.recordId ?? ''),
    ).length;
  }

  currentQueueImageMediaCount(familyId: string) {
    return this.currentQueueMediaCount(familyId) - 2 * this.currentQueueVideoMediaCount(familyId);
  }

  currentMediaSuccessCount(familyId: string) {
    return this.#items.get(familyId)?.detail?.totalSuccessCount ?? 0;
  }

  currentTotalMomentCount(familyId: string) {
    return this.#items.get(familyId)?.momentList.length ?? 0;
  }

  currentSuccessCount(familyId: string) {
    return this.#getFinishedInfos(familyId).filter(({ failedCount }) => failedCount === 0).length;
  }

  currentFailedCount(familyId: string) {
    return this.#getFinishedInfos(familyId).filter(({ failedCount }) => failedCount > 0).length;
  }

  currentTotalTime(familyId: string) {
    const records = getUploadRecords(this.#getMoments(familyId));
    return records.reduce((sum, { totalTime = 0 }) => sum + totalTime, 0);
  }

  /** Ids of the failed upload records. */
  currentFailList(familyId: string) {
    return getFailedRecordIds(this.#getMoments(familyId));
  }

  /** Ids of the upload records without a result. */
  currentUploadingRecordIdList(familyId: string) {
    if (this.#items.get(familyId)?.active !== MomentQueueActiveState.processing) return [];
    return getPendingRecordIds(this.#getMoments(familyId));
  }

  currentMomentItemList(familyId: string) {
    const item = this.#items.get(familyId);
    return item?.active === MomentQueueActiveState.finished ? [] : this.#getMoments(familyId);
  }

  getMomentItemUploadState({ familyId = '', momentId }: MomentItem) {
    const info = this.#items.get(familyId)?.detail?.uploadInfoMap.get(momentId);
    if (!info) return MomentUploadState.notQueued;
    const { finish, successCount, failedCount } = info;
    if (finish) return failedCount > 0 ? MomentUploadState.failed : MomentUploadState.done;
    const hasBegun = successCount + failedCount > 0;
    return hasBegun ? MomentUploadState.uploading : MomentUploadState.waiting;
  }

  get #items() {
    return this.#getItems(phoneUser.uid);
  }

  #getItems(uid: string) {
    const items = this.#itemsOfUsers.get(uid) ?? new Map<string, MomentQueueItem>();
    this.#itemsOfUsers.set(uid, items);
    return items;
  }

  #getSwitchCode(familyId: string) {
    return this.#switchCodes.get(familyId) ?? SwitchCode.running;
  }

  #findMoment(familyId: string, momentId: string) {
    return this.options.findMomentModel(familyId)?.getMomentItem(momentId);
  }

  #getMoments(familyId: string) {
    const { momentList = [] } = this.#items.get(familyId) ?? {};
    return momentList.flatMap((id) => this.#findMoment(familyId, id) ?? []);
  }

  #getFinishedInfos(familyId: string) {
    const infos = this.#items.get(familyId)?.detail?.uploadInfoMap.values() ?? [];
    return [...infos].filter(({ finish }) => finish);
  }

  /** The family's run, a new one if the last has finished. */
  #getOpenItem(familyId: string) {
    const last = this.#items.get(familyId);
    if (last && last.active !== MomentQueueActiveState.finished) return last;
    const item = new MomentQueueItem(familyId);
    this.#items.set(familyId, item);
    return item;
  }

  #getDetail(item: MomentQueueItem) {
    if (!item.detail) {
      item.detail = new MomentQueueItemDetail(item.earlierRecordIds);
      for (const moment of this.#getMoments(item.familyId)) item.detail.set(moment);
    }
    return item.detail;
  }

  #retry(familyId: string, moments: readonly MomentItem[]) {
    const isFailed = ({ state }: { state?: number }) => state === UploadState.Failed;
    const failed = moments.filter((moment) => getUploadRecords([moment]).some(isFailed));
    for (const moment of failed) {
      for (const record of getUploadRecords([moment]).filter(isFailed))
        record.state = UploadState.Created;
      this.addMomentItem(moment);
    }
    // Where they may not go out yet, a restart must not make them failures again.
    void this.options.findMomentModel(familyId)?.updateMomentList(failed).catch(reportError);
    const item = this.#items.get(familyId);
    if (item && failed.length > 0) this.momentQueueNotifier.onMomentQueueState(item);
  }

  /** Ends a run whose moments have all their results. A failed one that waits for some goes on. */
  #checkQueueHasFinish(item: MomentQueueItem) {
    if (!item.detail || this.#handOverCount > 0) return;
    const { active } = item.detail;
    const isNew = active !== item.active;
    if (isNew) {
      item.active = active;
      void this.#save(item);
    }
    if (active === MomentQueueActiveState.processing && !isNew) return;
    this.momentQueueNotifier.onMomentQueueState(item);
    if (active === MomentQueueActiveState.processing) return;
    wakeLock.disable(getWakeLockName(item.familyId));
    if (isNew) this.options.onEnd(item);
  }

  async #load() {
    const database = await openDatabase('moment_queue', create);
    const [rows, [last]] = await Promise.all([
      database.all<QueueRow>('SELECT * FROM moment_queue WHERE active IN (?, ?) ORDER BY id DESC', [
        MomentQueueActiveState.processing,
        MomentQueueActiveState.waitFailConfirm,
      ]),
      database.all<{ id: number | null }>('SELECT max(id) AS id FROM moment_queue'),
    ]);
    this.#lastRowId = last?.id ?? 0;
    for (const row of rows) {
      try {
        const item = readRow(row);
        const items = this.#getItems(item.uid);
        if (!items.has(item.familyId)) items.set(item.familyId, item);
      } catch (error) {
        // The others are fine.
        reportError(error);
      }
    }
    return database;
  }

  /** Writes in the background. What changes meanwhile is written at once after that. */
  async #save(item: MomentQueueItem) {
    this.#unsavedItems.add(item);
    if (this.#isSaving) return;
    this.#isSaving = true;
    let items: MomentQueueItem[] = [];
    try {
      const database = await this.loadFromDatabase();
      while (this.#unsavedItems.size > 0) {
        items = [...this.#unsavedItems];
        this.#unsavedItems.clear();
        await database.batch(items.map((item) => this.#describe(item)));
      }
    } catch (error) {
      for (const item of items) this.#unsavedItems.add(item);
      reportError(error);
    }
    this.#isSaving = false;
  }

  #describe(item: MomentQueueItem) {
    item.id ??= ++this.#lastRowId;
    const { id, familyId, uid, momentList, active, createTime } = item;
    const earlierRecordIds = [...item.earlierRecordIds];
    const moments = JSON.stringify(StoredMomentList.of({ momentList, earlierRecordIds, uid }));
    return {
      sql: 'INSERT OR REPLACE INTO moment_queue VALUES (?, ?, ?, ?, ?)',
      values: [id, familyId, moments, active, createTime],
    };
  }
}

function readRow({ id, family_id: familyId, moment_list: text, active, create_time }: QueueRow) {
  // Older apps have stored no user.
  const stored = StoredMomentList.fromJson(JSON.parse(text));
  const { momentList = [], earlierRecordIds = [], uid = phoneUser.uid } = stored;
  const item = new MomentQueueItem(familyId, create_time, uid);
  for (const recordId of earlierRecordIds) if (recordId) item.earlierRecordIds.add(recordId);
  const ids = momentList.flatMap((momentId) => momentId ?? []);
  return Object.assign(item, { id, active, momentList: ids });
}

/** Each family has its own, so that the end of one run leaves the others the screen. */
const getWakeLockName = (familyId: string) => `backup of ${familyId}`;
