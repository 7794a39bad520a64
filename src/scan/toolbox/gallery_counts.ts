/*
 * Counts the photos and videos of the gallery in nine ways, under the labels that the page shows.
 * `noCounts` fills the page until then and its type fixes the keys of the result.
 */
import { MediaType } from '../../platform/host_api/gallery_channel';
import { excludedWords } from '../detect_config';
import { ScanDetectStats } from '../stats/scan_detect_stats';

/** In seconds, as the phone counts them. */
const month = 2_592_000;

/** What the gallery holds, in the order in which it is shown, before it is counted. */
export const noCounts = {
  相册总数: 0,
  '相册总数(排除截图)': 0,
  图片总数: 0,
  '图片总数(排除截图)': 0,
  视频总数: 0,
  '视频总数(排除截图)': 0,
  最近3个月: 0,
  最近6个月: 0,
  最近1年: 0,
};

export async function countGallery(): Promise<typeof noCounts> {
  const { mediaAmount } = ScanDetectStats;
  const all = [MediaType.photo, MediaType.video];
  const noShots = { excludeLike: excludedWords };
  // `Date.now()` gives milliseconds, the query takes seconds.
  const now = Date.now() / 1000;
  // A month is 30 days here, so 12 of them are 360 days. Photos and videos count together,
  // screenshots included.
  const countMonths = (months: number) =>
    mediaAmount(all, { startTime: now, endTime: now - months * month });
  // Each count waits for the one before, and one failure rejects the whole result.
  return {
    相册总数: await mediaAmount(all),
    '相册总数(排除截图)': await mediaAmount(all, noShots),
    图片总数: await mediaAmount([MediaType.photo]),
    '图片总数(排除截图)': await mediaAmount([MediaType.photo], noShots),
    视频总数: await mediaAmount([MediaType.video]),
    '视频总数(排除截图)': await mediaAmount([MediaType.video], noShots),
    最近3个月: await countMonths(3),
    最近6个月: await countMonths(6),
    最近1年: await countMonths(12),
  };
}
