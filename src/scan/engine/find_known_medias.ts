import { openMomentModel } from '../../moments/engine/moment_stores';
import type { MediaItem } from '../../moments/media/media_item';
import { getMediaKey } from '../../moments/stores/moment_model';
import { ScanFlowModel } from '../../moments/stores/scan_flow_model';

/**
 * Gives a function that tells, at any time from then on, whether a family knows a media: it has
 * published it, also if somebody has deleted it since, or a scan has once had its user confirm it. No
 * scan looks at such a media again.
 */
export async function findKnownMedias(familyId: string) {
  // Has what once waited for the user read too.
  await ScanFlowModel.getMomentItems(familyId);
  const published = await openMomentModel(familyId);
  return (media: MediaItem) => {
    const key = getMediaKey(media);
    return (
      Boolean(published.getMediaItem(key)) ||
      published.remembers(key) ||
      ScanFlowModel.hasEverWaited(familyId, media)
    );
  };
}
