import { FamilyModel } from '../../family/family_model';
import { momentNotifier } from '../../moments/engine/moment_notifier';
import { eventBus } from '../../shell/events/event_bus';

/** Tells all who have to know that the user has left a family, and can have the album begin anew. */
export function tellFamilyLeft(familyId: string, { beginsAnew }: { beginsAnew: boolean }) {
  FamilyModel.resetCache();
  if (beginsAnew) {
    eventBus.emit('EVENT_VOG_CHECK_CREATE_FAMILY');
    momentNotifier.onCleanCache();
    eventBus.emit('JUMP_TO_PAGE', 0);
  }
  eventBus.emit('EVENT_VOG_QUIT_FAMILY_SUCCESS', { family_id: familyId });
}
