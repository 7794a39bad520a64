import { openMomentModel } from '../../moments/engine/moment_stores';
import type { MediaItem } from '../../moments/media/media_item';
import { ScanFlowModel } from './scan_flow_model';

/**
 * Gives a function that tells, at any time from then on, whether a family knows a media, so that no
 * scan has to look at it: it is published or waits for the user, somebody has dropped or deleted it,
 * or a scan has seen no child in it.
 */
export async function findKnownMedias(familyId: string) {
  const published = await openMomentModel(familyId);
  const isPublished = await published.findKnown();
  const isWaiting = await ScanFlowModel.findKnown(familyId);
  return (media: MediaItem) => isPublished(media) || isWaiting(media);
}
