/*
 * Drives a `Navigator` whose changes go to the shared controller and records what reaches the
 * host. Routes are defined before the first container opens, as a page is looked up at the moment
 * its change arrives.
 */
import { expect, test } from 'vitest';
import { ChannelError } from '../../platform/channels/channel_error';
import { connectTestHost } from '../../platform/test_host';
import { Navigator } from '../../toolkit/navigator/navigator';
import { Router } from './router';
import { statusbarController } from './statusbar_controller';

const view = () => null;

test('the system bars follow the path on top, and a phone without them is fine', async () => {
  const told: unknown[] = [];
  connectTestHost().handle('host', (_, change) => {
    // The change is recorded before the throw, so the list shows what was sent although the host
    // refused it.
    told.push(change);
    throw new ChannelError(ChannelError.notImplemented, 'No bars here');
  });
  const router = new Router();
  const handler = { handlerFunc: view };
  router.define('/', { handler });
  router.define('/photo', { handler, statusbarConfig: { style: 'light', visible: ['bottom'] } });
  const navigator = new Navigator();
  navigator.changes.subscribe((change) => statusbarController.observe(change));

  navigator.openContainer({ id: '1', name: 'first' }, { view });
  navigator.push({ name: '/flarn/photo', view });
  navigator.push({ view }).close();
  // With its parameter this name matches no registered path, so light stays until `popUntil`
  // uncovers the first page.
  navigator.push({ name: '/flarn/?x=1', view });
  navigator.popUntil('/');

  const light = [{ style: 'light' }, { visible: ['bottom'] }];
  const dark = [{ style: 'dark' }, { visible: ['top', 'bottom'] }];
  await expect.poll(() => told).toEqual([...dark, ...light, ...dark]);
});
