/*
 * Scrolls a real element smoothly and checks what the shared `scrollNotifications` tells of it.
 * Both tests use that one object, whose listeners on the document stay once they are added.
 */
import { expect, test } from 'vitest';
import { scrollNotifications } from './scroll_notifications';

function showScroller() {
  document.body.innerHTML = `<div style="height: 100px; overflow: auto">
    <div style="height: 1000px"></div>
  </div>`;
  return document.body.firstElementChild as Element;
}

test('what has left the page scrolls no more', async () => {
  const scroller = showScroller();
  // Starts the listening before the scroll begins.
  scrollNotifications.subscribe(() => {});
  scroller.scrollTo({ top: 900, behavior: 'smooth' });
  await expect.poll(() => scrollNotifications.scrollers).toEqual([scroller]);
  // Removed in mid-scroll; the getter itself drops elements that are no longer connected.
  scroller.remove();
  expect(scrollNotifications.scrollers).toEqual([]);
});

test('scrolling anywhere is told from its start to its end', async () => {
  const scroller = showScroller();
  const types: string[] = [];
  const stop = scrollNotifications.subscribe((event) => {
    // The notifier tells of every scroller in the page, so others are left out.
    if (event.scroller === scroller) types.push(event.type);
  });
  scroller.scrollTo({ top: 300, behavior: 'smooth' });
  await expect.poll(() => types.at(-1)).toBe('end');
  stop();
  expect(types.slice(0, 2)).toEqual(['start', 'update']);
  expect(types.filter((type) => type !== 'update')).toEqual(['start', 'end']);
});
