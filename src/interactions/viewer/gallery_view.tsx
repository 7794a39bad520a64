import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { useRoute } from '../../toolkit/navigator/use_route';
import { followFingers } from '../../toolkit/pan_zoom/follow_fingers';
import { useChanges } from '../../toolkit/use_changes';
import type { GalleryController } from './gallery_controller';
import { GalleryGestures } from './gallery_gestures';
import styles from './gallery_view.module.css';
import { TopBar } from './top_bar';
import { useFlight } from './use_flight';
import { useLightBars } from './use_light_bars';
import { ViewerPage } from './viewer_page';

/** So many pages on both sides are there before they are needed, but not before the first one. */
const neighbours = 2;

const turns = [
  { name: '上一张', step: -1 },
  { name: '下一张', step: 1 },
];

/** The pages, and what lies above them. */
export function GalleryView({ gallery }: { gallery: GalleryController }) {
  const { config, options } = gallery;
  const viewRef = useRef<HTMLDivElement>(null);
  const [gestures] = useState(() => new GalleryGestures(gallery));
  useChanges(gallery, () => gallery.revision);
  const { currentIndex, total } = gallery;

  useLayoutEffect(() => {
    const use = new AbortController();
    const { signal } = use;
    if (viewRef.current) followFingers(viewRef.current, gestures, signal);
    addEventListener('resize', () => gestures.reset(), { signal });
    const turnByKey = ({ key, target }: KeyboardEvent) => {
      const step = { ArrowLeft: -1, ArrowRight: 1 }[key];
      // A menu may lie above, and a slider has its own use for these keys.
      const isMeant = appNavigator.top === gallery.route && !(target instanceof HTMLInputElement);
      if (step && isMeant) gestures.strip.turn(step);
    };
    addEventListener('keydown', turnByKey, { signal });
    signal.addEventListener('abort', () => gestures.dispose());
    return () => use.abort();
  }, [gallery, gestures]);

  // A page that was deleted has left its place to another one.
  // biome-ignore lint/correctness/useExhaustiveDependencies: it follows the number of pages
  useLayoutEffect(() => gestures.reset(), [gestures, total]);

  useFlight(gallery, gestures);
  useLightBars(options.statusbarHidden ?? false);
  const reach = useArrival(options.didPushCallback) ? neighbours : 0;

  const pages = Array.from({ length: 2 * reach + 1 }, (_, place) => currentIndex - reach + place);
  return (
    <div ref={viewRef} className={styles.view}>
      <div ref={gestures.pull.attachSurrounding} className={styles.black} />
      <div ref={gestures.pull.attach} className={styles.pages}>
        <div ref={gestures.strip.attach} className={styles.strip}>
          {pages
            .filter((index) => index >= 0 && index < total)
            .map((index) => {
              const item = gallery.getItem(index);
              const key = gallery.getFirstPlace(index);
              return <ViewerPage key={key} {...{ gallery, gestures, item, index }} />;
            })}
        </div>
      </div>
      <div ref={gestures.pull.attachSurrounding} className={styles.layers}>
        {config.interactionWidgetBuilder?.(gallery)}
        <div className={styles.top}>
          {config.topbarWidgetBuilder?.(gallery) ?? <TopBar gallery={gallery} />}
        </div>
        <div className={styles.bottom}>{config.bottombarWidgetBuilder?.(gallery)}</div>
        {turns.map(({ name, step }) => (
          <button
            key={name}
            type="button"
            className={styles.turn}
            aria-disabled={currentIndex + step < 0 || currentIndex + step >= total}
            onClick={() => gestures.strip.turn(step)}
          >
            {name}
          </button>
        ))}
      </div>
    </div>
  );
}

/** Tells whether the viewer has come in, and calls then. */
function useArrival(callback = () => {}) {
  const route = useRoute();
  const hasEntered = useChanges(appNavigator, () => route.hasEntered);
  const tell = useEffectEvent(callback);
  useEffect(() => {
    if (hasEntered) tell();
  }, [hasEntered]);
  return hasEntered;
}
