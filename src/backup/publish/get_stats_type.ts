import type { FamilyItem } from '../../family/family_item';
import { afterFrame } from '../../platform/after_frame';
import { loadCode } from '../../toolkit/load_code';

/** What the publish button would offer now, for the statistics. */
export async function getStatsType(family: FamilyItem) {
  // The album comes first.
  await afterFrame();
  const { findGuide } = await loadCode(() => import('./publish_guides'));
  return (await findGuide(family)).type;
}
