import { ChangeNotifier } from '../../platform/change_notifier';
import { phoneUser } from '../phone_user';
import type { MomentQueueItem } from '../queue/moment_queue_item';
import { MomentQueueModel } from '../queue/moment_queue_model';
import { MomentModel } from '../stores/moment_model';

const momentModels = new Map<string, MomentModel>();

/** The family's moments on this phone, once somebody has had them opened. */
export const findMomentModel = (familyId: string) => momentModels.get(familyId);

export const findMomentItem = (familyId: string, momentId: string) =>
  findMomentModel(familyId)?.getMomentItem(momentId);

/** All moments on this phone. */
export const getMomentItems = () =>
  [...momentModels.values()].flatMap((model) => model.getMomentItems());

/** Hears of each backup run that has ended, also of one that was stopped and has no moment left. */
export const runEnds = new ChangeNotifier<MomentQueueItem>();

/** The backup runs of all families. */
export const momentQueue = new MomentQueueModel({
  findMomentModel,
  onEnd: (run) => runEnds.notify(run),
});

/**
 * Gives the family's moments once they and the family's run are read. What could not be opened is
 * tried again at the next call.
 */
export async function openMomentModel(familyId: string) {
  const model = momentModels.get(familyId) ?? new MomentModel(familyId);
  momentModels.set(familyId, model);
  await phoneUser.find();
  await model.loadFromDatabase();
  // Without its file there are still the runs of this start.
  await momentQueue.loadFromDatabase().catch(reportError);
  momentQueue.countMoments(familyId);
  return model;
}
