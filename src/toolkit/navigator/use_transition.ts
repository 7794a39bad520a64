import { type RefObject, useLayoutEffect, useRef } from 'react';
import { useChanges } from '../use_changes';
import type { Navigator } from './navigator';
import type { Route } from './route';
import { fade } from './transitions';

/** Moves a route's view in as soon as it is ready, and out the same way back from where it is. */
export function useTransition(
  navigator: Navigator,
  route: Route,
  view: RefObject<HTMLElement | null>,
  barrier: RefObject<HTMLElement | null>,
  isReady: boolean,
) {
  const isLeaving = useChanges(navigator, () => route.phase === 'leaving');
  const animations = useRef<Animation[]>([]);

  useLayoutEffect(() => {
    const { transition } = route.settings;
    if (!isReady || !route.isOpen || route.hasEntered) return;
    if (!transition) {
      navigator.endTransition(route);
      return;
    }
    const isCalm = matchMedia('(prefers-reduced-motion: reduce)').matches;
    const timing: KeyframeAnimationOptions = {
      duration: isCalm ? 0 : transition.duration,
      easing: transition.easing,
      fill: 'backwards',
    };
    const moving = getMovingElement(view, barrier)?.animate(transition.keyframes, timing);
    const dimming = barrier.current?.animate(fade.keyframes, timing);
    animations.current = [moving, dimming].filter((animation) => animation !== undefined);
    moving?.addEventListener('finish', () => {
      // It may have been turned back since.
      if (moving.playState === 'finished') navigator.endTransition(route);
    });
  }, [navigator, route, view, barrier, isReady]);

  useLayoutEffect(() => {
    if (!isLeaving) return;
    const [moving] = animations.current;
    // It has no way out, or nobody has seen it yet.
    if (!moving?.currentTime) {
      navigator.endTransition(route);
      return;
    }
    // The view may show another element by now.
    if (moving.effect instanceof KeyframeEffect) {
      moving.effect.target = getMovingElement(view, barrier);
    }
    for (const animation of animations.current) {
      animation.effect?.updateTiming({ fill: 'both' });
      // After `reverse()` the end is sometimes told only when something else redraws the page.
      animation.playbackRate = -1;
      animation.play();
    }
  }, [navigator, route, view, barrier, isLeaving]);
}

/** A page moves as a whole, a dialog or sheet by its own size. */
function getMovingElement(
  view: RefObject<HTMLElement | null>,
  barrier: RefObject<HTMLElement | null>,
) {
  return (barrier.current && view.current?.firstElementChild) ?? view.current;
}
