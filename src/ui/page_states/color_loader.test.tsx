/*
 * Drives the spinner's colour changes with fake timers, so that each step happens at an exact
 * time.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { ColorLoader } from './color_loader';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('the colours follow each other, the second one within the first period', async () => {
  const colors = ['red', 'lime', 'blue'];
  const view = <ColorLoader size={24} strokeWidth={4} colors={colors} period={300} />;
  const { rerender } = await render(view);
  const spinner = screen.getByRole('progressbar', { name: '加载中' }).element() as HTMLElement;
  const seen = [spinner.style.color];
  // With three colours and a period of 300 the first change comes at 300 / 3 = 100, the next ones
  // at 300, 600 and 900. The advances add up to just these times.
  for (const time of [100, 200, 300, 300]) {
    vi.advanceTimersByTime(time);
    // Lets React apply the step that the timer has set before the colour is read.
    await rerender(view);
    seen.push(spinner.style.color);
  }
  expect(seen).toEqual(['red', 'lime', 'blue', 'red', 'lime']);
});

test('one colour stays without any work', async () => {
  const timers = vi.getTimerCount();
  await render(<ColorLoader size={24} strokeWidth={4} colors={['red']} period={300} />);
  expect(vi.getTimerCount()).toBe(timers);
});
