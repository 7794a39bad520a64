/*
 * Runs whole lists in a browser: List puts a FeedListWrapper into a main element 600 pixels high
 * and, unless a test brings its own interceptor, answers requests with thirty made items. Those
 * are 200 pixels high each, so places on the page can be worked out by hand. Tests command the
 * list through the shared controller, move it with scrollTo, and then read positions or the lines
 * that cards have pushed to told. Controller, told and the card builder are set up anew before
 * each test.
 */
import { type ReactNode, useState } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { afterFrame } from '../../platform/after_frame';
import type { HttpResponse } from '../../platform/http/http_response';
import { lifecycle } from '../../platform/lifecycle';
import { BaseItem, Comment } from '../base_item';
import { CardComment } from '../cards/card_comment';
import { compareRanks } from '../compare_ranks';
import { ConfigManger } from '../config_manger';
import { FeedsDB } from '../feeds_db';
import type { RequestConfig } from '../request_config';
import { BaseCard } from './base_card';
import { CardFactory } from './card_factory';
import { FeedController } from './feed_controller';
import { FeedListWrapper } from './feed_list_wrapper';
import type { ListConfig, StickyHeaderSliverListConfig } from './list_config';

let controller: FeedController;
let removeBuilder: () => void;
/** What cards are told, as "appear 3 Scrolling". */
let told: string[];

/** A card is as high as its item says in its title. */
const makeItem = (place: number, height = 200) =>
  BaseItem.of({ id: `${place}`, rank: `${1000 - place}`, title: `${height}` });
const items = Array.from({ length: 30 }, (_, place) => makeItem(place));

beforeEach(() => {
  controller = new FeedController();
  told = [];
  // Only another title, and so another height, lets a card be built again. The function kept here
  // takes the builder out after the test.
  removeBuilder = CardFactory.registCardBuiler2((item) => (
    <BaseCard
      item={item}
      shoulRebuild={(old, item) => old.title !== item.title}
      appear={(type) => told.push(`appear ${item.id} ${type}`)}
      disappear={(type) => told.push(`disappear ${item.id} ${type}`)}
      onTap={() => told.push(`tap ${item.id}`)}
      buildContent={() => <p style={{ height: Number(item.title) }}>Card {item.id}</p>}
    />
  ));
});

afterEach(() => removeBuilder());

interface ListProps {
  listId?: string;
  config?: Partial<ListConfig | StickyHeaderSliverListConfig>;
  request?: RequestConfig;
  above?: ReactNode;
}

function List({ listId = 'list', config, request, above }: ListProps) {
  // Kept as state, not as a ref, so that the list is rendered again once the element is there; the
  // first time it gets null.
  const [scroller, setScroller] = useState<HTMLElement | null>(null);
  // What a test passes as request is spread last and replaces whole entries, so its
  // interceptorsWrapper takes the place of this one. FeedListWrapper keeps the config of its first
  // render.
  const requestConfig: RequestConfig = {
    path: '/test',
    deduplication: true,
    compareTo: (a, b) => compareRanks(a.rank, b.rank),
    interceptorsWrapper: {
      response(response) {
        response.data = { items: items.map((item) => item.toJson()) };
      },
    },
    ...request,
  };
  return (
    <main ref={setScroller} style={{ height: 600, overflow: 'auto' }}>
      {above}
      <FeedListWrapper
        controller={controller}
        listConfig={{ id: listId, ...config }}
        requestConfig={requestConfig}
        scroller={scroller}
      />
    </main>
  );
}

/**
 * Without exact, "Card 1" would also match "Card 10".
 */
const getCard = (id: string) => screen.getByText(`Card ${id}`, { exact: true });
const getTop = (id: string) => getCard(id).element().getBoundingClientRect().top;

/**
 * Browsers send the scroll event with a coming frame, so the rows that it brings get a second one
 * to settle.
 */
async function scrollTo(top: number) {
  screen.getByRole('main').element().scrollTop = top;
  await afterFrame();
  await afterFrame();
}

test('a new card on top is seen there', async () => {
  await render(<List />);
  await expect.element(getCard('0')).toBeInViewport();
  controller.insertCard([makeItem(-1)]);
  await expect.element(getCard('-1')).toBeInViewport();
});

test('an empty list says so, and has no end to load more at', async () => {
  const interceptorsWrapper = {
    response(response: HttpResponse) {
      response.data = { items: [] };
    },
  };
  const { container } = await render(
    <List request={{ interceptorsWrapper }} config={{ emptyWidget: 'Nothing' }} />,
  );
  // The pattern spans the whole text, so a footer with words of its own would fail it.
  await expect.element(container).toHaveTextContent(/^Nothing$/);
});

test('on a small screen all that stands for an empty list can be reached', async () => {
  const interceptorsWrapper = {
    response(response: HttpResponse) {
      response.data = { items: [] };
    },
  };
  const emptyWidget = <p style={{ height: 900 }}>Nothing</p>;
  await render(<List request={{ interceptorsWrapper }} config={{ emptyWidget }} />);
  await expect.element(screen.getByText('Nothing')).toBeInTheDocument();
  // The widget is 900 high in a scroller of 600; if it were cut off, scrollHeight would stay below
  // 900.
  expect(screen.getByRole('main').element().scrollHeight).toBeGreaterThanOrEqual(900);
});

/**
 * These are functions because the controller is only made in beforeEach, after this table.
 */
const changes: Record<string, () => void> = {
  'cards come on top': () => controller.insertCard([makeItem(-1), makeItem(-2, 350)]),
  'a card above goes': () => controller.deleteCard('2'),
  'a card above grows': () => controller.updateCard(makeItem(8, 330)),
  'the first card in sight goes, with others above': () => {
    // At 2100 the top edge cuts card 10, which lies from 2000 to 2200. With 10 and 11 gone, card
    // 12 is the first one left to hold on to.
    for (const id of ['3', '10', '11']) controller.deleteCard(id);
  },
};

test.each(Object.entries(changes))(
  'what is being read stays where it is when %s',
  async (_, change) => {
    await render(<List />);
    await expect.element(getCard('0')).toBeInViewport();
    // Steps smaller than the view let each card above be drawn and measured at 200. After one
    // jump, those never seen would still count with the estimate of 400.
    for (let top = 0; top <= 2100; top += 300) await scrollTo(top);
    const before = getTop('12');
    // Card 12 starts at 12 × 200 = 2400, less the 2100 scrolled.
    expect(before).toBe(300);
    change();
    await afterFrame();
    await afterFrame();
    expect(getTop('12')).toBe(before);
  },
);

test('it also stays when something above the list grows', async () => {
  const { rerender } = await render(<List above={<div style={{ height: 50 }} />} />);
  await expect.element(getCard('0')).toBeInViewport();
  await scrollTo(1050);
  const before = getTop('6');
  // What lies above the rows grows by 200, so the scroll position has to grow by as much.
  await rerender(<List above={<div style={{ height: 250 }} />} />);
  await afterFrame();
  await afterFrame();
  expect(getTop('6')).toBe(before);
});

test('commands wait for the cache, and still reach it when the list closes before', async () => {
  const request = { initLocalData: true, localDataTimeLimit: Number.POSITIVE_INFINITY };
  for (const [id, isClosed] of [
    ['open', false],
    ['closed', true],
  ] as const) {
    FeedsDB.syncDataFromState(id, [makeItem(1), makeItem(2)]);
    // Read before the spy is set, so that the held call can still give the real items.
    const found = FeedsDB.findBaseItemsById(id);
    // Gets its real function once the list asks for its cache. Until it is called the list isn't
    // ready, and commands queue up.
    let release = () => {};
    const reading = vi.spyOn(FeedsDB, 'findBaseItemsById').mockImplementation(async () => {
      await new Promise<void>((resolve) => {
        release = resolve;
      });
      return found;
    });
    const { unmount } = await render(<List listId={id} request={request} />);
    controller.deleteCard('1', { needSave: true });
    // Closing is queued as well, behind the delete, so the delete still runs first.
    if (isClosed) await unmount();
    // The call already under way stays held until release; only later ones, such as the poll
    // below, read the real cache again.
    reading.mockRestore();
    release();
    await expect.poll(() => FeedsDB.findBaseItemsById(id)).toMatchObject([{ id: '2' }]);
    // Both rounds share one controller, so this list closes before the next one attaches.
    if (!isClosed) await unmount();
  }
});

test('a card hears when it appears, and is built again only for another content', async () => {
  const { unmount } = await render(<List />);
  await expect.poll(() => told).toContain('appear 0 Scrolling');
  await getCard('1').click();
  expect(told).toContain('tap 1');
  const card = getCard('1').element();
  // The title is still "200", so shoulRebuild gives false and the element must remain the same.
  controller.updateCard(BaseItem.of({ ...makeItem(1), content: 'not shown' }));
  await afterFrame();
  expect(getCard('1').element()).toBe(card);

  told = [];
  lifecycle.change('inactive');
  expect(told).toContain('disappear 0 AppLifecycleState');
  told = [];
  lifecycle.change('resumed');
  // Three cards of 200 fill the 600 pixels. Those drawn beyond the edge hear nothing.
  expect(told).toEqual([0, 1, 2].map((id) => `appear ${id} AppLifecycleState`));

  // It is the only one that there is room for.
  controller.updateCard(makeItem(0, 1500));
  // Card 0 now reaches from -100 to 1400, so only 600 of its 1500 pixels show, and still it has to
  // count as in view.
  await scrollTo(100);
  told = [];
  controller.disappear('TabChange');
  controller.appear('TabChange');
  expect(told).toContain('disappear 0 TabChange');
  expect(told.filter((line) => line.startsWith('appear'))).toEqual(['appear 0 TabChange']);
  await unmount();
  expect(told).toContain('disappear 0 Dispose');
});

test('a tap on a card or a comment is a click, and opens the page of the item', async () => {
  const [openUrl, commitStat] = [vi.fn(), vi.fn()];
  ConfigManger.init({ bizApi: { openUrl, commitStat, expandZQParam: vi.fn() } });
  removeBuilder();
  // Assigned again so that afterEach removes this builder and not the one already gone.
  removeBuilder = CardFactory.registCardBuiler2((item) => (
    <BaseCard
      item={item}
      shoulRebuild={() => true}
      buildContent={() => <CardComment comments={[Comment.of({ message: `Card ${item.id}` })]} />}
    />
  ));
  await render(<List />);
  await screen.getByText('：Card 1', { exact: true }).click();
  // One call in all: the comment lies within the card, and a tap on it must not open the page
  // twice.
  expect(openUrl.mock.calls).toEqual([[items[1]]]);
  const clicks = commitStat.mock.calls.filter(([{ ev_ac }]) => ev_ac === 'clk');
  expect(clicks).toEqual([[expect.objectContaining({ item_id: '1' })]]);
  ConfigManger.init({});
});

test('what stands between two cards is seen', async () => {
  const separatorBuilder = (index: number) => <p style={{ height: 13 }}>After {index}</p>;
  await render(<List config={{ separatorBuilder }} />);
  await expect.element(screen.getByText('After 0')).toBeInViewport();
  const { top, bottom } = screen.getByText('After 0').element().getBoundingClientRect();
  // The separator takes the 13 pixels from 200 to 213 below the top of card 0, and card 1 follows
  // at once.
  expect([top, bottom]).toEqual([getTop('0') + 200, getTop('1')]);
});

test('a header is pale once the next one pushes it under what covers the top', async () => {
  const stickyHeaderBuilder = (index: number) => index % 3 === 0 && `From ${index}`;
  await render(<List config={{ stickyHeaderBuilder, stickyHeaderSize: { height: 50 } }} />);
  const header = screen.getByText('From 0');
  await expect.element(header).toBeInViewport();
  // This replaces the whole style attribute, so height and overflow are repeated.
  screen
    .getByRole('main')
    .element()
    .setAttribute('style', 'height: 600px; overflow: auto; --cover: 100px');
  // The first group is 650 high: 50 for its header and three cards of 200. At 450 it ends at 200,
  // so the header rests at 100 to 150, fully below the cover. At 530 it ends at 120, which leaves
  // 20 of the header's 50 pixels uncovered, and it fades.
  for (const [top, isPale] of [
    [450, false],
    [530, true],
  ] as const) {
    await scrollTo(top);
    expect(Number(getComputedStyle(header.element()).opacity) < 1).toBe(isPale);
  }
});
