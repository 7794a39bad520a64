import { FamilyModel } from '../family/family_model';
import { getFamily } from '../family/get_families';
import { MomentEvent, momentNotifier } from '../moments/engine/moment_notifier';
import { MomentQueueActiveState, type QueueState } from '../moments/queue/queue_state';
import { httpAnswers } from '../platform/http/http_answers';
import { awaitHomePage } from './await_home_page';

/** The status of an answer to somebody who has been removed from the family, or may not do that. */
export const refusal = 403;

/** Whoever has been removed from a family loses its album with the first call that is refused. */
export function followRefusals() {
  const refused = new Set<string>();
  httpAnswers.subscribe(async ({ method, status, url }) => {
    const familyId = url.searchParams.get('family_id');
    const call = `${method} ${url.pathname} ${familyId}`;
    if (status !== refusal || !familyId || refused.has(call)) return;
    refused.add(call);
    await awaitHomePage();
    const wasKnown = getFamily(FamilyModel.lastFamilies, familyId);
    const families = wasKnown && (await FamilyModel.getFamilies({ force: true }));
    // A member may just not do that, and a backup would try it again and again.
    if (!getFamily(families, familyId)) refused.delete(call);
  });

  // The host uploads the files, and tells only that it can't. A backup that has failed goes on saying so.
  const states = new Map<string, QueueState>();
  momentNotifier.subscribe(async ({ code, data }) => {
    if (code !== MomentEvent.ON_MOMENT_QUEUE_STATE) return;
    const { familyId, active_state: state } = data;
    const isNew = states.get(familyId) !== state;
    states.set(familyId, state);
    if (!isNew || state !== MomentQueueActiveState.waitFailConfirm) return;
    await awaitHomePage();
    await FamilyModel.refresh();
  });
}
