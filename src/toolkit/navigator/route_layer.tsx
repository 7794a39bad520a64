/*
 * Draws one route as a layer: its view, with the barrier beneath if the route has one. `useView`
 * supplies the view, and once that is ready `useTransition` moves it through the two refs and
 * reports to the navigator. The navigator in turn decides whether the layer is on top, and so
 * takes input, and whether its view counts as offstage.
 */
import { memo, useRef } from 'react';
import { OffstageContext } from '../offstage_context';
import { useChanges } from '../use_changes';
import { ErrorBoundary } from './error_boundary';
import type { Navigator } from './navigator';
import styles from './navigator.module.css';
import type { Route } from './route';
import { useFocus } from './use_focus';
import { RouteContext } from './use_route';
import { useTransition } from './use_transition';
import { useView } from './use_view';

interface RouteLayerProps {
  navigator: Navigator;
  route: Route;
}

/** One route on the screen, with its ways in and out. */
export const RouteLayer = memo(function RouteLayer({ navigator, route }: RouteLayerProps) {
  const { barrier, makesWay } = route.settings;
  const isOnTop = useChanges(navigator, () => navigator.top === route);
  const isOffstage = useChanges(navigator, () => navigator.isOffstage(route));
  const layerRef = useRef<HTMLDivElement>(null);
  const barrierRef = useRef<HTMLDivElement>(null);
  const viewRef = useRef<HTMLDivElement>(null);
  // React has lifted `inert` by the time this hook's layout effect runs, so the element that had
  // the focus before can take it again.
  useFocus(layerRef, isOnTop);
  const { isReady, view } = useView(route);
  // The barrier is first drawn in the same commit that makes `isReady` true, so its ref is set
  // when the way in starts. Without a barrier the whole view moves.
  useTransition(navigator, route, viewRef, barrierRef, isReady);

  return (
    <div
      ref={layerRef}
      className={styles.layer}
      tabIndex={-1}
      inert={!isOnTop}
      data-offstage={isOffstage || undefined}
      data-makes-way={makesWay}
    >
      {barrier && isReady && (
        // biome-ignore lint/a11y: a way to leave for fingers only, beside the back key
        <div
          ref={barrierRef}
          className={styles.barrier}
          style={{ background: barrier.color }}
          // The second tap of a double tap on what has opened the dialog doesn't close it.
          onClick={() => barrier.isDismissible && route.hasEntered && navigator.back()}
        />
      )}
      <div
        ref={viewRef}
        className={styles.view}
        data-opaque={(isReady && route.isOpaque) || undefined}
        data-loading={!isReady || undefined}
      >
        <RouteContext value={route}>
          <OffstageContext value={isOffstage}>
            <ErrorBoundary>{view}</ErrorBoundary>
          </OffstageContext>
        </RouteContext>
      </div>
    </div>
  );
});
