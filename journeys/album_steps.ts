/// <reference types="vite/client" />

import { getFamily } from '../src/album/store/album_tabs';
import { FeedsStoreInstance } from '../src/album/store/feeds_store_instance';
import { eventBus } from '../src/shell/events/event_bus';

// What the album knows and shows, on the app's own page.

export const tell = eventBus.emit.bind(eventBus);

/** For whom the store, the tabs and the pages are, each by the name of the family's child. */
export function readAlbum() {
  const { activeId = '', familyData } = FeedsStoreInstance.getStore().state;
  const names = [getFamily(familyData, activeId)?.kidsName ?? '我的宝贝'];
  const tabs = [...document.querySelectorAll<HTMLElement>('[data-tab]')];
  const mark = document.querySelector('[class*="_indicator_"]')?.getBoundingClientRect();
  for (const tab of tabs) {
    const { left, right } = tab.getBoundingClientRect();
    const isMarked = mark && Math.abs(mark.left - left) < 1 && Math.abs(mark.right - right) < 1;
    if (isMarked || tab.ariaSelected === 'true') names.push(tab.textContent);
  }
  const cards = [...document.querySelectorAll('article')].filter((card) => {
    const { left, right, top, bottom } = card.getBoundingClientRect();
    const isInSight = right > 0 && left < innerWidth && bottom > 0 && top < innerHeight;
    return isInSight && !card.closest('[data-offstage]');
  });
  for (const card of cards) names.push(card.querySelector('p')?.textContent?.split(' ')[0] ?? '');
  return {
    names: [...new Set(names)],
    cardCount: cards.length,
    tabs: tabs.map((tab) => tab.textContent),
  };
}
