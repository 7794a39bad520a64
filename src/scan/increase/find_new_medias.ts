import type { MediaItem } from '../../moments/media/media_item';
import { afterFrame } from '../../platform/after_frame';
import { GalleryReader } from '../engine/gallery_reader';
import { shouldSkip } from '../engine/should_skip';
import type { IncreaseFamily } from './increase_family';
import { increaseLog } from './increase_log';

/** The most media of one scan. */
const maxCount = 150;

/** So many are listed between two frames. */
const pageSize = 100;

/**
 * Gives the newest medias that are new to one of the families, first those that none of them knows: one
 * may leave its finds unanswered, and they would come every day. The phone may have thousands that all
 * of them know.
 */
export async function findNewMedias(families: readonly IncreaseFamily[], isStopped: () => boolean) {
  const endTime = Math.min(...families.map(({ scanEndTime }) => scanEndTime)) / 1000;
  const reader = new GalleryReader({ startTime: Date.now() / 1000, endTime });
  const unknown: MediaItem[] = [];
  const known: MediaItem[] = [];
  const counts = { time: 0, all: 0, skipped: 0 };
  let page: MediaItem[];
  do {
    await afterFrame();
    const start = performance.now();
    page = await reader.read(pageSize);
    counts.time += performance.now() - start;
    counts.all += page.length;
    for (const media of page) {
      if (shouldSkip(media) < 0) {
        counts.skipped++;
        continue;
      }
      const owners = families.filter((family) => family.isNew(media));
      if (owners.length === 0) continue;
      const medias = families.some((family) => family.isKnown(media)) ? known : unknown;
      if (medias.length < maxCount) medias.push(media);
      else for (const family of owners) family.leave(media);
    }
  } while (page.length > 0 && !isStopped());
  if (!isStopped()) for (const family of families) await family.handOn();
  increaseLog.add(
    `读取媒体库耗时${Math.round(counts.time)}毫秒, 一共${counts.all}张, 过滤了${counts.skipped}张`,
  );
  return [...unknown, ...known].slice(0, maxCount);
}
