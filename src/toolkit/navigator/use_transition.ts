import { type RefObject, useLayoutEffect, useRef } from 'react';
import { useChanges } from '../use_changes';
import type { Navigator } from './navigator';
import type { Route } from './route';
import { fade } from './transitions';

/** Moves a route's view in, and out the same way back from wherever it has got to. */
export function useTransition(
  navigator: Navigator,
  route: Route,
  view: RefObject<HTMLElement | null>,
  barrier: RefObject<HTMLElement | null>,
) {
  const isLeaving = useChanges(navigator, () => route.phase === 'leaving');
  const animations = useRef<Animation[]>([]);

  useLayoutEffect(() => {
    const { transition } = route.settings;
    if (!transition) return;
    const isCalm = matchMedia('(prefers-reduced-motion: reduce)').matches;
    const timing: KeyframeAnimationOptions = {
      duration: isCalm ? 0 : transition.duration,
      easing: transition.easing,
      fill: 'backwards',
    };
    const moving = view.current?.animate(transition.keyframes, timing);
    const dimming = barrier.current?.animate(fade.keyframes, timing);
    animations.current = [moving, dimming].filter((animation) => animation !== undefined);
    for (const animation of animations.current) if (route.hasEntered) animation.finish();
    moving?.addEventListener('finish', () => {
      // It may have been turned back since.
      if (moving.playState === 'finished') navigator.endTransition(route);
    });
  }, [navigator, route, view, barrier]);

  useLayoutEffect(() => {
    if (!isLeaving) return;
    for (const animation of animations.current) {
      animation.effect?.updateTiming({ fill: 'both' });
      animation.reverse();
    }
  }, [isLeaving]);
}
