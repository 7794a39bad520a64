/*
 * Joins the app's messenger to a phone through a pair of ports, and checks that a refused share
 * answers false and leaves one notice on the screen.
 */
import { expect, test } from 'vitest';
import { host } from '../../src/platform/channels/messenger';
import { createPorts } from '../../src/platform/test_host';
import { shareToWeixin } from '../../src/shell/plugins/share_to_weixin';
import { Phone } from '../phone';

test('a phone without WeChat shares nothing with it, and tells why', async () => {
  const phone = new Phone();
  const [appPort, phonePort] = createPorts();
  host.connect(appPort);
  phone.app.connect(phonePort);
  // With WeChat the phone would ask its owner instead, and the call would wait for an answer.
  phone.settings.change({ hasWeChat: false });
  expect(await shareToWeixin('link', { title: '', content: '' })).toBe(false);
  expect(phone.screen.overlay.entries).toHaveLength(1);
});
