import type { FamilyItem } from '../../family/family_item';
import { lastScanType, ScanType } from '../../moments/engine/last_scan_type';
import { MomentManager } from '../../moments/engine/moment_manager';
import type { MediaItem } from '../../moments/media/media_item';
import type { MomentItem } from '../../moments/media/moment_item';
import { UploadSwitchConfig } from '../../moments/upload/upload_switch_config';
import { device } from '../../platform/device';
import { wakeLock } from '../../platform/wake_lock';
import { eventBus } from '../../shell/events/event_bus';
import { Toast } from '../../ui/toast/toast';
import { DetectConfig } from '../detect_config';
import { DetectSwitcher } from '../detect_switcher';
import { ScanDetectStats } from '../stats/scan_detect_stats';
import { BabyFinder } from './baby_finder';
import { findKnownMedias } from './find_known_medias';
import { HandOver } from './hand_over';
import { mediaCache } from './media_cache';
import type { MediaPages } from './media_pages';
import { MomentGroups } from './moment_groups';
import { listMedias, type ScanPlan } from './plan_scan';
import { ResumePoint } from './resume_point';
import { scanDetectNotifier } from './scan_detect_notifier';
import { ScanFlowModel } from './scan_flow_model';
import { scanState } from './scan_state';
import { scanTimes } from './scan_times';
import { WorkTime } from './work_time';

/** A first scan ends early with more moments than that, or after that many milliseconds. */
const earlyMomentCount = 15;
const earlyTime = 60_000;

/** The newest run that uploads have to wait for. */
let pausingRun: ScanRun | undefined;

/** From the second scan on uploads go on whenever the backup has all that was found so far. */
let hasScanned = false;

/** One scan of the gallery for the children of a family. */
export class ScanRun {
  readonly #familyId: string;
  readonly #isTest: boolean;
  readonly #isFirst: boolean;
  /** Whether what is found waits for the user. */
  readonly #persistMode: boolean;
  readonly #pages: MediaPages;
  readonly #groups: MomentGroups;
  readonly #handOver: HandOver;
  readonly #resumePoint: ResumePoint;
  readonly #workTime = new WorkTime();
  #finishCount = 0;
  #hasBabies = false;
  #endsEarly = false;
  #isOver = false;
  /** Why results can't be stored. */
  #failure: unknown;

  constructor(
    private readonly family: FamilyItem,
    private readonly plan: ScanPlan,
    /** Its end is that of the run, as if the app was closed. */
    private readonly login: AbortSignal,
    /** Whether the user has asked for it, and is to hear if it finds nothing. */
    private readonly isWanted: boolean,
  ) {
    const { scanType, startTime, endTime } = plan;
    this.#familyId = family.familyId ?? '';
    this.#isTest = scanType === undefined;
    this.#isFirst = scanType === ScanType.firstScan;
    this.#persistMode = !this.#isTest && !this.#isFirst && startTime > endTime;
    this.#pages = listMedias(plan);
    this.#groups = new MomentGroups(this.#familyId);
    this.#resumePoint = new ResumePoint(this.#familyId, this.#pages.medias, endTime);
    this.#handOver = new HandOver(this.#familyId, (settled) => {
      this.#settle(settled);
      if (this.#isOver || hasScanned) this.#endPause();
    });
  }

  /** Never fails: what is unsettled then is left to the next scan. */
  async run() {
    this.#begin();
    let isBroken = false;
    try {
      await this.#scan();
    } catch (error) {
      isBroken = true;
      if (!this.login.aborted) reportError(error);
    }
    if (!this.login.aborted) this.#end(isBroken);
  }

  #begin() {
    Object.assign(scanState, {
      isScanRunning: true,
      familyItem: this.family,
      persistMode: this.#persistMode,
      progress: 0,
      momentCount: 0,
      doneReason: 'maxamount',
      dateItems: this.#groups.dateItems,
    });
    DetectSwitcher.reset();
    ScanFlowModel.scanningReset(this.#familyId);
    scanDetectNotifier.onScanDetectStart(this.#familyId);
    if (device.isIos) mediaCache.reset();
    mediaCache.init();
    pausingRun = this;
    UploadSwitchConfig.scanDetectStart();
    wakeLock.enable('scan');
    this.login.addEventListener('abort', this.#giveUp);
  }

  readonly #giveUp = () => {
    this.#release();
    this.#resumeUploads();
  };

  async #scan() {
    const { startTime, endTime, scanType } = this.plan;
    if (startTime <= endTime) return;
    if (scanType) {
      if (!scanTimes.getLastScanStartTime(this.#familyId)) {
        scanTimes.setFirstScanStartTime(this.#familyId, startTime);
      }
      lastScanType.set(this.#familyId, scanType);
    }
    const count = await this.#pages.count();
    this.#check();
    if (count > 0) await this.#scanMedias(count);
  }

  async #scanMedias(count: number) {
    const { startTime, endTime } = this.plan;
    Object.assign(scanState, { detectStartDate: startTime, detectEndDate: endTime });
    if (!this.#isTest) this.#resumePoint.begin(startTime);
    void ScanDetectStats.scanStart(count);
    await ScanFlowModel.scanningStart(this.#familyId, {
      persistMode: this.#persistMode,
      clear: !this.#isTest,
    });
    const isKnown = await findKnownMedias(this.#familyId);
    this.#check();

    const finder = new BabyFinder(
      this.family,
      this.#pages,
      (media) => !this.#isTest && isKnown(media),
      (medias) => this.#settle(medias),
    );
    // Whoever waits for a page hears of its failure.
    this.#pages.load().catch(() => {});
    for await (const media of finder.lookAtAll()) {
      this.#check();
      this.#takeMedia(media);
      if (this.#endsEarly) break;
    }
    this.#check();
  }

  /** To be called after each wait. */
  #check() {
    this.login.throwIfAborted();
    if (this.#failure) throw this.#failure;
  }

  #takeMedia(media: MediaItem) {
    this.#finishCount++;
    eventBus.emit('SDM_EVENT_END_DETECT', media);
    if (this.#isFirst) this.#endEarlyIfEnough();
    const progress = Math.ceil((this.#finishCount * 100) / this.#pages.total);
    scanState.progress = this.#endsEarly ? 100 : progress;
    scanDetectNotifier.onItemDetectFinish(media, scanState.progress);
    if (scanState.progress < 100) ScanDetectStats.trySaveScanDoneInfo();
    if (!media.isBaby) return;
    this.#hasBabies = true;
    const complete = this.#groups.add(media);
    if (complete) this.#takeMoment(complete);
    scanState.lastMediaItem = media;
  }

  /** The user of a new family waits for it. The next scan goes on from there. */
  #endEarlyIfEnough() {
    if (scanState.momentCount > earlyMomentCount) scanState.doneReason = 'mo';
    else if (this.#workTime.measure() > earlyTime) scanState.doneReason = 'minute';
    else return;
    this.#endsEarly = true;
  }

  #takeMoment(moment: MomentItem) {
    void this.#store(moment);
    scanDetectNotifier.onMomentItemReady(moment);
    scanState.momentCount++;
    if (scanState.momentCount === 1) void ScanDetectStats.scan1Mo(moment);
    if (this.#isTest ? DetectConfig.uploadMode : !this.#persistMode) this.#handOver.add(moment);
  }

  async #store(moment: MomentItem) {
    const medias = [...moment.medias];
    try {
      await ScanFlowModel.insertMoment(this.#familyId, moment, this.#groups.dateItems);
      if (this.#persistMode) this.#settle(medias);
    } catch (error) {
      this.#failure = error;
      if (this.#isOver) reportError(error);
    }
  }

  #settle(medias: readonly MediaItem[]) {
    if (!this.#isTest && !this.login.aborted) this.#resumePoint.settle(medias);
  }

  #end(isBroken: boolean) {
    this.#isOver = true;
    hasScanned = true;
    eventBus.emit('SDM_EVENT_END_SCAN');
    // The photos may still be copied to a new phone, so an empty one leaves all to the next scan.
    const hasMedias = !scanTimes.hasSeenNothing(this.#familyId);
    const isWhole = hasMedias && !isBroken && !this.#endsEarly && !this.#pages.isCapped;
    if (!this.#isTest) this.#resumePoint.end({ isWhole });
    this.#release();
    const last = this.#groups.close();
    if (last) this.#takeMoment(last);
    scanDetectNotifier.onScanDetectFinish(this.#persistMode, !this.#hasBabies);
    if (this.isWanted && this.#persistMode && !this.#hasBabies && !isBroken) {
      Toast.showNative('智能扫描没有找到宝贝照片\n你可以手动选择照片备份');
    }
    this.#handOver.flush();
    this.#endPause();
    void ScanDetectStats.scanDone();
  }

  /** Gives back what the run has needed of the phone. */
  #release() {
    scanState.isScanRunning = false;
    this.#pages.stop();
    mediaCache.reset();
    wakeLock.disable('scan');
  }

  /** Uploads begin once the backup has answered for all that was found. */
  #endPause() {
    if (this.login.aborted || !this.#handOver.isDone) return;
    this.#resumeUploads();
    // The login would keep all medias of the run in memory.
    if (this.#isOver) this.login.removeEventListener('abort', this.#giveUp);
    if (!this.#persistMode) void MomentManager.statStartUpload(this.#familyId);
  }

  /** Unless they wait for another run. */
  #resumeUploads() {
    if (pausingRun === this) UploadSwitchConfig.scanDetectEnd();
  }
}
