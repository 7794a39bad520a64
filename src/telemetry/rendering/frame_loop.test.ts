/*
 * Runs the frame loop on a live document and counts the frames that it tells of. The loop is
 * started once for all tests, so they share its counters and the `isMeasuring` switch. Before each
 * test the page has to come to rest and the counters go back to zero.
 */
import { beforeAll, beforeEach, expect, test } from 'vitest';
import { afterFrame } from '../../platform/after_frame';
import { followFrames } from './frame_loop';
import type { RenderNode } from './render_node';

const frames = { begun: 0, ended: 0 };
const roots = new Set<RenderNode>();
let isMeasuring = true;
let start = 0;
let slowFrames = 0;

/** Waits until the browser has drawn some frames that nobody was told of, and gives how many were. */
async function rest() {
  // No count equals -1, so at least one round of six frames is waited for.
  let last = -1;
  while (frames.begun !== last) {
    last = frames.begun;
    for (let i = 0; i < 6; i++) await afterFrame();
  }
  return frames.ended;
}

beforeAll(() =>
  followFrames({
    isMeasuring: () => isMeasuring,
    beginFrame(startTime) {
      frames.begun++;
      start = startTime;
    },
    endFrame(root) {
      frames.ended++;
      if (performance.now() - start >= 40) slowFrames++;
      roots.add(root);
    },
  }),
);

beforeEach(async () => {
  document.body.innerHTML = `<div style="height: 100px; overflow: auto">
    <p style="height: 5000px">text</p>
  </div>`;
  // The new markup is a change itself, and its frames must be over before the counters are reset.
  await rest();
  Object.assign(frames, { begun: 0, ended: 0 });
  roots.clear();
});

const getList = () => document.body.firstElementChild as HTMLElement;

test('a change is followed for two frames, and a page that rests for none', async () => {
  expect(await rest()).toBe(0);
  getList().title = 'changed';
  // Both changes come before the next frame. A change sets the frames left to two instead of
  // adding two, so two remain the total.
  getList().append('more');
  expect(await rest()).toBe(2);
});

test('frames go on while something scrolls, and the page stays the same', async () => {
  getList().scrollTo({ top: 3000, behavior: 'smooth' });
  // One step alone would have two.
  expect(await rest()).toBeGreaterThan(2);
  // Scrolling asks for frames without making a new root, as a change would.
  expect(roots.size).toBe(1);
});

test('a page that works in every frame has only slow ones', async () => {
  slowFrames = 0;
  for (let count = 0; count < 10; count++) {
    await new Promise(requestAnimationFrame);
    const end = performance.now() + 40;
    // Blocks the thread within the frame's callbacks, so that the 40 ms count towards this frame.
    while (performance.now() < end);
    getList().title = String(count);
  }
  await rest();
  // The first one was under way before anything had changed.
  expect(slowFrames).toBeGreaterThanOrEqual(9);
});

test('frames go on while something moves in sight and is measured', async () => {
  const move = (element: Element | null) =>
    element?.animate({ opacity: [0, 1] }, { duration: 100, iterations: Number.POSITIVE_INFINITY });
  const animation = move(getList());
  // An animation started by script changes no attribute and fires no `animationstart`; this change
  // wakes the loop.
  getList().title = 'moving';
  await expect.poll(() => frames.ended).toBeGreaterThan(5);
  isMeasuring = false;
  // The animation runs forever, so this returns only if the loop stops in spite of it: here
  // because nothing is measured, below because the list is offstage.
  await rest();
  isMeasuring = true;
  getList().toggleAttribute('data-offstage');
  await rest();
  animation?.cancel();
});
