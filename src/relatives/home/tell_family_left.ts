import { FamilyModel } from '../../family/family_model';
import { getFamilyIds } from '../../family/get_families';
import { momentNotifier } from '../../moments/engine/moment_notifier';
import { eventBus } from '../../shell/events/event_bus';

/**
 * Tells all who have to know that the user has left a family. After the last one the album begins anew;
 * with `opensAlbum` it comes to the front also if there are others.
 */
export function tellFamilyLeft(familyId: string, { opensAlbum = false } = {}) {
  const hasOthers = getFamilyIds(FamilyModel.lastFamilies).some((id) => id !== familyId);
  FamilyModel.resetCache();
  if (!hasOthers) momentNotifier.onCleanCache();
  if (!hasOthers || opensAlbum) {
    eventBus.emit('EVENT_VOG_CHECK_CREATE_FAMILY');
    eventBus.emit('JUMP_TO_PAGE', 0);
  }
  eventBus.emit('EVENT_VOG_QUIT_FAMILY_SUCCESS', { family_id: familyId });
}
