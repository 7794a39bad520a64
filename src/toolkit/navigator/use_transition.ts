import { type RefObject, useEffectEvent, useLayoutEffect, useRef } from 'react';
import { useChanges } from '../use_changes';
import type { Navigator } from './navigator';
import type { Route, Transition } from './route';
import { fade } from './transitions';

/** Moves a route's view in as soon as it is ready, and out the same way back. */
export function useTransition(
  navigator: Navigator,
  route: Route,
  view: RefObject<HTMLElement | null>,
  barrier: RefObject<HTMLElement | null>,
  isReady: boolean,
) {
  const isLeaving = useChanges(navigator, () => route.phase === 'leaving');
  const animations = useRef<Animation[]>([]);

  const move = useEffectEvent((direction: 'in' | 'out', { keyframes, ...timing }: Transition) => {
    const isCalm = matchMedia('(prefers-reduced-motion: reduce)').matches;
    const animate = (element: Element | null, frames: Keyframe[]) =>
      element?.animate(direction === 'in' ? frames : frames.toReversed(), {
        ...timing,
        duration: isCalm ? 0 : timing.duration,
        fill: 'both',
      });
    let moving: Animation | undefined;
    try {
      moving = animate(getMovingElement(view, barrier), keyframes);
    } catch (error) {
      // The browser refuses this motion. The route comes and goes without it.
      reportError(error);
      navigator.endTransition(route);
      return;
    }
    const dimming = animate(barrier.current, fade.keyframes);
    animations.current = [moving, dimming].filter((animation) => animation !== undefined);
    moving?.addEventListener('finish', () => {
      // It may have been turned back since.
      if (moving.playState !== 'finished') return;
      // What rests keeps no layer of its own.
      if (route.isOpen) for (const animation of animations.current) animation.cancel();
      navigator.endTransition(route);
    });
  });

  useLayoutEffect(() => {
    const { transition } = route.settings;
    if (!isReady || !route.isOpen || route.hasEntered) return;
    if (transition) move('in', transition);
    else navigator.endTransition(route);
  }, [navigator, route, isReady]);

  useLayoutEffect(() => {
    const { transition } = route.settings;
    if (!isLeaving) return;
    const running = animations.current.filter(({ playState }) => playState === 'running');
    if (running.some(({ currentTime }) => currentTime)) {
      for (const animation of running) {
        // After `reverse()` the end is sometimes told only when something else redraws the page.
        animation.playbackRate = -1;
        animation.play();
      }
    } else if (transition && route.hasEntered) {
      move('out', transition);
    } else {
      // Nobody has seen it yet.
      navigator.endTransition(route);
    }
  }, [navigator, route, isLeaving]);
}

/** A page moves as a whole, a dialog or sheet by its own size. */
function getMovingElement(
  view: RefObject<HTMLElement | null>,
  barrier: RefObject<HTMLElement | null>,
) {
  if (!barrier.current) return view.current;
  let element = view.current?.firstElementChild;
  // A theme around it has no box that could move.
  while (element && getComputedStyle(element).display === 'contents') {
    element = element.firstElementChild;
  }
  return element ?? view.current;
}
