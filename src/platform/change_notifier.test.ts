/*
 * Pins down the order in which listeners hear when one of them notifies again from within its own
 * call.
 */
import { expect, test } from 'vitest';
import { ChangeNotifier } from './change_notifier';

test('listeners hear at once, the oldest first, each change with its own event', () => {
  const notifier = new ChangeNotifier();
  const heard: unknown[] = [];
  notifier.subscribe(({ code }) => {
    heard.push(`first ${code}`);
    // This inner change reaches both listeners before the second one hears of 1.
    if (code === 1) notifier.notify({ code: 2, data: {} });
  });
  const stop = notifier.subscribe(({ code, data }) =>
    heard.push(`second ${code} ${data.familyId}`),
  );

  notifier.notify({ code: 1, data: { familyId: '12' } });
  stop();
  notifier.notify({ code: 3, data: {} });

  expect(heard).toEqual(['first 1', 'first 2', 'second 2 undefined', 'second 1 12', 'first 3']);
});
