import { type RefObject, useEffect } from 'react';

/**
 * Ends a page above the phone's keyboard, which many web views lay over it. The field that is typed in
 * stays in sight, and that part of the page beside it, if there is room.
 */
export function useKeyboardRoom(
  pageRef: RefObject<HTMLElement | null>,
  partRef?: RefObject<HTMLElement | null>,
) {
  useEffect(() => {
    const page = pageRef.current;
    const viewport = window.visualViewport;
    if (!page || !viewport) return;
    const makeRoom = () => {
      // iPhones also push the page up. Zoomed in, it moves under the user's fingers, too.
      const pushed = viewport.scale > 1 ? 0 : viewport.offsetTop;
      const covered = innerHeight - viewport.height * viewport.scale - pushed;
      page.style.paddingBottom = `${Math.max(0, covered)}px`;
    };
    const follow = () => {
      makeRoom();
      const field = document.querySelector(':focus:read-write');
      // Under a finger that taps a button, nothing may move.
      if (!field) return;
      partRef?.current?.scrollIntoView({ block: 'nearest' });
      field.scrollIntoView({ block: 'nearest' });
    };
    viewport.addEventListener('resize', follow);
    viewport.addEventListener('scroll', makeRoom);
    page.addEventListener('focusin', follow);
    return () => {
      viewport.removeEventListener('resize', follow);
      viewport.removeEventListener('scroll', makeRoom);
      page.removeEventListener('focusin', follow);
    };
  }, [pageRef, partRef]);
}
