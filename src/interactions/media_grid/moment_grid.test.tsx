/*
 * Renders the grid in a real browser and checks how many tiles appear, how large they are and what
 * text lies on them. The showGrid helper builds a moment and hands back the scrolling box, the
 * grid and a function that reads the present tiles afresh. One table covers small grids, the other
 * test a grid long enough to be built in parts.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { render } from 'vitest-browser-react';
import { MediaItem } from '../../moments/media/media_item';
import { MomentItem } from '../../moments/media/moment_item';
import { connectTestHost } from '../../platform/test_host';
import { MomentGrid } from './moment_grid';

beforeEach(() => {
  vi.spyOn(console, 'info').mockReturnValue();
  connectTestHost().handle('host', () => false);
});

/** A grid of photos, and one video in the ninth place, in a page of 335 pixels that scrolls. */
async function showGrid(count: number, expand: boolean, crossAxisCount?: number) {
  const moment = MomentItem.buildMoment();
  moment.medias = Array.from({ length: count }, (_, index) =>
    MediaItem.of({ path: `/${index}`, mediaType: index === 8 ? 3 : 1, duration: 5000 }),
  );
  const { container } = await render(
    <div style={{ width: 335, height: 600, overflow: 'auto' }}>
      <MomentGrid
        momentItem={moment}
        {...{ expand, crossAxisCount }}
        maskBuilder={(index, _columns, isLast) => <i data-tile={index}>{isLast && '!'}</i>}
      />
    </div>,
  );
  const scroller = container.firstElementChild as HTMLElement;
  const getTiles = () => [...container.querySelectorAll<HTMLElement>('[data-tile]')];
  // The checks in the tests read the tiles without waiting, so the first ones must be there before
  // this returns.
  await expect.poll(getTiles).not.toEqual([]);
  return { scroller, getTiles, grid: scroller.firstElementChild as HTMLElement };
}

// With gaps of 5 pixels, three columns are (335 - 10) / 3 = 108 pixels wide, and four rows are 340
// * 4 / 3 - 5 = 448 high. The last row has no "!" because the twelfth media is not shown, and the
// 3 stands in place of the video's duration.
test.each([
  [1, true, undefined, 1, 335, 335, '!'],
  [2, true, undefined, 2, 165, 165, '!'],
  [2, true, 3, 2, 108, 108, '!'],
  [4, true, undefined, 4, 165, 335, '!'],
  [12, true, undefined, 12, 108, 448, '0:05!'],
  [12, false, undefined, 9, 108, 335, '3'],
])('%i medias, all: %s, columns: %s', async (count, all, columns, tiles, width, height, text) => {
  const { grid, getTiles } = await showGrid(count, all, columns);
  expect(getTiles()).toHaveLength(tiles);
  expect(getTiles()[0]?.parentElement?.offsetWidth).toBe(width);
  expect(grid.offsetHeight).toBe(height);
  expect(grid.textContent).toBe(text);
});

test('of thousands of photos only those around the ones in sight are there', async () => {
  const { scroller, getTiles, grid } = await showGrid(5000, true);
  // 5000 photos need 1667 rows of 340 / 3 pixels, less one gap: the full height is there before
  // the tiles are.
  expect(scroller.scrollHeight).toBe(188_921);
  expect(getTiles().length).toBeLessThan(100);
  scroller.scrollTop = scroller.scrollHeight;
  await expect.poll(() => getTiles().at(-1)?.dataset.tile).toBe('4999');
  const last = getTiles().at(-1)?.parentElement;
  // The height kept free for a block must match its real tiles, to within half a pixel.
  expect(last?.getBoundingClientRect().bottom).toBeCloseTo(grid.getBoundingClientRect().bottom, 0);
  expect(getTiles().length).toBeLessThan(100);
});
