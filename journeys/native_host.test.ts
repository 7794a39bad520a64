import { inject, test } from 'vitest';
import { openPhone, press } from './phone';

/** A host that has injected this into the app's page, and knows next to nothing. */
function playHost() {
  addEventListener('message', ({ source, data, ports: [port] }) => {
    if (source !== window || data !== 'host-port' || !port) return;
    let lastId = 0;
    const post = (message: object) => port.postMessage(JSON.stringify(message));
    const call = (channel: string, method: string, args: unknown = null) =>
      post({ type: 'call', id: ++lastId, channel, method, args });
    const answers: Record<string, unknown> = { isLogin: false, isSupport: true, readClipboard: '' };
    port.onmessage = ({ data }) => {
      const { type, id, method } = JSON.parse(data);
      if (type === 'call') post({ type: 'result', id, result: answers[method] ?? null });
    };
    call('host', 'platform', { os: 'ios', safeArea: { top: 24, bottom: 0 } });
    call('jux_start_up_process', 'doJobs');
    call('host', 'openContainer', { id: '1', name: '/flarn/flarnFragment', params: {} });
  });
}

test('the app alone in a web view finds the host that was injected there', async () => {
  const { phone: webView } = await openPhone(undefined, 'about:blank');
  await webView.addInitScript(playHost);
  await webView.goto(`${inject('url')}app.html`);
  await press(webView, '同意');
  await webView.getByRole('button', { name: '手机号登录' }).waitFor();
});
