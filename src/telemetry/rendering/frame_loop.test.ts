import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { followFrames } from './frame_loop';
import type { RenderNode } from './render_node';

const frames = { begun: 0, ended: 0 };
const roots = new Set<RenderNode>();

/** Waits until no frame has come for a while, and gives how many there were. */
async function rest() {
  let last = -1;
  while (frames.begun !== last) {
    last = frames.begun;
    await new Promise((resolve) => setTimeout(resolve, 100));
  }
  return frames.ended;
}

beforeAll(() =>
  followFrames({
    beginFrame: () => frames.begun++,
    endFrame(root) {
      frames.ended++;
      roots.add(root);
    },
  }),
);

beforeEach(async () => {
  document.body.innerHTML = `<div style="height: 100px; overflow: auto">
    <p style="height: 5000px">text</p>
  </div>`;
  await rest();
  Object.assign(frames, { begun: 0, ended: 0 });
  roots.clear();
});

const getList = () => document.body.firstElementChild as HTMLElement;

test('a change is drawn in one frame, and a page that rests in none', async () => {
  expect(await rest()).toBe(0);
  getList().title = 'changed';
  getList().append('more');
  expect(await rest()).toBe(1);
});

test('frames go on while something scrolls, and the page stays the same', async () => {
  getList().scrollTo({ top: 3000, behavior: 'smooth' });
  expect(await rest()).toBeGreaterThan(5);
  expect(roots.size).toBe(1);
});

test('frames go on while something moves in sight', async () => {
  const move = (element: Element | null) =>
    element?.animate({ opacity: [0, 1] }, { duration: 100, iterations: Number.POSITIVE_INFINITY });
  const animation = move(getList());
  getList().title = 'moving';
  await vi.waitFor(() => expect(frames.ended).toBeGreaterThan(5));
  getList().toggleAttribute('data-offstage');
  await rest();
  animation?.cancel();
});
