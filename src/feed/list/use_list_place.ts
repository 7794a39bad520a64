import { type RefObject, useLayoutEffect, useState } from 'react';
import { shiftScroll } from '../../toolkit/scroll_shift';

/**
 * Where a list begins in its scroller, and how much room that has from there on. What is being read
 * stays in its place when something above the list grows or shrinks.
 */
export function useListPlace(scroller: HTMLElement | null, list: RefObject<HTMLElement | null>) {
  const [place, setPlace] = useState({ top: 0, room: 0 });

  useLayoutEffect(() => {
    if (!scroller) return;
    // The browser would keep the place, too.
    scroller.style.overflowAnchor = 'none';
    const getTop = () => getPageTop(list.current) - getPageTop(scroller);
    let last = getTop();
    const measure = () => {
      const top = getTop();
      const room = scroller.clientHeight - top;
      setPlace((place) => (place.top === top && place.room === room ? place : { top, room }));
      const growth = top - last;
      if (growth !== 0 && scroller.scrollTop > last) {
        shiftScroll(scroller, () => {
          scroller.scrollTop += growth;
        });
      }
      last = top;
    };
    measure();
    const observer = new ResizeObserver(measure);
    for (const element of [scroller, ...findAbove(list.current, scroller)]) {
      observer.observe(element);
    }
    return () => observer.disconnect();
  }, [scroller, list]);

  return place;
}

/** From the page's top, wherever scrollers and pulls have moved the element to. */
function getPageTop(element: Element | null): number {
  if (!(element instanceof HTMLElement)) return 0;
  return element.offsetTop + getPageTop(element.offsetParent);
}

/** What lies above an element in its scroller. */
function findAbove(element: Element | null, scroller: Element) {
  const found: Element[] = [];
  for (let inner = element; inner && inner !== scroller; inner = inner.parentElement) {
    let sibling = inner.previousElementSibling;
    for (; sibling; sibling = sibling.previousElementSibling) found.push(sibling);
  }
  return found;
}
