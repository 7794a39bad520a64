import { type ReactNode, useEffect, useState } from 'react';
import { ErrorBoundary } from './error_boundary';
import type { Route } from './route';

/**
 * Builds the route's view; `isReady` is false while its code is being loaded. React's `Suspense`
 * would hold the loaded page back for 300 ms, longer than it takes to come in.
 */
export function useView(route: Route): { isReady: boolean; view?: ReactNode } {
  const [view, setView] = useState(() => getView(route));

  useEffect(() => {
    if (view instanceof Promise) view.then((loaded) => route.isOpen && setView(() => loaded));
  }, [route, view]);

  return view instanceof Promise ? { isReady: false } : { isReady: true, view };
}

const views = new WeakMap<Route, ReactNode>();

/** Builds the view once, though React renders all layers anew when one of them has failed. */
function getView(route: Route) {
  if (!views.has(route)) views.set(route, build(route));
  return views.get(route);
}

/** A view that can't be built or loaded stays empty. */
function build(route: Route): ReactNode {
  const fail = (error: unknown) => {
    // One that was closed meanwhile has left nothing empty.
    if (route.isOpen) ErrorBoundary.failures.notify(error);
    reportError(error);
    return null;
  };
  try {
    const view = route.settings.view(route);
    return view instanceof Promise ? view.catch(fail) : view;
  } catch (error) {
    return fail(error);
  }
}
