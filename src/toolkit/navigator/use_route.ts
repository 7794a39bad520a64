import { createContext, useContext } from 'react';
import type { Route } from './route';

export const RouteContext = createContext<Route | undefined>(undefined);

/** The route that a view belongs to, however deep it lies in it. */
export function useRoute(): Route {
  const route = useContext(RouteContext);
  if (!route) throw new Error('This view belongs to no route');
  return route;
}
