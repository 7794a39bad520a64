import type { RouteChange } from '../../toolkit/navigator/navigator';

/** The route that a push or a pop has brought on top. Other changes bring none there. */
export function getActiveRoute({ type, route, previous }: RouteChange) {
  if (type === 'push') return route;
  return type === 'pop' ? previous : undefined;
}
