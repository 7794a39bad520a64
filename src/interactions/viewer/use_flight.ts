import { useLayoutEffect, useRef } from 'react';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { useRoute } from '../../toolkit/navigator/use_route';
import { useChanges } from '../../toolkit/use_changes';
import { findPicture, findPictureRect, findTile, fly } from './flight';
import { flightTime } from './flight_time';
import type { GalleryController } from './gallery_controller';
import type { GalleryGestures } from './gallery_gestures';

/**
 * Lets the picture in sight come out of its tile and go back there, while all around it fades. Without
 * a tile the picture fades as well.
 */
export function useFlight(gallery: GalleryController, gestures: GalleryGestures) {
  const route = useRoute();
  const isLeaving = useChanges(appNavigator, () => route.phase === 'leaving');
  const flight = useRef<Animation[]>([]);

  useLayoutEffect(() => {
    flight.current = start(gallery, gestures, 'in');
  }, [gallery, gestures]);

  useLayoutEffect(() => {
    if (!isLeaving) return;
    const running = flight.current.filter(({ playState }) => playState === 'running');
    for (const animation of running) {
      animation.playbackRate = -1;
      animation.play();
    }
    if (running.length === 0) start(gallery, gestures, 'out');
  }, [gallery, gestures, isLeaving]);

  // What is in the viewer isn't in its tile. After a deletion another photo is at the same place.
  useLayoutEffect(() => {
    const tile = findTile(gallery.getItem(gallery.currentIndex).id);
    tile?.setAttribute('data-away', '');
    return () => tile?.removeAttribute('data-away');
  });
}

function start(gallery: GalleryController, gestures: GalleryGestures, direction: 'in' | 'out') {
  if (matchMedia('(prefers-reduced-motion: reduce)').matches) return [];
  const { pull, strip, photo } = gestures;
  const isIn = direction === 'in';
  // So that it also rests where it comes from when it is turned back.
  const fill = isIn ? 'backwards' : 'forwards';
  const sheet = photo?.element;
  const tile = findTile(gallery.getItem(gallery.currentIndex).id);
  const flight: Animation[] = [];

  const fade = (element: HTMLElement | null) => {
    const frames = isIn ? { opacity: [0, 1] } : { opacity: 0 };
    if (element) flight.push(element.animate(frames, { duration: flightTime, fill }));
  };

  for (const element of pull.surroundings) fade(element);
  if (!tile || !sheet || !findPicture(sheet)) {
    fade(pull.element);
    return flight;
  }
  const place = findPictureRect(sheet);
  pull.reset();
  strip.reset();
  photo?.reset();
  const radius = Number.parseFloat(getComputedStyle(tile).borderRadius) || 0;
  const ends = [
    { rect: tile.getBoundingClientRect(), radius },
    { rect: place, radius: 0 },
  ] as const;
  const [from, to] = isIn ? ends : ([ends[1], ends[0]] as const);
  flight.push(fly(sheet, from, to, fill));
  return flight;
}
