import { FamilyModel } from '../family/family_model';
import { getFamily } from '../family/get_families';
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
}
