import { eventBus } from '../shell/events/event_bus';
import { FamilyModel } from './family_model';
import { FamilyService } from './family_service';

/**
 * Gives a kid a new picture, a PNG, and tells all who show it. Gives its address, or none if the server
 * hasn't taken it. A kid that is yet to be created has no id, and gets the picture when it is saved.
 */
export async function changeKidAvatar(
  familyId: string,
  kidId: string | undefined,
  png: Uint8Array<ArrayBuffer>,
) {
  const url = await FamilyService.uploadBabyAvatar(familyId, kidId, png);
  if (!url) return undefined;
  FamilyModel.resetCache();
  eventBus.emit('EVENT_VOG_BABY_INFO_UPDATED');
  return url;
}
