/*
 * Formats the shared state and counters of the last scan as lines of text for a person to read. It
 * only reads them, so during a scan it gives the figures so far.
 */
import { lastScanType } from '../../moments/engine/last_scan_type';
import { scanState } from '../engine/scan_state';
import { EasterEggStatistics } from '../stats/easter_egg_statistics';

/** How the last scan has begun and ended, and its figures. */
export function describeLastScan() {
  const { familyItem, doneReason, momentCount } = scanState;
  const { imgTotalCount, scanTotalCost, detectTotalCount, kpxTotalCost } = EasterEggStatistics;
  const { babyCount, babyPoliceCount } = EasterEggStatistics;
  // A media counts either for the model or for the policy, so the sum has none twice.
  const babies = babyCount + babyPoliceCount;
  const type = familyItem?.familyId ? lastScanType.getName(familyItem.familyId) : '';
  return [
    `上次扫描方式: ${type}, 扫描结束方式: ${doneReason}`,
    `召回率(宝贝总数/扫描总数): ${(babies / imgTotalCount).toFixed(3)}`,
    `总耗时: ${describeSpeed(scanTotalCost, imgTotalCount)}`,
    `纯算法耗时: ${describeSpeed(kpxTotalCost, detectTotalCount)}`,
    `扫描总数: ${imgTotalCount}`,
    `mo总数: ${momentCount}`,
    `参与AI识别的总数: ${detectTotalCount}`,
    `宝贝的总数: ${babies}`,
    `AI识别宝贝的总数: ${babyCount}`,
    `3秒传递策略的总数: ${babyPoliceCount}`,
  ].join('\n');
}

function describeSpeed(seconds: number, count: number) {
  // 2 seconds for 4 media give 500 ms each and an FPS of 2.0.
  const mean = ((seconds * 1000) / count).toFixed(0);
  return `${seconds.toFixed(1)}秒, FPS: ${(count / seconds).toFixed(1)}, 单张平均耗时: ${mean}毫秒`;
}
