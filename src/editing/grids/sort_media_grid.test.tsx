/*
 * Tests the grid in a real browser, with touches and mouse events sent through a browser session,
 * so that holding, scrolling and clicks come about as they do for a user. A test builds a moment,
 * shows it, drags or taps, and then compares what the screen shows with what the moment holds.
 * Points are in pixels of the window and rely on the tile sizes that `Page` sets up.
 */
import { useState } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { FamilyItem } from '../../family/family_item';
import { FeedItem } from '../../moments/feed_item';
import type { MediaItem } from '../../moments/media/media_item';
import { MomentItem } from '../../moments/media/moment_item';
import { FeedItemWrapper } from '../../moments/published/feed_item_wrapper';
import { buildPhoto } from '../../moments/stores/test_moments';
import { afterFrame } from '../../platform/after_frame';
import { connectTestHost } from '../../platform/test_host';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import { mouse, type Point, session, touch } from '../../toolkit/test_hand';
import { PermissionHelper } from '../../ui/permission_helper/permission_helper';
import type { EditedMoment } from '../edited_moment';
import { DeleteArea } from './delete_area';
import { SortMediaGrid } from './sort_media_grid';

beforeEach(async () => {
  const host = connectTestHost();
  host.handle('host', () => null);
  host.handle('jux_media_plugin', () => null);
  vi.spyOn(console, 'info').mockReturnValue();
  // Grants the permission at once. The last test puts in an answer that waits.
  vi.spyOn(PermissionHelper, 'requestImagePermissionWithDialog').mockImplementation((callback) =>
    callback(true),
  );
  await session.send('Emulation.setTouchEmulationEnabled', { enabled: true });
});
// The setting belongs to the browser session and would outlast the test.
afterEach(() => session.send('Emulation.setTouchEmulationEnabled', { enabled: false }));

interface Hand {
  down: (point: Point) => Promise<void>;
  move: (point: Point) => Promise<void>;
  up: (point: Point) => Promise<void>;
}

/**
 * Letting go takes no point: the drop counts where the last move led.
 */
const finger = {
  down: (point: Point) => touch('touchStart', point),
  move: (point: Point) => touch('touchMove', point),
  up: () => touch('touchEnd'),
};

const mouseHand: Hand = {
  down: (point: Point) => mouse('mousePressed', point),
  move: (point: Point) => mouse('mouseMoved', point),
  up: (point: Point) => mouse('mouseReleased', point, 0),
};

/** Holds a tile until it can be dragged, and takes it to a point. */
async function drag(from: Point, to: Point, hand: Hand = finger) {
  await hand.down(from);
  // A move of more than 10 pixels before the hold time is over would end the hold, so the first
  // one waits for the mark of a held tile.
  await expect.poll(() => document.querySelector('[data-held]')).not.toBeNull();
  // From 50 to 155 the hand passes 81.5 and 113. It isn't lifted here: the caller does that, after
  // looking at the preview if need be.
  for (const part of [0.3, 0.6, 1]) {
    await hand.move([from[0] + (to[0] - from[0]) * part, from[1] + (to[1] - from[1]) * part]);
    await afterFrame();
  }
}

const family = FamilyItem.of({ familyId: '7' });
const onDeleteMoment = vi.fn();

/** Tiles of 100 pixels, 5 apart, on a page that scrolls. */
function Page({ moments }: { moments: EditedMoment[] }) {
  // Brings the red bar only during a drag, as the grid expects of its page.
  const [isDragging, setDragging] = useState(false);
  return (
    <>
      <main style={{ width: 310, height: '100%', overflow: 'auto' }}>
        {moments.map((moment) => (
          <SortMediaGrid
            key={moment.momentId}
            moment={moment}
            familyItem={family}
            onToggleDeleteArea={setDragging}
            onDeleteMoment={onDeleteMoment}
          />
        ))}
      </main>
      {isDragging && <DeleteArea />}
    </>
  );
}

/** One moment, which others change. */
function ChangingPage({ states: [first, ...others] }: { states: EditedMoment[] }) {
  const [moment, setMoment] = useState(first);
  return (
    <>
      <button type="button" onClick={() => setMoment(others.shift())}>
        Next state
      </button>
      {moment && <Page moments={[moment]} />}
    </>
  );
}

function createMoment(names: string) {
  const moment = MomentItem.buildMoment(1000);
  // Each letter becomes the path of one photo, so an order can be written and compared as a word.
  moment.medias = [...names].map((name) => buildPhoto(name));
  return moment;
}

/**
 * For tests that need many tiles: the limit of 9 holds for new moments alone.
 */
function createPublished(count: number) {
  const moment = new FeedItemWrapper('7', FeedItem.of({ id: '1' }));
  const photos = Array.from({ length: count }, (_, index) => buildPhoto(`${index}`));
  moment.addOrReplaceLocalMedia(photos);
  return moment;
}

const getNames = ({ medias }: MomentItem) => medias.map(({ path }) => path).join('');

async function showMoments(...moments: EditedMoment[]) {
  const page = await showTestPage(() => <Page moments={moments} />);
  await expect
    .element(screen.getByRole('button', { name: '照片1', exact: true }).first())
    .toBeVisible();
  return page;
}

/** In the order in which they are seen, whatever is dragged being a gap. */
function readTiles(moment: MomentItem) {
  const tiles = [...document.querySelectorAll<HTMLElement>('[data-index]')].map((tile) => {
    // Sorts by row, then by column: rows are 105 pixels apart and so 1050 in `place`, while `left`
    // stays below 310.
    const { left, top } = tile.getBoundingClientRect();
    const name = moment.medias[Number(tile.dataset.index)]?.path;
    return { place: top * 10 + left, name: tile.dataset.held ? '_' : name };
  });
  return tiles
    .sort((a, b) => a.place - b.place)
    .map(({ name }) => name)
    .join('');
}

const a: Point = [50, 50];
const belowAll: Point = [50, 600];
const redBar: Point = [100, innerHeight - 40];

// Each row has the point, the order seen during the drag and the order after it. Tile and gap make
// 105 pixels, and half a gap is added: y 155 gives 157.5 / 105, row 1, so place 3. In a gap, x 102
// gives 104.5 and stays in column 0, but 103.5 gives 106, column 1. The tile for adding is place
// 6, which is no item's place, so nothing moves.
test.each<[string, Hand, Point, string, string]>([
  ['a finger', finger, [50, 155], 'bcd_ef', 'bcdaef'],
  ['the mouse', mouseHand, [50, 155], 'bcd_ef', 'bcdaef'],
  ['in the first half of a gap', finger, [102, 50], '_bcdef', 'abcdef'],
  ['in the second half of a gap', finger, [103.5, 50], 'b_cdef', 'bacdef'],
  ['over the tile for adding', finger, [50, 260], '_bcdef', 'abcdef'],
  ['on its own place', mouseHand, [60, 60], '_bcdef', 'abcdef'],
  ['beside the tiles', finger, belowAll, '_bcdef', 'abcdef'],
])('sorts: %s', async (_, hand, to, preview, order) => {
  const moment = createMoment('abcdef');
  await showMoments(moment);
  await drag(a, to, hand);
  await expect.poll(() => readTiles(moment)).toBe(preview);
  await hand.up(to);
  await expect.poll(() => readTiles(moment)).toBe(order);
  expect(getNames(moment)).toBe(order);
  // The click that follows the release of the mouse must not open the viewer.
  expect(appNavigator.top?.name).toBe('/');
});

test('a photo stays in its moment', async () => {
  const moments = [createMoment('abc'), createMoment('def')] as const;
  await showMoments(...moments);
  // The first grid has two rows and ends at 205, so this point is outside it, and a grid looks for
  // places only in its own box.
  await drag(a, [155, 270]);
  await finger.up();
  expect(moments.map(getNames)).toEqual(['abc', 'def']);
});

test('the red bar deletes what is dragged, whatever another finger does meanwhile', async () => {
  const moment = createMoment('abcd');
  await showMoments(moment);
  await drag([155, 50], redBar);
  const closeFirst: Point = [95, 5];
  // If this touch got through to the grid, its `pointerdown` would end the running drag without a
  // drop.
  await touch('touchStart', redBar, closeFirst);
  // The second one is up again.
  await touch('touchMove', redBar);
  expect(getNames(moment)).toBe('abcd');
  await finger.up();
  await expect.poll(() => getNames(moment)).toBe('acd');
  await expect.element(screen.getByRole('img', { name: '删除' })).not.toBeInTheDocument();
});

test('a photo is not deleted because the red bar comes up under the finger', async () => {
  const moment = createPublished(30);
  await showMoments(moment);
  // Ends 5 pixels from its start, within the 30 in which the bar doesn't count as a target.
  await drag(redBar, [redBar[0] + 5, redBar[1]]);
  await finger.up();
  expect(moment.mediaWrappers).toHaveLength(30);
});

test('a drag changes nothing when a late answer has brought other photos', async () => {
  const moment = createMoment('abcd');
  await showMoments(moment);
  await drag(a, redBar);
  // Same length, other order: index 0 is now d, so going by the index would delete the wrong
  // photo.
  moment.medias.reverse();
  await finger.up();
  expect(getNames(moment)).toBe('dcba');
});

test('a drag ends with its page', async () => {
  const page = await showMoments(createMoment('ab'));
  await drag(a, belowAll);
  await page.unmount();
  // Unmounting has to end the drag and take the copy of the tile out of the overlay, though the
  // finger is still down.
  expect(appNavigator.overlay.entries).toEqual([]);
  await finger.up();
});

test('near the lower edge the page scrolls on, and the photo lands where it is seen', async () => {
  const moment = createPublished(300);
  const [first] = moment.mediaWrappers;
  await showMoments(moment);
  const scroller = document.querySelector('main');
  await drag(a, [155, innerHeight - 130]);
  await expect.poll(() => scroller?.scrollTop).toBeGreaterThan(1000);
  await finger.move([155, 400]);
  await afterFrame();
  // Scrolled by 1200, this is 1602.5 / 105, row 15. With x 155 in column 1 the photo lands at
  // index 46.
  const row = Math.floor((400 + (scroller?.scrollTop ?? 0) + 2.5) / 105);
  await finger.up();
  await expect.poll(() => first && moment.mediaWrappers.indexOf(first)).toBe(row * 3 + 1);
});

test('a double tap deletes one photo, on its tile and in the viewer', async () => {
  const moment = createMoment('abc');
  await showMoments(moment);
  // Needs the exact name, as 照片1 is also part of 删除照片1.
  const tapTwice = (name: string) => screen.getByRole('button', { name, exact: true }).dblClick();
  await tapTwice('删除照片1');
  expect(getNames(moment)).toBe('bc');
  // Waits until the double tap is over, or the grid would swallow the next click too.
  await new Promise((resolve) => setTimeout(resolve, 400));
  await screen.getByRole('button', { name: '照片2', exact: true }).click();
  // The last page: another one comes in sight.
  await tapTwice('删除');
  expect(getNames(moment)).toBe('b');
  // Of two photos the second tap spared one, and the viewer stays open for it.
  await expect.element(screen.getByText('1/1')).toBeVisible();
  expect(appNavigator.top?.name).not.toBe('/');
});

test('a moment with more photos than tiles shows more with each tap, and then always all', async () => {
  const moment = createMoment('abcdefghijklmnopqrst');
  await showMoments(moment);
  // A tile gives one character. The last tile, for more or for adding, has no index and isn't
  // counted: limits of 9 and 18 give 8 and 17, and 27 covers all 20.
  const countTiles = () => readTiles(moment).length;
  await expect.poll(countTiles).toBe(8);
  await screen.getByRole('button', { name: '照片9', exact: true }).click();
  await expect.poll(countTiles).toBe(17);
  await screen.getByRole('button', { name: '照片18', exact: true }).click();
  await expect.poll(countTiles).toBe(20);
  await expect.element(screen.getByRole('button', { name: '添加照片或视频' })).toBeVisible();
});

test('nobody can leave a moment without photos but by deleting it', async () => {
  const moment = createMoment('a');
  await showMoments(moment);
  await screen.getByRole('button', { name: '删除照片1' }).click();
  await drag(a, redBar);
  await finger.up();
  await screen.getByRole('button', { name: '添加照片或视频' }).click();
  await expect.poll(() => appNavigator.top?.name).toBe('/flarn/filePickerPage');
  const nothing: MediaItem[] = [];
  appNavigator.top?.close(nothing);
  // One call each for the button, the red bar and the empty pick. The photo stays, because the
  // grid only asks.
  await expect.poll(() => onDeleteMoment.mock.calls.length).toBe(3);
  expect(getNames(moment)).toBe('a');
});

test('photos are added as soon as the user allows them, to the moment as it is then', async () => {
  let allow = (_: boolean) => {};
  vi.mocked(PermissionHelper.requestImagePermissionWithDialog).mockImplementation((callback) => {
    allow = callback;
  });
  const newest = createPublished(2);
  await showTestPage(() => <ChangingPage states={[createPublished(1), newest]} />);
  await screen.getByRole('button', { name: '添加照片或视频' }).click();
  await screen.getByRole('button', { name: 'Next state' }).click();
  await expect.element(screen.getByRole('button', { name: '删除照片2' })).toBeVisible();
  expect(appNavigator.top?.name).toBe('/');
  // The picker opens after the moment was changed, so it must start from the two photos of the
  // newest one. With one more picked, that makes 3.
  allow(true);
  await expect.poll(() => appNavigator.top?.name).toBe('/flarn/filePickerPage');
  appNavigator.top?.close([...newest.newAddedMedias, buildPhoto('new')]);
  await expect.poll(() => newest.mediaWrappers.length).toBe(3);
});
