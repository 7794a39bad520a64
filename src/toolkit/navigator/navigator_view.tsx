import { useMemo } from 'react';
import { useChanges } from '../use_changes';
import type { Navigator } from './navigator';
import styles from './navigator.module.css';
import { RouteLayer } from './route_layer';
import { SeparateViews } from './separate_views';

/** Draws all routes of a navigator, and its overlay above them. */
export function NavigatorView({ navigator }: { navigator: Navigator }) {
  const layers = useChanges(navigator, () => navigator.layers);
  const entries = useChanges(navigator.overlay, () => navigator.overlay.entries);
  const views = useMemo(
    () =>
      layers.map((route) => ({
        id: route.id,
        view: <RouteLayer navigator={navigator} route={route} />,
      })),
    [navigator, layers],
  );
  return (
    <div className={styles.navigator}>
      <SeparateViews views={views} />
      {/* The second tap of a double tap on what has closed a route doesn't hit what lies below. */}
      {layers.some((route) => route.phase === 'leaving') && <div className={styles.shield} />}
      <div className={styles.overlay}>
        <SeparateViews views={entries} />
      </div>
    </div>
  );
}
