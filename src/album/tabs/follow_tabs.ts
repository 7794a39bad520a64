import type { TabSlide } from './tab_slide';

/**
 * Keeps the indicator of a tab bar over the tab in front, and brings that tab to the middle of the bar,
 * also half way from one to the other. Gives the function that ends it.
 */
export function followTabs(slide: TabSlide, bar: HTMLElement, indicator: HTMLElement) {
  const tabs = new Map<string | undefined, HTMLElement>();
  for (const tab of bar.querySelectorAll<HTMLElement>('[data-tab]')) tabs.set(tab.dataset.tab, tab);
  let restingId: string | undefined;
  /** Where the bar stood for the tab from which the pages slide. */
  let start: { readonly tab: HTMLElement | undefined; readonly left: number } | undefined;

  /** From right to left the bar counts its place from the right. */
  const getMiddle = (tab: HTMLElement) => {
    const { clientWidth, scrollWidth } = bar;
    const origin = getComputedStyle(bar).direction === 'rtl' ? scrollWidth - clientWidth : 0;
    return tab.offsetLeft + (tab.offsetWidth - clientWidth) / 2 - origin;
  };

  const scroll = (front: HTMLElement, other: HTMLElement | undefined, share: number) => {
    if (other) {
      start ??= { tab: tabs.get(restingId), left: bar.scrollLeft };
      const { tab, left } = start;
      const [from, to] = [front, other].map((end) => (end === tab ? left : getMiddle(end)));
      bar.scrollLeft = blend(from, to, share);
      return;
    }
    start = undefined;
    // Where it is, the user may have moved the bar.
    if (slide.frontId !== restingId) bar.scrollLeft = getMiddle(front);
    restingId = slide.frontId;
  };

  const follow = () => {
    const { frontId, otherId, otherShare } = slide;
    const front = tabs.get(frontId);
    if (!front) return;
    const other = tabs.get(otherId);
    const { offsetLeft, offsetWidth } = other ?? front;
    indicator.style.translate = `${blend(front.offsetLeft, offsetLeft, otherShare)}px`;
    indicator.style.width = `${blend(front.offsetWidth, offsetWidth, otherShare)}px`;
    for (const tab of tabs.values()) {
      const share = tab === front ? 1 - otherShare : tab === other ? otherShare : 0;
      tab.style.setProperty('--shown', String(share));
    }
    scroll(front, other, otherShare);
  };

  follow();
  const stopSlide = slide.subscribe(follow);
  const observer = new ResizeObserver(follow);
  for (const tab of tabs.values()) observer.observe(tab);
  return () => {
    stopSlide();
    observer.disconnect();
  };
}

function blend(from = 0, to = 0, share = 0) {
  return from + (to - from) * share;
}
