/*
 * Checks the stack of containers and pages, on a new center for each test. `open` fills a
 * container and gives its pages their counts, and `getStack` reads the stack back by distance from
 * the top, so that one string shows both order and counts.
 */
import { beforeEach, expect, test } from 'vitest';
import { PageInfoCenter } from './page_info_center';
import { NavigatorInfoData, type PageInfoData } from './page_info_data';

let center: PageInfoCenter;

beforeEach(() => {
  center = new PageInfoCenter();
});

/** Opens pages in a container of their own, each with the count of those beneath it. */
function open(id: string, ...names: string[]) {
  center.pushPageNavigator(new NavigatorInfoData('container', id));
  return names.map((pageName) => {
    const page: PageInfoData = { pageName, uniqueId: id + pageName };
    // Pushing doesn't count, so the count is taken before the page goes in: the first page of an
    // empty stack gets 0.
    page.pageCount = center.getCurPageCount();
    center.pushPageInfo(page);
    return page;
  });
}

/** Names and counts of all pages, from the top down. */
function getStack() {
  const pages = Array.from({ length: center.getCurPageCount() }, (_, n) =>
    center.getLastPageInfo(n),
  );
  return pages.map((page) => `${page?.pageName} ${page?.pageCount}`).join();
}

test('pages are counted over all containers, also after one has gone', () => {
  open('1', 'a', 'b', 'c');
  open('2', 'a', 'b');
  expect(getStack()).toBe('b 4,a 3,c 2,b 1,a 0');
  expect(center.getLastPageInfo(5)).toBeUndefined();

  center.popPageNavigator('1');
  // The three pages of container 1 are gone, so the counts 3 and 4 become 0 and 1.
  expect(getStack()).toBe('b 1,a 0');
  center.popPageNavigator();
  // Nothing is left by now, so no container matches and the call does nothing.
  center.popPageNavigator();
  expect(getStack()).toBe('');
});

test('a page goes wherever it lies, and no other of its name', () => {
  const [covered] = open('1', 'a', 'b');
  open('2', 'a');
  center.removePageInfo(covered as PageInfoData);
  expect(getStack()).toBe('a 1,b 0');
  // Without the id this matches neither page, though one has the name.
  center.removePageInfo({ pageName: 'a' });
  expect(getStack()).toBe('a 1,b 0');
});

test('a page takes the place of another with its container and count', () => {
  const [, old] = open('1', 'a', 'b');
  center.replacePageInfo({ pageName: 'c' }, old as PageInfoData);
  expect(center.getCurPageInfo()).toEqual({
    pageName: 'c',
    navigatorName: 'container',
    pageCount: 1,
  });
});

test('without a container there is no page, and the first page brings one', () => {
  expect(center.popPageInfo()).toBeUndefined();
  expect(center.getCurPageInfo()).toBeUndefined();
  center.pushPageInfo();
  expect(center.getCurPageInfo()).toEqual({ pageName: 'default', navigatorName: 'default' });

  center.pushPageNavigator();
  // The empty container hides the page below it, while the count still goes over all containers.
  expect(center.getCurPageInfo()).toBeUndefined();
  expect(center.popPageInfo()).toBeUndefined();
  expect(center.getCurPageCount()).toBe(1);
});
