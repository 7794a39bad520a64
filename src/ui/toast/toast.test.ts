/*
 * Checks that a toast replaces the last one and leaves after its own duration, and that a native
 * one goes to the host channel instead. The clock of timeouts stands still unless a test moves it.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { connectTestHost } from '../../platform/test_host';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import { Toast } from './toast';

beforeEach(async () => {
  await showTestPage(() => 'Page');
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  return () => {
    // Toasts still showing are hidden by their timeouts, which must run before the real timers
    // return.
    vi.runAllTimers();
    vi.useRealTimers();
  };
});

const getTexts = () =>
  screen
    .getByRole('alert')
    .elements()
    .map((toast) => toast.textContent);

test('a toast takes the place of the last one and stays for its own time', async () => {
  Toast.show('first');
  vi.advanceTimersByTime(900);
  Toast.show('second', { duration: Toast.LENGTH_LONG });
  // Each look that fails moves the clock on by the time until the next one.
  await expect.poll(() => getTexts(), { interval: 0 }).toEqual(['second']);
  // The first toast's timeout, due at 1000 ms, falls into this stretch and must leave the second
  // alone, which has 100 of its 2000 ms left.
  vi.advanceTimersByTime(1900);
  expect(getTexts()).toEqual(['second']);
  vi.advanceTimersByTime(100);
  await expect.poll(() => getTexts()).toEqual([]);
});

test('the phone gets what it is to show', async () => {
  const show = vi.fn();
  connectTestHost().handle('host', show);
  Toast.showNative('分享失败');
  await vi.runAllTimersAsync();
  expect(show).toHaveBeenCalledExactlyOnceWith('toast', { message: '分享失败' });
});
