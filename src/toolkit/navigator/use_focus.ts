import { type RefObject, useLayoutEffect, useRef } from 'react';

/** Gives the keyboard to a layer that comes on top, where it last had it there. */
export function useFocus(layer: RefObject<HTMLElement | null>, isOnTop: boolean) {
  const last = useRef<HTMLElement>(null);

  useLayoutEffect(() => {
    const element = layer.current;
    if (!isOnTop || !element) return;
    // What had it may be gone or disabled by now. Nor is it taken from a page around the app.
    for (const target of document.hasFocus() ? [last.current, element] : []) {
      if (!element.contains(document.activeElement)) target?.focus({ preventScroll: true });
    }
    return () => {
      const focused = document.activeElement;
      last.current = focused instanceof HTMLElement && element.contains(focused) ? focused : null;
    };
  }, [layer, isOnTop]);
}
