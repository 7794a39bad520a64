import { type RefObject, useEffect } from 'react';

/**
 * Ends a page above the phone's keyboard, which many web views lay over it. Where there is little
 * room, a part of the page stays in sight beside the field that is typed in.
 */
export function useKeyboardRoom(
  pageRef: RefObject<HTMLElement | null>,
  partRef: RefObject<HTMLElement | null>,
) {
  useEffect(() => {
    const page = pageRef.current;
    const viewport = window.visualViewport;
    if (!page || !viewport) return;
    const follow = () => {
      const covered = innerHeight - viewport.height * viewport.scale;
      page.style.paddingBottom = `${Math.max(0, covered)}px`;
      for (const element of [partRef.current, page.querySelector(':focus')]) {
        element?.scrollIntoView({ block: 'nearest' });
      }
    };
    viewport.addEventListener('resize', follow);
    page.addEventListener('focusin', follow);
    return () => {
      viewport.removeEventListener('resize', follow);
      page.removeEventListener('focusin', follow);
    };
  }, [pageRef, partRef]);
}
