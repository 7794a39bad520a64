import { type RefObject, useLayoutEffect, useRef } from 'react';
import { afterFrame } from '../../platform/after_frame';

/** Gives the keyboard to a layer that comes on top, where it last had it there. */
export function useFocus(layer: RefObject<HTMLElement | null>, isOnTop: boolean) {
  const last = useRef<HTMLElement>(null);

  useLayoutEffect(() => {
    const element = layer.current;
    if (!isOnTop || !element) return;
    let isLeft = false;
    const focus = (target: HTMLElement | null) => {
      // It isn't taken from a page around the app.
      if (isLeft || !document.hasFocus() || element.contains(document.activeElement)) return;
      target?.focus({ preventScroll: true });
    };
    focus(last.current);
    // What had it may be gone or disabled by now. The layer gets it only behind its first frame, which
    // would come later for it.
    void afterFrame().then(() => focus(element));
    return () => {
      isLeft = true;
      const focused = document.activeElement;
      last.current = focused instanceof HTMLElement && element.contains(focused) ? focused : null;
    };
  }, [layer, isOnTop]);
}
