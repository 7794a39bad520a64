/*
 * Packs an invitation as JSON into the query of a path, matches that to a page and pushes it.
 */
import type { FamilyInviteItem } from '../../family/family_invite_response';
import { busyRoute } from '../../shell/router/busy_route';
import { appRouter } from '../../shell/router/router';
import { appNavigator } from '../../toolkit/navigator/app_navigator';

/** Opens a page for an invitation, right above the home page. */
export function showInvitation(path: string, invitation: FamilyInviteItem) {
  const query = appRouter.paramsStringify({ familyInviteItem: JSON.stringify(invitation) });
  const page = appRouter.matchRoute(undefined, `${path}?${query}`).route;
  // `InvitedJoinedHandler` reads `busyRoute` to see whether an invitation is open. A path without
  // a match leaves the old value there.
  if (page) busyRoute.current = appNavigator.pushAndRemoveUntil(page, '/');
}
