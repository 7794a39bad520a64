import { FamilyModel } from '../../family/family_model';
import { openMomentModel } from '../../moments/engine/moment_stores';
import type { MediaItem } from '../../moments/media/media_item';
import { getMediaKey } from '../../moments/stores/moment_model';
import { device } from '../../platform/device';
import { eventBus } from '../../shell/events/event_bus';
import { juxCmsPlugin } from '../../shell/plugins/jux_cms_plugin';
import { JuxMediaPlugin } from '../../shell/plugins/jux_media_plugin';
import { zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';
import { toDoubleText, toValueText } from '../../shell/utils/value_text';
import { LatestRun } from '../../toolkit/latest_run';
import { PermissionHelper } from '../../ui/permission_helper/permission_helper';
import { DetectSwitcher } from '../detect_switcher';
import { dailyFinds } from '../engine/daily_finds';
import { findKnownMedias } from '../engine/find_known_medias';
import { GalleryError } from '../engine/gallery_reader';
import { mediaCache } from '../engine/media_cache';
import { scanState } from '../engine/scan_state';
import { ScanDetectStats } from '../stats/scan_detect_stats';
import { findNewMedias } from './find_new_medias';
import { IncreaseFamily } from './increase_family';
import { increaseLog, toTimeText } from './increase_log';
import { IncreaseRun } from './increase_run';
import { increaseTimes, isWithinDay } from './increase_times';
import { waitForRest } from './wait_for_rest';

/** Fewer finds are not worth an offer. */
const minFindCount = 3;

/**
 * The daily scan. It looks for new photos and videos of the children, for all families of the user at
 * once, and keeps what it finds until the next one.
 */
class Manager {
  readonly #checks = new LatestRun();
  #isRunning = false;
  #isInterrupted = false;

  constructor() {
    zqAccountPlugin.changes.subscribe(() => {
      this.#checks.end();
      this.#reset();
    });
  }

  /** Starts a scan if it is time for one, and doesn't wait for its end. */
  async check() {
    if (this.#isRunning) return;
    this.#reset();
    this.#isRunning = true;
    const login = this.#checks.start();
    try {
      // A full scan may begin while this one is still being prepared.
      const isStopped = () => this.#isInterrupted || login.aborted || scanState.isScanRunning;
      const run = await this.#prepare(isStopped);
      if (login.aborted) return;
      if (run instanceof IncreaseRun) {
        void this.#scan(run, login, isStopped);
        return;
      }
      increaseLog.add(`${run}, 提前中断`);
      this.#isRunning = false;
    } catch (error) {
      if (login.aborted) return;
      this.#isRunning = false;
      if (!(error instanceof GalleryError)) throw error;
      increaseLog.add(`读取媒体库失败${toValueText(error.answer)}, 提前中断`);
    }
  }

  /** For whoever needs the phone's gallery now. The scan stops at its next media and leaves nothing. */
  interrupt() {
    if (this.#isRunning) this.#isInterrupted = true;
    else this.#reset();
  }

  /** What the last scan has found for a family, without what it has come to know since. */
  async getValidMedias(familyId: string) {
    if (!familyId || !(await dailyFinds.getMedias(familyId))) return [];
    const isKnown = await findKnownMedias(familyId);
    // On the next iPhone they have just gone.
    const medias = (await dailyFinds.getMedias(familyId)) ?? [];
    return medias.filter((media) => !isKnown(media));
  }

  /** The user is done with these finds. What they have left out is not offered again. */
  async settleMedias(familyId: string, medias: readonly MediaItem[]) {
    const published = await openMomentModel(familyId);
    await published.settle(medias.filter((media) => !published.getMediaItem(getMediaKey(media))));
  }

  #reset() {
    this.#isRunning = false;
    this.#isInterrupted = false;
    DetectSwitcher.reset();
    increaseLog.text = '';
  }

  /** Gives a reason if there is to be no scan now. */
  async #prepare(isStopped: () => boolean) {
    if (scanState.isScanRunning) return '已经有扫描正在执行';
    const families = (await FamilyModel.getFamilies())?.data ?? [];
    if (families.length === 0) return '没有家庭信息';
    if (!(await PermissionHelper.hasImagePermission())) return '没有相册权限';
    const now = Date.now();
    const lastCheck = await increaseTimes.getLastCheck();
    if (isWithinDay(now, lastCheck)) {
      return `今天已经检查过了, 上次检查时间:${toTimeText(lastCheck)}`;
    }
    increaseLog.add(`家庭数量: ${families.length}`);
    await waitForRest();
    if (isStopped()) return '识别被外部reset打断';
    const admitted: IncreaseFamily[] = [];
    for (const family of families) {
      const one = family && (await IncreaseFamily.admit(family, now));
      if (one) admitted.push(one);
    }
    if (admitted.length === 0) return '没有可增量扫描的家庭';
    admitted.sort((a, b) => a.scanEndTime - b.scanEndTime);
    for (const family of admitted) increaseLog.add(describe(family));

    if (device.isIos) await JuxMediaPlugin.resetMediaCache();
    const medias = await findNewMedias(admitted, isStopped);
    if (medias.length === 0) {
      // What was found before has left the phone, or is known by now.
      if (!isStopped()) this.#replaceFinds(admitted);
      return '待识别的媒体库数量为0';
    }
    const timeLimit = (await getTimeoutSeconds()) * 1000;
    return new IncreaseRun(Date.now(), admitted, medias, timeLimit);
  }

  async #scan(run: IncreaseRun, login: AbortSignal, isStopped: () => boolean) {
    const { startTime, families, medias, babyAges } = run;
    void ScanDetectStats.scanIncreaseStart(medias.length, families[0]?.familyItem);
    increaseLog.add(
      `开始触发增量扫描, 开始时间:${toTimeText(startTime)}, 参与扫描的家庭数:${families.length}, 所有宝贝年龄:[${babyAges.map(toDoubleText).join(', ')}]`,
    );
    mediaCache.init();
    mediaCache.add(medias);
    try {
      if (await run.detect(login, isStopped)) this.#end(run);
      else this.#reset();
    } catch (error) {
      if (!login.aborted) throw error;
    } finally {
      // From its start on the cache is that of the full scan.
      if (!scanState.isScanRunning) mediaCache.reset();
      if (!login.aborted) this.#isRunning = false;
    }
  }

  #end(run: IncreaseRun) {
    const { startTime, families, medias } = run;
    const totalTime = Date.now() - startTime;
    void increaseTimes.setLastCheck(startTime);
    // If the phone could look at nothing, no media is to blame, and the earlier finds still hold.
    const served = medias.some(({ isSeen }) => isSeen) ? families : [];
    this.#replaceFinds(served);
    report(run, totalTime);
  }

  /** Until a scan has ended the user is offered what an earlier one has found. */
  #replaceFinds(families: readonly IncreaseFamily[]) {
    for (const family of families) {
      const { familyItem, medias } = family;
      const { familyId = '' } = familyItem;
      void family.settleUnseen();
      void dailyFinds.deleteMedias(familyId);
      if (medias.length >= minFindCount) void dailyFinds.insertMedias(familyId, medias);
    }
    eventBus.emit('SIM_EVENT_SCAN_INCREASE_RESULT');
  }
}

const describe = ({ familyItem, scanEndTime }: IncreaseFamily) =>
  `家庭:${familyItem.familyId}-${familyItem.roleType}, 扫描截止时间:${toTimeText(scanEndTime)}`;

async function getTimeoutSeconds() {
  const seconds = Number(await juxCmsPlugin.getParamConfig('cms_add_scan_timeout'));
  if (!Number.isInteger(seconds) || seconds <= 0) return 30;
  increaseLog.add(`读取CMS扫描超时为: ${seconds}秒`);
  return seconds;
}

function report(run: IncreaseRun, totalTime: number) {
  const { families, medias, currentIndex, aiBabyCount, strategyBabyCount } = run;
  const babyCount = aiBabyCount + strategyBabyCount;
  const times = {
    totalTime: (totalTime / 1000).toFixed(1),
    detectTime: (run.detectTimeSum / 1000).toFixed(1),
    meanDetectTime: (run.detectTimeSum / run.detectCallCount).toFixed(1),
    meanAlgorithmTime: (run.algorithmTimeSum / run.detectCallCount).toFixed(1),
  };
  void ScanDetectStats.scanIncreaseDone({
    family: families[0]?.familyItem,
    doneReason: currentIndex === medias.length ? 'maxamount' : 'minute',
    lastItem: medias[Math.max(0, currentIndex - 1)],
    processCount: currentIndex,
    skippedCount: strategyBabyCount,
    babyCount,
    ...times,
  });
  increaseLog.add('结束增量扫描');
  increaseLog.add(
    `宝贝总数量:${babyCount}, AI识别的宝贝数量:${aiBabyCount}, 策略产生的宝贝数量:${strategyBabyCount}, 总文件数:${currentIndex}`,
  );
  increaseLog.add(
    `总耗时:${times.totalTime}秒, 识别平均耗时:${times.meanDetectTime}毫秒, 纯算法平均耗时:${times.meanAlgorithmTime}毫秒`,
  );
  for (const family of families) {
    increaseLog.add(`${describe(family)}, 宝贝数:${family.medias.length}`);
  }
}

export const ScanIncreaseManager = new Manager();
