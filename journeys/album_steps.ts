/// <reference types="vite/client" />

import { FeedsStoreInstance } from '../src/album_state/feeds_store_instance';
import { FamilyItem } from '../src/family/family_item';
import { getFamily } from '../src/family/get_families';
import { eventBus } from '../src/shell/events/event_bus';
import { appNavigator } from '../src/toolkit/navigator/app_navigator';

// What the album knows and shows, on the app's own page.

export const tell = eventBus.emit.bind(eventBus);

/** Not the one in front, which would open a page. Tells whether it has tapped. */
export function tapTab(id = '') {
  const tab = document.querySelector<HTMLElement>(`[data-tab="${id}"][aria-selected="false"]`);
  tab?.click();
  return Boolean(tab);
}

/** For whom the store, the marks of the tabs and the cards in sight are, by the names of the kids. */
export function readAlbum() {
  const { activeId, familyData } = FeedsStoreInstance.getStore().state;
  const getName = (id = '') => getFamily(familyData, id)?.kidsName ?? '我的宝贝';
  const tabs = [...document.querySelectorAll<HTMLElement>('[data-tab]')];
  const [mark] = document.querySelectorAll('[class*="_indicator_"]');
  const marked = tabs.filter((tab) => tab.ariaSelected === 'true' || (mark && isSame(tab, mark)));
  const cards = [...document.querySelectorAll('article')].filter(isInSight);
  const names = [
    getName(activeId),
    ...marked.map((tab) => getName(tab.dataset.tab)),
    ...cards.map((card) => card.querySelector('p')?.textContent?.split(' ')[0]),
  ];
  return {
    names: [...new Set(names)],
    cardCount: cards.length,
    tabIds: tabs.map((tab) => tab.dataset.tab),
  };
}

/** Gives for whom the button publishes, or nothing if it is about to change. */
export function tapPublish() {
  const [front, ...others] = readAlbum().names;
  const buttons = [...document.querySelectorAll('button')];
  const button = buttons.find(({ textContent }) => textContent === '发布');
  if (!button || others.length > 0) return undefined;
  button.click();
  return front;
}

/** For whom the page on top would publish, by the names of the kids. */
export function readPublisher() {
  const query = appNavigator.top?.name?.split('/flarn/filePickerPage?')[1];
  const family = new URLSearchParams(query).get('family_item');
  return family && FamilyItem.fromJson(JSON.parse(family)).kidsName;
}

function isSame(tab: Element, mark: Element) {
  const [a, b] = [tab.getBoundingClientRect(), mark.getBoundingClientRect()];
  return Math.abs(a.left - b.left) < 1 && Math.abs(a.right - b.right) < 1;
}

function isInSight(card: Element) {
  if (card.closest('[data-offstage]')) return false;
  const { left, right, top, bottom } = card.getBoundingClientRect();
  return right > 0 && left < innerWidth && bottom > 0 && top < innerHeight;
}

/** Completes once something has asked the album to show a family. */
export function waitForSwitch() {
  return new Promise<void>((resolve) => {
    const stop = eventBus.on('EVENT_VOG_SWITCH_FAMILY', () => {
      stop();
      resolve();
    });
  });
}
