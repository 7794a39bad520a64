import { FamilyModel } from '../family/family_model';
import { getFamily } from '../family/get_families';
import { concatKidsNick } from '../family/kids_names';
import { httpAnswers } from '../platform/http/http_answers';
import { pageNavigatorObserver } from '../shell/router/page_navigator_observer';
import { Toast } from '../ui/toast/toast';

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
    const family = getFamily(FamilyModel.lastFamilies, familyId);
    const families = family && (await FamilyModel.getFamilies({ force: true }));
    // A member may just not do that, and a backup would try it again and again.
    if (getFamily(families, familyId)) return;
    refused.delete(call);
    // Another family's album may have come to the front in its place.
    if (families) Toast.show(`你已不在${concatKidsNick(family.kids)}亲友团`, { duration: 2 });
  });
}

/** Other pages can hold what the user is writing. */
function awaitHomePage() {
  if (pageNavigatorObserver.getCurrRouterName() === '/') return;
  return new Promise<void>((resolve) => {
    const stop = pageNavigatorObserver.notifier.subscribe(({ data }) => {
      if (data.routeName !== '/') return;
      stop();
      resolve();
    });
  });
}
