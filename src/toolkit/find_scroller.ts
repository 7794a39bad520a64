/** What scrolls an element, if anything does. */
export function findScroller({ parentElement }: Element): Element | null {
  if (!parentElement) return null;
  const { overflowY } = getComputedStyle(parentElement);
  return ['auto', 'scroll'].includes(overflowY) ? parentElement : findScroller(parentElement);
}
