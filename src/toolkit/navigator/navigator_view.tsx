import { useChanges } from '../use_changes';
import { ErrorBoundary } from './error_boundary';
import type { Navigator } from './navigator';
import styles from './navigator.module.css';
import { RouteLayer } from './route_layer';

/** Draws all routes of a navigator, and its overlay above them. */
export function NavigatorView({ navigator }: { navigator: Navigator }) {
  const layers = useChanges(navigator, () => navigator.layers);
  const entries = useChanges(navigator.overlay, () => navigator.overlay.entries);
  return (
    <div className={styles.navigator}>
      {layers.map((route) => (
        <RouteLayer key={route.id} navigator={navigator} route={route} />
      ))}
      {/* The second tap of a double tap on what has closed a route doesn't hit what lies below. */}
      {layers.some((route) => route.phase === 'leaving') && <div className={styles.shield} />}
      <div className={styles.overlay}>
        {entries.map(({ id, view }) => (
          <ErrorBoundary key={id}>{view}</ErrorBoundary>
        ))}
      </div>
    </div>
  );
}
