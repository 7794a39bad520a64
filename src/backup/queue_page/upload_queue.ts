import type { FamilyItem } from '../../family/family_item';
import { isLocalId } from '../../moments/engine/moment_fetcher';
import { MomentManager } from '../../moments/engine/moment_manager';
import { MomentEvent, momentNotifier } from '../../moments/engine/moment_notifier';
import { findMomentModel, momentQueue, openMomentModel } from '../../moments/engine/moment_stores';
import type { MomentItem } from '../../moments/media/moment_item';
import {
  MomentQueueActiveState,
  MomentUploadState,
  SwitchCode,
} from '../../moments/queue/queue_state';
import { getMediaKey } from '../../moments/stores/moment_model';
import { UploadSwitchConfig } from '../../moments/upload/upload_switch_config';
import { ChangeNotifier } from '../../platform/change_notifier';
import { ScanDetectEvent, scanDetectNotifier } from '../../scan/engine/scan_detect_notifier';
import { ScanFlowModel } from '../../scan/engine/scan_flow_model';
import { scanState } from '../../scan/engine/scan_state';
import { ScanOpenHelper } from '../../scan/scan_open_helper';
import { eventBus } from '../../shell/events/event_bus';
import { ULog } from '../../shell/plugins/ulog';
import { Toast } from '../../ui/toast/toast';
import { UploadQueueStat } from './upload_queue_stat';
import { statusByQueueState, type UploadStatus } from './upload_status';

/** How long the row of a moment takes to go once that is uploaded, in milliseconds. */
export const leaveTime = 600;

const log = (text: string) => ULog.i('UploadQueuePage', text);

/** The backup of one family, as its page shows it. Tells whenever something may have changed. */
export class UploadQueue extends ChangeNotifier<void> {
  readonly familyId: string;
  readonly stat: UploadQueueStat;
  status: UploadStatus = 'NOCONTENT';
  /** What waits or is on its way, the newest first. There are none before they are read. */
  moments: readonly MomentItem[] | undefined;
  /** What the last run has uploaded, if it has ended while the page was open. */
  result = { momentCount: 0, photoCount: 0, videoCount: 0 };
  /** Uploaded moments whose rows are about to go. */
  readonly #leaving = new Set<MomentItem>();

  constructor(private readonly family: FamilyItem) {
    super();
    this.familyId = family.familyId ?? '';
    this.stat = new UploadQueueStat(family);
  }

  /** Follows the backup, and the scan that finds moments for it, until the returned function is called. */
  open() {
    const ends = [
      this.#followMoments(),
      this.#followScan(),
      eventBus.on('SDM_EVENT_SCAN_RESULT_HANDLED', () => void this.#readMoments()),
    ];
    log(
      `start initConfiig, [isScanRunning: ${scanState.isScanRunning} , 字段映射： 0,正在上传 1,失败等待确认 2,上传成功结束 3,未连接wifi暂停，仅用于通知 4,无网络连接，仅用于通知 5,正在扫描，仅用于通知 6,处于后台，仅用于通知 7,正在插入moment，仅用于通知`,
    );
    let isOpen = true;
    void openMomentModel(this.familyId).then(() => {
      if (!isOpen) return;
      if (this.#isScanning) log('scan initConfig(), uploadstatus: scanning');
      log(`uploadingQueue initConfig(), curMomentQueueActiveState: ${this.#getQueueState()}`);
      this.#readStatus();
    });
    return () => {
      isOpen = false;
      for (const end of ends) end();
    };
  }

  /** Percent, of the scan or of the run's files. */
  get progress() {
    if (this.status === 'SCANING') return scanState.progress;
    const { active, detail } = momentQueue.loadActiveItem(this.familyId) ?? {};
    if (!detail?.totalCount || active === MomentQueueActiveState.finished) return 0;
    return Math.round((detail.totalSuccessCount / detail.totalCount) * 100);
  }

  get failedCount() {
    return momentQueue.currentFailedCount(this.familyId);
  }

  /** During a scan and while the backup rests all wait. */
  getMomentState(moment: MomentItem) {
    const state = momentQueue.getMomentItemUploadState(moment);
    const isResting = state === MomentUploadState.uploading && this.status !== 'PROCESSING';
    return isResting || scanState.isScanRunning ? MomentUploadState.waiting : state;
  }

  isLeaving(moment: MomentItem) {
    return this.#leaving.has(moment);
  }

  retryAll() {
    MomentManager.retryCurrentMomentQueue(this.familyId);
  }

  retry({ momentId }: MomentItem) {
    MomentManager.retryMomentItem(this.familyId, momentId);
  }

  allowMobileNetwork() {
    MomentManager.forceMobileUpload(this.familyId);
    this.stat.statResume('manul');
  }

  async stop() {
    const { status } = this;
    if (await MomentManager.discardCurrentMomentQueue(this.familyId)) {
      this.stat.statStop(status);
      await this.#readMoments();
    } else Toast.show('暂时无法停止备份，请稍后再试');
  }

  get #isScanning() {
    return scanState.isScanRunning && scanState.familyItem?.familyId === this.familyId;
  }

  #followMoments() {
    return momentNotifier.subscribe(({ code, data }) => {
      if (scanState.isScanRunning) return;
      const { ON_MOMENT_QUEUE_STATE, ON_MOMENT_UPLOAD_STATE, ON_MOMENT_MEDIA_UPLOAD_STATE } =
        MomentEvent;
      if (code === ON_MOMENT_QUEUE_STATE && data.familyId === this.familyId) {
        this.#readStatus({ isNotice: true });
      }
      if (code !== ON_MOMENT_UPLOAD_STATE && code !== ON_MOMENT_MEDIA_UPLOAD_STATE) return;
      const { momentItem, upload_success: isSuccess } = data;
      if (momentItem.familyId !== this.familyId) return;
      if (code === ON_MOMENT_UPLOAD_STATE) {
        log(`ON_MOMENT_UPLOAD_STATE, success: ${isSuccess}`);
        if (isSuccess) this.#letGo(momentItem);
      }
      this.#readStatus();
    });
  }

  #followScan() {
    return scanDetectNotifier.subscribe(({ code, data }) => {
      const isOwn = scanDetectNotifier.familyId === this.familyId;
      if (code === ScanDetectEvent.ON_SCAN_DETECT_START) {
        log('ON_SCAN_DETECT_START');
        this.#readStatus();
      } else if (code === ScanDetectEvent.ON_SCAN_DETECT_FINISH) {
        const { isEmpty, persistMode } = data;
        log(`ON_SCAN_DETECT_FINISH, isEmpty: ${isEmpty}, persistMode: ${persistMode}`);
        // The queue may have nothing new to tell, as without a network.
        this.#readStatus();
        if (!isOwn || isEmpty || !persistMode) return;
        const options = { openUploadPageIfNeed: false, entry: 'auto' };
        void ScanOpenHelper.openScanPage(this.family, options);
      } else if (code === ScanDetectEvent.ON_ITEM_DETECT_FINISH) {
        this.notify();
      } else if (code === ScanDetectEvent.ON_MOMENT_ITEM_READY && isOwn) {
        this.#show([...(this.moments ?? []), data.momentItem]);
      }
    });
  }

  /** `isNotice`: the queue itself tells of it. */
  #readStatus({ isNotice = false } = {}) {
    const state = this.#getQueueState();
    const status = this.#isScanning ? 'SCANING' : statusByQueueState[state];
    if (isNotice && status === 'UPLOADCOMPLETE') this.#readResult();
    if (status !== this.status) {
      log(`updateUploadQueueHeader, status: UploadStatus.${status}, active: ${state}`);
      this.status = status;
      this.stat.statStatus(status);
      void this.#readMoments();
    }
    this.notify();
  }

  /**
   * What the server doesn't know yet belongs to no run. It waits for the same reasons, or for the
   * server.
   */
  #getQueueState() {
    const state = momentQueue.currentActiveState(this.familyId);
    if (state !== MomentQueueActiveState.finished || this.#getUnknownMoments().length === 0)
      return state;
    return UploadSwitchConfig.getSwitchCode(this.familyId) || SwitchCode.inserting;
  }

  #readResult() {
    this.result = {
      momentCount: momentQueue.currentSuccessCount(this.familyId),
      photoCount: momentQueue.currentQueueImageMediaCount(this.familyId),
      videoCount: momentQueue.currentQueueVideoMediaCount(this.familyId),
    };
    const left = (this.moments?.length ?? 0) - this.#leaving.size;
    log(
      `updateSuccessStatus, left momentLength: ${left}, suceess length: ${this.result.momentCount}`,
    );
  }

  /** Open moments that are still to be created on the server. */
  #getUnknownMoments() {
    const moments = findMomentModel(this.familyId)?.getOpenMomentItems() ?? [];
    return moments.filter(({ momentId }) => isLocalId(momentId));
  }

  async #readMoments() {
    const { familyItem, isScanRunning, persistMode } = scanState;
    const hasFound = familyItem?.familyId === this.familyId && (isScanRunning || persistMode);
    const found = hasFound ? await ScanFlowModel.getMomentItems(this.familyId) : [];
    const queued = momentQueue.currentMomentItemList(this.familyId);
    const taken = [...queued, ...this.#getUnknownMoments()];
    // The backup may work on copies, to which the server has given other ids.
    const keys = new Set(taken.flatMap(({ medias }) => medias.map(getMediaKey)));
    const waiting = found.filter(
      ({ medias }) => !medias.every((media) => keys.has(getMediaKey(media))),
    );
    const isLeft = (moment: MomentItem) =>
      momentQueue.getMomentItemUploadState(moment) !== MomentUploadState.done;
    this.#show([...[...taken, ...waiting].filter(isLeft), ...this.#leaving]);
  }

  /** One that is about to go may have come back with new photos. */
  #show(moments: readonly MomentItem[]) {
    this.moments = [...new Set(moments)].sort((a, b) => (b.momentTime ?? 0) - (a.momentTime ?? 0));
    this.notify();
  }

  /** Takes away the row of a moment that is uploaded. */
  #letGo(moment: MomentItem) {
    const { length = 0 } = this.moments ?? [];
    const index = this.moments?.indexOf(moment) ?? -1;
    log(`uploadingQueue updateMoment(), allMomentLists length: ${length}, success index: ${index}`);
    if (index < 0) return;
    log(`uploadingQueue deleteUser(), delete animation, length: ${length} index: ${index}`);
    this.#leaving.add(moment);
    setTimeout(() => {
      this.#leaving.delete(moment);
      void this.#readMoments();
    }, leaveTime);
  }
}
