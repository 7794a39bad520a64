import { beforeEach, expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { FamilyItem } from '../../family/family_item';
import { momentNotifier } from '../../moments/engine/moment_notifier';
import { afterFrame } from '../../platform/after_frame';
import { eventBus } from '../../shell/events/event_bus';
import { shiftScroll } from '../../toolkit/scroll_shift';
import { FeedTab } from './feed_tab';
import type { FeedsTabItem } from './feeds_tab_item';

const height = 142;
const showTab = vi.fn();

beforeEach(() => showTab.mockReset());

const makeTab = (id: string): FeedsTabItem => ({
  type: 'family',
  id,
  title: id,
  familyItem: FamilyItem.of({ familyId: id }),
  unreadItem: undefined,
});

function Album({ ids, activeId }: { ids: string; activeId: string }) {
  return (
    <div style={{ position: 'fixed', inset: 0 }}>
      <FeedTab
        tabType="Normal"
        feedsTabItems={[...ids].map(makeTab)}
        activeId={activeId}
        feedsTabBarBuilder={({ title }) => title}
        feedsTabViewBuilder={buildPage}
        onPositionChange={showTab}
      />
    </div>
  );
}

const buildPage = (id: string) => <p style={{ height: 5000, margin: 0 }}>page {id}</p>;

const getPage = (id: string) => screen.getByText(`page ${id}`);
const getTop = (element: Element) => element.getBoundingClientRect().top;

/** How much of the header is in sight, and how far down the page begins below it. */
function read(id: string) {
  const header = screen.getByRole('tablist').element().getBoundingClientRect();
  return [header.bottom, header.bottom - getTop(getPage(id).element())].map(Math.round);
}

async function scroll(id: string, top: number) {
  const scroller = getPage(id).element().parentElement?.parentElement;
  scroller?.scrollTo({ top });
  await afterFrame();
  return scroller as HTMLElement;
}

test('the pages share how far the header is open, and each goes on where it was left', async () => {
  const { rerender } = await render(<Album ids="ab" activeId="a" />);
  const show = (id: string) => rerender(<Album ids="ab" activeId={id} />);
  expect(read('a')).toEqual([height, 0]);
  expect(getPage('b').query()).toBeNull();
  await scroll('a', height + 1000);
  expect(read('a')[0]).toBeLessThanOrEqual(0);

  await show('b');
  await scroll('b', 42);
  expect(read('b')).toEqual([height - 42, 0]);
  await show('a');
  expect(read('a')).toEqual([height - 42, 1000]);

  // Rows above those in sight turn out higher.
  const scroller = await scroll('a', 1042);
  shiftScroll(scroller, () => scroller.scrollBy(0, 300));
  await afterFrame();
  expect(read('a')).toEqual([height - 42, 1300]);

  // Up, it opens; down, it goes at once, and then comes back only at the top.
  await scroll('a', 1000);
  expect(read('a')).toEqual([height, 1000]);
  await scroll('a', 1030);
  expect(read('a')).toEqual([height - 30, 1000]);
  await scroll('a', 2000);
  await scroll('a', 500);
  expect(read('a')[0]).toBeLessThanOrEqual(0);
});

/** Moves a finger over the page, `way` widths of the screen to the side. */
function swipe(element: Element, way: number) {
  const tell = (type: string, share: number) =>
    element.dispatchEvent(
      new PointerEvent(type, {
        bubbles: true,
        isPrimary: true,
        buttons: 1,
        clientX: innerWidth * (0.5 + way * share),
      }),
    );
  tell('pointerdown', 0);
  for (const share of [0.2, 0.6, 1]) tell('pointermove', share);
  return () => tell('pointerup', 1);
}

test('a swipe brings the next page under the same header, and none beyond the last', async () => {
  vi.spyOn(Element.prototype, 'setPointerCapture').mockImplementation(() => {});
  await render(<Album ids="abc" activeId="a" />);
  const lift = swipe(getPage('a').element(), -0.9);
  await expect.element(getPage('b')).toBeVisible();
  expect(read('a')).toEqual([height, 0]);
  expect(screen.getByRole('tablist').element().getBoundingClientRect().left).toBe(0);
  expect(showTab).not.toHaveBeenCalled();
  lift();
  expect(showTab.mock.calls).toEqual([['b']]);
  await expect.element(getPage('a')).not.toBeVisible();
  expect(getPage('c').query()).toBeNull();

  await screen.getByRole('tab', { name: 'c' }).click();
  await expect.element(getPage('b')).not.toBeVisible();
  swipe(getPage('c').element(), -0.9)();
  expect(showTab.mock.calls).toEqual([['b'], ['c']]);
  expect(read('c')).toEqual([height, 0]);
});

test('a page whose tab goes leaves the header to the one that is in front then', async () => {
  const { rerender } = await render(<Album ids="ab" activeId="b" />);
  await scroll('b', 60);
  await rerender(<Album ids="a" activeId="a" />);
  expect(read('a')).toEqual([height - 60, 0]);
});

test('a double tap leads to the top, and then asks for new moments', async () => {
  const refresh = vi.spyOn(momentNotifier, 'requestList').mockImplementation(() => {});
  await render(<Album ids="ab" activeId="b" />);
  await scroll('b', 3000);
  eventBus.emit('MULTI_TAB_ON_MAIN_PAGE_SELECTED_DOUBLE_TAP');
  expect(refresh).not.toHaveBeenCalled();
  await expect.poll(() => refresh.mock.calls).toEqual([['b']]);
  expect(read('b')).toEqual([height, 0]);
});
