import { type ReactNode, useEffect } from 'react';
import { useUserTrackController } from './use_user_track_controller';
import type { UserTrackPageDelegate } from './user_track_controller';

interface TabUserTrackWidgetProps {
  /** Whether the tab is selected. */
  isActive: boolean;
  delegate: UserTrackPageDelegate;
  children: ReactNode;
}

/** Reports the page of a tab each time the tab is selected. */
export function TabUserTrackWidget({ isActive, delegate, children }: TabUserTrackWidgetProps) {
  const controller = useUserTrackController(delegate);
  useEffect(() => controller.setActive(isActive), [controller, isActive]);
  return children;
}
