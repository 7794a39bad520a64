/*
 * Runs the strip with two pictures in a browser and moves its clock by hand.
 */
import { expect, test, vi } from 'vitest';
import { render } from 'vitest-browser-react';
import { Swiper } from './swiper';

test('the pictures move on by themselves and start again, but not under a finger', async () => {
  // Only the interval is faked. The smooth scroll still takes real time, so the page has to be
  // polled.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  const { container } = await render(<Swiper images={['icon.svg', 'second.svg']} />);
  const getPage = () =>
    [...container.querySelectorAll('span')].findIndex((mark) => 'current' in mark.dataset);
  const strip = container.querySelector('img')?.parentElement;
  const touch = (type: string) => strip?.dispatchEvent(new TouchEvent(type, { bubbles: true }));

  vi.advanceTimersByTime(3000);
  await expect.poll(getPage).toBe(1);
  touch('touchstart');
  await expect.poll(() => vi.getTimerCount()).toBe(0);
  touch('touchend');
  await expect.poll(() => vi.getTimerCount()).toBe(1);
  // From the last page, (1 + 1) % 2 gives 0, so the strip scrolls back to its left edge.
  vi.advanceTimersByTime(3000);
  await expect.poll(getPage).toBe(0);
  vi.useRealTimers();
});
