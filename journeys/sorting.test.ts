/*
 * Publishes a moment with 18 photos, reorders them in the editor and compares the order on the
 * published card. Mouse and finger both work through Hand, so hold and drag serve either. Each
 * drag goes by way of an edge, since start and goal need not be on the screen together.
 */
import type { Locator, Page } from 'playwright';
import { expect, test } from 'vitest';
import { press } from './phone';
import { publishMoments } from './publish_moments';
import { createFamily, openAlbum } from './shared_album';

type Point = readonly [x: number, y: number];

/** What holds a photo. Points are those of the page around the phone. */
interface Hand {
  down: (point: Point) => Promise<unknown>;
  move: (point: Point) => Promise<unknown>;
  up: () => Promise<unknown>;
}

/**
 * Moves go in three steps, so the page gets events on the way and not just one at the goal.
 */
const getMouse = ({ mouse }: Page): Hand => ({
  async down(point) {
    await mouse.move(...point);
    await mouse.down();
  },
  move: (point) => mouse.move(...point, { steps: 3 }),
  up: () => mouse.up(),
});

/**
 * Sends touches through a DevTools session, which only Chromium offers. A touchEnd must carry no
 * points, hence the empty default.
 */
async function getFinger(phone: Page): Promise<Hand> {
  const input = await phone.context().newCDPSession(phone);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', points: Point[] = []) =>
    input.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: points.map(([x, y]) => ({ x, y })),
    });
  return {
    down: (point) => touch('touchStart', [point]),
    move: (point) => touch('touchMove', [point]),
    up: () => touch('touchEnd'),
  };
}

/**
 * A tile at x 100 that is 80 wide gives x 140. Without a box the result is [0, 0].
 */
async function getMiddle(place: Locator): Promise<Point> {
  const { x = 0, y = 0, width = 0, height = 0 } = (await place.boundingBox()) ?? {};
  return [x + width / 2, y + height / 2];
}

test('18 photos are sorted by mouse and finger, on a page that scrolls', async () => {
  const { mother, familyId, getCards } = await createFamily(['13370000005', '13370000006']);
  const moment = { time: Date.now() - 86_400_000, text: '早安', photos: 18 };
  const [id = ''] = await publishMoments(mother, familyId, [moment]);
  const { phone, app, page } = await openAlbum(mother);
  await app.getByText('早安').waitFor();
  await press(app, '更多');
  await press(app, '编辑');
  await page.getByRole('heading', { name: '编辑记录' }).waitFor();
  const scroller = page.locator('main');
  // The index is that of the place, not of the photo: after the first drag, place 16 holds photo
  // 17.
  const getTile = (index: number) => page.locator(`[data-index="${index}"]`);
  const held = page.locator('[data-held]');

  const hold = async (hand: Hand, index: number) => {
    // Waits until the page has come in.
    await getTile(index).hover();
    await hand.down(await getMiddle(getTile(index)));
    // Moving may only begin once the page has marked the photo as held.
    await held.waitFor({ state: 'attached' });
  };
  /** Drags a photo to the edge, where the page scrolls as far as it can, and from there to its new place. */
  const drag = async (hand: Hand, from: number, to: number, edge: number) => {
    await hold(hand, from);
    await hand.move([240, edge]);
    const scroll = () => scroller.evaluate((main) => main.scrollTop);
    const end = await scroller.evaluate((main) => main.scrollHeight - main.clientHeight);
    await expect.poll(scroll).toBeCloseTo(to > from ? end : 0, 0);
    // Measured after the scrolling, which shifts every tile.
    const place = await getMiddle(getTile(to));
    await hand.move(place);
    // Both the gap and the photo above it.
    for (const sight of [held, app.locator('[class*="_copy_"]')]) {
      await expect
        .poll(() => getMiddle(sight).then(([x, y]) => Math.hypot(x - place[0], y - place[1])))
        .toBeLessThan(5);
    }
    await hand.up();
    // The next drag must not find the mark of this one.
    await held.waitFor({ state: 'detached' });
  };

  const mouse = getMouse(phone);
  // Gives 1 to 17, then 0. The finger next takes photo 17 from place 16 to place 1, which gives 1,
  // 17, 2 to 16, 0.
  await drag(mouse, 0, 17, 720);
  await drag(await getFinger(phone), 16, 1, 130);
  // A photo let go outside the phone must leave the order as it was.
  await hold(mouse, 2);
  await mouse.move([700, 400]);
  await mouse.up();
  await press(app, '发布');
  await page.getByRole('tab', { name: '小禾' }).waitFor();
  const [card] = await getCards([id]);
  // Holds 2 to 15, the photos between the two moved ones at the front and the last two.
  const middle = Array.from({ length: 14 }, (_, index) => index + 2);
  expect(card?.thumbnails.map(({ index }) => index)).toEqual([1, 17, ...middle, 16, 0]);
});
