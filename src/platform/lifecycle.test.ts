import { expect, test, vi } from 'vitest';
import type { LifecycleState } from './host_api/phone_channel';
import { lifecycle } from './lifecycle';

test('the app leaves the foreground step by step and comes back at once', () => {
  const heard: LifecycleState[] = [];
  const stop = lifecycle.subscribe((state) => heard.push(state));

  lifecycle.change('paused');
  lifecycle.change('resumed');
  lifecycle.change('resumed');
  lifecycle.change('paused');
  lifecycle.change('inactive');
  stop();
  lifecycle.change('resumed');

  expect(heard).toEqual(['inactive', 'paused', 'resumed', 'inactive', 'paused', 'inactive']);
  expect(lifecycle.state).toBe('resumed');
});

test('the page tells when the app is hidden and shown', () => {
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true);
  lifecycle.followPage();
  expect(lifecycle.state).toBe('paused');
  dispatchEvent(new Event('pagehide'));
  document.dispatchEvent(new Event('visibilitychange'));
  expect(lifecycle.state).toBe('detached');

  hidden.mockReturnValue(false);
  document.dispatchEvent(new Event('visibilitychange'));
  expect(lifecycle.state).toBe('resumed');

  // A page that is looked at doesn't bring back an app that the host holds in the background.
  lifecycle.change('paused');
  document.dispatchEvent(new Event('visibilitychange'));
  expect(lifecycle.state).toBe('paused');
});
