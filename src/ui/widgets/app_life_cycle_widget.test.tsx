/*
 * Drives the shared lifecycle by hand and checks what the widget passes on while it is mounted and
 * after it has gone.
 */
import { expect, test, vi } from 'vitest';
import { render } from 'vitest-browser-react';
import { lifecycle } from '../../platform/lifecycle';
import { AppLifeCycleWidget } from './app_life_cycle_widget';

test('the app is followed for as long as the content is there', async () => {
  const onStateChange = vi.fn();
  const { unmount } = await render(
    <AppLifeCycleWidget onStateChange={onStateChange}>dialog</AppLifeCycleWidget>,
  );
  lifecycle.change('paused');
  lifecycle.change('resumed');
  // Two changes give three calls, as 'inactive' is told on the way to 'paused'.
  expect(onStateChange.mock.calls).toEqual([['inactive'], ['paused'], ['resumed']]);
  await unmount();
  lifecycle.change('inactive');
  lifecycle.change('resumed');
  expect(onStateChange).toHaveBeenCalledTimes(3);
});
