import { chromium } from 'playwright';
import { findBrowser } from './browser.js';
import { checkFigure } from './check_figure.js';
import { fillAlbum } from './fill_album.js';
import { getMedian } from './get_median.js';
import { openAlbum } from './open_album.js';
import { serveSources } from './serve_sources.js';

const few = 20;
const many = 1000;

const openings = 40;
const rounds = 5;

/** Compares how fast new moments can be edited with many chosen photos and few. */
export async function benchEditing() {
  const server = await serveSources();
  const [owner] = await fillAlbum(String(process.env.ALBUM_DATA), 1, 1);
  const browser = await chromium.launch({ executablePath: findBrowser() });
  const { page, app } = await openAlbum(browser, server.url, owner);
  const editor = await app.locator('#app').evaluateHandle(prepare);
  const screen = app.locator('[data-opaque]').last();

  /** @type {Record<'opening' | 'typing' | 'moving', Map<number, number[]>>} */
  const times = { opening: new Map(), typing: new Map(), moving: new Map() };
  /** @param {Map<number, number[]>} all @param {number} count @param {number[]} more */
  const add = (all, count, more) => all.set(count, [...(all.get(count) ?? []), ...more]);

  const counts = [few, many];
  for (let i = 0; i < openings; i++) {
    // Whichever comes second finds the browser warm.
    for (const count of counts.reverse()) {
      add(times.opening, count, [
        await editor.evaluate((editor, count) => editor.open(count), count),
      ]);
      await editor.evaluate((editor) => editor.close());
    }
  }
  for (let i = 0; i < rounds; i++) {
    for (const count of counts.reverse()) {
      await editor.evaluate((editor, count) => editor.open(count), count);
      await editor.evaluate((editor) => editor.showAll());
      await screen.getByRole('textbox').first().click();
      add(times.typing, count, await editor.evaluate((editor) => editor.type()));
      await screen.locator('[data-index="0"]').first().hover();
      await page.mouse.down();
      await screen.locator('[data-held]').waitFor({ state: 'attached' });
      add(times.moving, count, await editor.evaluate((editor) => editor.move()));
      await page.mouse.up();
      await editor.evaluate((editor) => editor.close());
    }
  }
  await browser.close();
  await server.close();

  /** @param {Map<number, number[]>} all @param {number} goal @param {string} what */
  const compare = (all, goal, what) => {
    const [small, large] = [few, many].map((count) => getMedian(all.get(count) ?? []));
    const both = `${large?.toFixed(2)} ms instead of ${small?.toFixed(2)} ms`;
    checkFigure(
      Number(large) / Number(small),
      goal,
      `times as long ${what} as with ${few} (${both})`,
    );
  };
  compare(times.opening, 1.5, `until ${many} chosen photos can be edited`);
  compare(times.typing, 1.2, `for a keystroke in a diary among ${many} photos`);
  compare(times.moving, 1.2, `for a move of a dragged photo among ${many}`);
}

/** Runs on the app's page. */
async function prepare() {
  /** @param {string} path */
  const load = (path) => import(path);
  const { momentEditor } = await load('/src/backup/publish/moment_editor.ts');
  const { FamilyItem } = await load('/src/family/family_item.ts');
  const { buildPhoto } = await load('/src/moments/stores/test_moments.ts');
  const { appNavigator } = await load('/src/toolkit/navigator/app_navigator.ts');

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
        Object.assign(buildPhoto(`/${place}.jpg`), { dateModified: place * 60_000 }),
      );
      const start = performance.now();
      momentEditor.open({ familyItem, selectMedias });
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

    /** Gives how long each of many keystrokes takes. */
    type: () =>
      Array.from({ length: 100 }, () => {
        const start = performance.now();
        document.execCommand('insertText', false, '好');
        layOut();
        return performance.now() - start;
      }),

    /** Gives how long each move to another place takes. */
    async move() {
      const held = document.querySelector('[data-held]');
      const { left = 0, top = 0, width = 0 } = held?.getBoundingClientRect() ?? {};
      const times = [];
      for (let place = 1; place <= 60; place++) {
        const clientX = left + width / 2 + (place % 3) * (width + 5);
        const start = performance.now();
        const isMoved = watch(held ?? document, () => true);
        window.dispatchEvent(
          new PointerEvent('pointermove', { pointerId: 1, clientX, clientY: top + width / 2 }),
        );
        await isMoved;
        layOut();
        times.push(performance.now() - start);
      }
      return times;
    },

    async close() {
      appNavigator.top.close();
      while (findPage() !== album) await new Promise(requestAnimationFrame);
    },
  };
}
