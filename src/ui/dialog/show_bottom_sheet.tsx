import type { ReactNode } from 'react';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import type { Route } from '../../toolkit/navigator/route';
import { slideFromBelow } from '../../toolkit/navigator/transitions';
import { BottomSheet } from './bottom_sheet';

/**
 * Lets a view come up from the bottom edge. It goes with a tap beside it or when pulled down. The
 * label tells those who can't see it what it is about.
 */
export function showBottomSheet<Result>(label: string, view: (route: Route<Result>) => ReactNode) {
  return appNavigator.push<Result>({
    view: (route) => <BottomSheet label={label}>{view(route)}</BottomSheet>,
    isOpaque: false,
    barrier: { color: 'var(--black60)', isDismissible: true },
    transition: slideFromBelow,
  });
}
