/*
 * Raises one error each from a timer, a promise, a listener and a view, and expects a single
 * handler to hear exactly those four.
 */
import { expect, test, vi } from 'vitest';
import { render } from 'vitest-browser-react';
import { captureErrors } from '../platform/capture_errors';
import { callListeners } from '../platform/listeners';
import { takeErrors } from '../platform/test_errors';
import { ErrorBoundary } from './navigator/error_boundary';

test('every error reaches the handler once, wherever it comes from', async () => {
  const heard: unknown[] = [];
  captureErrors((error) => heard.push(error));
  const fail = (name: string) => () => {
    throw name;
  };

  // No error: a view that grows while it is measured is measured again.
  const view = document.body.appendChild(document.createElement('div'));
  // The first measuring makes the view grow, which calls for a second. The browser raises a window
  // error for such a loop, and it must not be among those heard.
  const measure = vi.fn(() => view.replaceChildren('more'));
  new ResizeObserver(measure).observe(view);
  await expect.poll(() => measure).toHaveBeenCalledTimes(2);

  setTimeout(fail('a timer'));
  void Promise.resolve().then(fail('a promise'));
  callListeners([fail('a listener')]);
  const Broken = fail('a view');
  // React hands an error caught by a boundary to this callback. reportError passes it on to the
  // window like an uncaught one.
  const options = { onCaughtError: reportError };
  await render(
    <ErrorBoundary>
      <Broken />
    </ErrorBoundary>,
    { createRootOptions: options },
  );

  await expect.poll(() => heard).toHaveLength(4);
  // Sorted, since the order of arrival depends on timing.
  expect(heard.toSorted()).toEqual(['a listener', 'a promise', 'a timer', 'a view']);
  expect(takeErrors()).toHaveLength(4);
});
