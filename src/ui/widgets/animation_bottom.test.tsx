/*
 * Sets the animation's time by hand and measures the content at each point, so the result doesn't
 * depend on the machine's speed.
 */
import { expect, test } from 'vitest';
import { render } from 'vitest-browser-react';
import { AnimationBottom } from './animation_bottom';

test('the content slides from its offset to its place, fast at first', async () => {
  const { container } = await render(
    <AnimationBottom offsetY={200} duration={300}>
      menu
    </AnimationBottom>,
  );
  const menu = container.firstElementChild;
  const [animation] = menu?.getAnimations() ?? [];
  if (!menu || !animation) throw new Error('Nothing moves');
  const { top } = container.getBoundingClientRect();
  const offsets = [0, 150, 300].map((time) => {
    animation.currentTime = time;
    return menu.getBoundingClientRect().top - top;
  });
  expect(offsets[0]).toBe(200);
  // At an even speed 100 pixels would be left at half time; fewer than 50 shows the fast start.
  expect(offsets[1]).toBeLessThan(50);
  expect(offsets[2]).toBe(0);
});
