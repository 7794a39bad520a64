import { type ReactNode, useEffect } from 'react';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import type { Route } from '../../toolkit/navigator/route';
import { useRoute } from '../../toolkit/navigator/use_route';
import { useUserTrackController } from './use_user_track_controller';
import type { UserTrackPageDelegate } from './user_track_controller';

interface RouteAwareUserTrackWidgetProps {
  delegate: UserTrackPageDelegate;
  children: ReactNode;
}

/** Reports a page each time it comes on top, be it from under a dialog. */
export function RouteAwareUserTrackWidget({ delegate, children }: RouteAwareUserTrackWidgetProps) {
  const route = useRoute();
  const controller = useUserTrackController(delegate);

  useEffect(() => {
    const update = () => {
      const isActive = isOnTop(route);
      if (isActive !== controller.isActive) controller.setActive(isActive);
    };
    update();
    return appNavigator.subscribe(update);
  }, [route, controller]);

  return children;
}

/** Whether nothing covers the route in its own container. */
function isOnTop(route: Route) {
  const top = appNavigator.layers.findLast(
    ({ container, isOpen }) => isOpen && container === route.container,
  );
  return top === route;
}
