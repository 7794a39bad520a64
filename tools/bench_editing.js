import { chromium } from 'playwright';
import { findBrowser } from './browser.js';
import { checkFigure } from './check_figure.js';
import { fillAlbum } from './fill_album.js';
import { getMedian } from './get_median.js';
import { openAlbum } from './open_album.js';
import { serveSources } from './serve_sources.js';

const openings = 40;
const rounds = 10;

/** Compares how fast new moments can be edited with many chosen photos and few. */
export async function benchEditing() {
  const server = await serveSources();
  const [owner] = await fillAlbum(String(process.env.ALBUM_DATA), 1, 1);
  const browser = await chromium.launch({ executablePath: findBrowser() });
  const { page, app } = await openAlbum(browser, server.url, owner);
  const editor = await app.locator('#app').evaluateHandle(prepare);
  const screen = app.locator('[data-opaque]').last();

  /** @type {{ count: number, opening: number[], typing: number[], moving: number[] }[]} */
  const [small, large] = [20, 1000].map((count) => ({
    count,
    opening: [],
    typing: [],
    moving: [],
  }));
  if (!small || !large) throw new Error('There is nothing to compare');
  const order = [small, large];
  for (let i = 0; i < openings; i++) {
    // Whichever comes second finds the browser warm.
    for (const { count, opening } of order.reverse()) {
      opening.push(await editor.evaluate((editor, count) => editor.open(count), count));
      await editor.evaluate((editor) => editor.close());
    }
  }
  for (let i = 0; i < rounds; i++) {
    for (const { count, typing, moving } of order.reverse()) {
      await editor.evaluate((editor, count) => editor.open(count), count);
      await editor.evaluate((editor) => editor.showAll());
      await screen.getByRole('textbox').first().click();
      typing.push(await editor.evaluate((editor) => editor.type()));
      await screen.locator('[data-index="0"]').first().hover();
      await page.mouse.down();
      await screen.locator('[data-held]').waitFor({ state: 'attached' });
      moving.push(await editor.evaluate((editor) => editor.move()));
      await page.mouse.up();
      await editor.evaluate((editor) => editor.close());
    }
  }
  await browser.close();
  await server.close();

  /** @param {'opening' | 'typing' | 'moving'} part */
  const sumUp = (part) => {
    const [few, many] = [getMedian(small[part]), getMedian(large[part])];
    const both = `${many.toFixed(2)} ms instead of ${few.toFixed(2)} ms`;
    return { ratio: many / few, more: many - few, both };
  };
  const [opening, typing, moving] = [sumUp('opening'), sumUp('typing'), sumUp('moving')];
  const edited = `until 1,000 chosen photos can be edited as 20 (${opening.both})`;
  checkFigure(opening.ratio, 1.5, `times as long ${edited}`);
  // The browser lays out all moments below anew, each within a microsecond. To build them anew would
  // take many milliseconds, and a frame has 16.
  const among = 'among 1,000 photos than among 20';
  checkFigure(typing.more, 0.5, `ms more for a keystroke in a diary ${among} (${typing.both})`);
  checkFigure(moving.more, 0.5, `ms more for a move of a dragged photo ${among} (${moving.both})`);
}

/** Runs on the app's page. */
async function prepare() {
  /** @param {string} path */
  const load = (path) => import(path);
  const { newMomentEditor } = await load('/src/backup/publish/new_moment_editor.ts');
  const { FamilyItem } = await load('/src/family/family_item.ts');
  const { buildPhoto } = await load('/src/moments/stores/test_moments.ts');
  const { appNavigator } = await load('/src/toolkit/navigator/app_navigator.ts');

  const { files } = await load('/src/platform/files.ts');

  const path = '/bench.jpg';
  const canvas = new OffscreenCanvas(400, 400);
  canvas.getContext('2d');
  await files.write(path, await canvas.convertToBlob({ type: 'image/jpeg' }));
  const familyItem = FamilyItem.of({ familyId: 'bench', groupType: 'parent' });
  const findPage = () => [...document.querySelectorAll('main')].at(-1);
  const album = findPage();
  // Asking for a size lays the page out.
  const layOut = () => document.body.getBoundingClientRect();

  /** @param {Node} node @param {() => unknown} isDone */
  const watch = (node, isDone) =>
    new Promise((resolve) => {
      const observer = new MutationObserver(() => {
        if (!isDone()) return;
        observer.disconnect();
        resolve(undefined);
      });
      observer.observe(node, { childList: true, subtree: true, attributeFilter: ['style'] });
    });

  return {
    /**
     * Gives how long it takes until the first photos have their places.
     * @param {number} count
     */
    async open(count) {
      const selectMedias = Array.from({ length: count }, (_, place) =>
        // All of one day, so that each moment but the last is full.
        Object.assign(buildPhoto(path), { dateModified: 1 + place * 60_000 }),
      );
      const start = performance.now();
      newMomentEditor.open({ familyItem, selectMedias });
      await watch(document.body, () => {
        const page = findPage();
        return page !== album && page?.querySelector('[data-index]');
      });
      layOut();
      return performance.now() - start;
    },

    /** The user has looked through all moments, and is back at the first one. */
    async showAll() {
      const page = findPage();
      if (!page) return;
      for (let height = 0; height < page.scrollHeight; ) {
        height = page.scrollHeight;
        page.scrollTop = height;
        await new Promise((resolve) => setTimeout(resolve, 100));
      }
      page.scrollTop = 0;
      await new Promise((resolve) => setTimeout(resolve, 300));
    },

    /** Gives how long a keystroke takes. The clock is too coarse for a single one. */
    type() {
      const count = 200;
      const start = performance.now();
      for (let i = 0; i < count; i++) {
        document.execCommand('insertText', false, '好');
        layOut();
      }
      return (performance.now() - start) / count;
    },

    /** Gives how long a move to another place takes. */
    async move() {
      const count = 200;
      const held = document.querySelector('[data-held]');
      if (!held) throw new Error('Nothing is dragged');
      const { left, top, width } = held.getBoundingClientRect();
      const start = performance.now();
      for (let place = 1; place <= count; place++) {
        const clientX = left + width / 2 + (place % 3) * (width + 5);
        const isMoved = watch(held, () => true);
        window.dispatchEvent(
          new PointerEvent('pointermove', { pointerId: 1, clientX, clientY: top + width / 2 }),
        );
        await isMoved;
        layOut();
      }
      return (performance.now() - start) / count;
    },

    async close() {
      appNavigator.top.close();
      while (findPage() !== album) await new Promise(requestAnimationFrame);
    },
  };
}
