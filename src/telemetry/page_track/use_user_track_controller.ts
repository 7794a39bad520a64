import { useEffect, useState } from 'react';
import { UserTrackController, type UserTrackPageDelegate } from './user_track_controller';

/** The tracker of a page for as long as the page is there. */
export function useUserTrackController(delegate: UserTrackPageDelegate) {
  const [controller] = useState(() => new UserTrackController(delegate));
  useEffect(() => {
    controller.delegate = delegate;
  }, [controller, delegate]);
  useEffect(() => () => controller.setActive(false), [controller]);
  return controller;
}
