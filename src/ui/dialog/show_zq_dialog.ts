import type { ReactNode } from 'react';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import type { Route, Transition } from '../../toolkit/navigator/route';

/** "ease-in" is "ease-out" backwards: the dialog fades back along the curve on which it has come. */
const fade: Transition = {
  keyframes: [
    { opacity: 0, easing: 'ease-out' },
    { opacity: 1, easing: 'ease-in' },
  ],
  duration: 150,
};

interface DialogSettings<Result> {
  /** The dialog, or else what builds it. */
  child?: ReactNode;
  builder?: (route: Route<Result>) => ReactNode;
  /** Whether a tap beside the dialog closes it. */
  barrierDismissible?: boolean;
}

/** Opens a dialog over the page. The route that it gives has the result, and closes this dialog. */
export function showZQDialog<Result>({
  child,
  builder,
  barrierDismissible = true,
}: DialogSettings<Result>): Route<Result> {
  return appNavigator.push<Result>({
    view: (route) => child ?? builder?.(route),
    isOpaque: false,
    barrier: { color: 'var(--black60)', isDismissible: barrierDismissible },
    makesWay: true,
    transition: fade,
  });
}
