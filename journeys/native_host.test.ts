import { cpSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { createServer } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from 'playwright';
import { expect, inject, onTestFinished, test } from 'vitest';
import { sign } from '../server/signature';
import { buildApp, serveBuild } from '../tools/serve_app.js';
import { Owner } from './account';
import { openPhone, press, takePageErrors } from './phone';

/** A host that has injected this into the app's page, and knows next to nothing. */
function playHost(login: Record<string, unknown> = {}) {
  addEventListener('message', ({ source, data, ports: [port] }) => {
    if (source !== window || data !== 'host-port' || !port) return;
    let lastId = 0;
    const post = (message: object) => port.postMessage(JSON.stringify(message));
    const call = (channel: string, method: string, args: unknown = null) =>
      post({ type: 'call', id: ++lastId, channel, method, args });
    const answers: Record<string, unknown> = {
      isLogin: false,
      isSupport: true,
      readClipboard: '',
      ...login,
    };
    port.onmessage = async ({ data }) => {
      const { type, id, method, args } = JSON.parse(data);
      if (type !== 'call') return;
      const signature = method === 'signWG' && (await Object(window).sign?.(args.vcode));
      post({ type: 'result', id, result: signature || (answers[method] ?? null) });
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

/** Waits until the phone has kept a build. The first is "active", the next one is "waiting" for a start. */
const waitForBuild = (webView: Page, state: 'active' | 'waiting') =>
  expect
    .poll(() =>
      webView.evaluate(async (state) => {
        const registration = await navigator.serviceWorker.getRegistration();
        return Boolean(registration?.[state]);
      }, state),
    )
    .toBe(true);

test('an album that was open starts without its server, and takes an update only as a whole', async () => {
  const outDir = mkdtempSync(join(tmpdir(), 'album-'));
  onTestFinished(() => rmSync(outDir, { recursive: true }));
  cpSync(inject('outDir'), outDir, { recursive: true });
  const server = await serveBuild(outDir);
  onTestFinished(server.close);
  const owner = await Owner.logIn('13400000003', server.url);
  await owner.createFamily('小禾');

  const { phone: webView } = await openPhone(undefined, 'about:blank');
  const context = webView.context();
  const { ticket, secret } = owner.credentials;
  await context.exposeFunction('sign', (vcode: string) => sign(secret, vcode));
  const login = { isLogin: true, currentAccountInfo: owner.account, qts: ticket };
  await context.addInitScript(playHost, login);
  const start = async (page = webView) => {
    await page.goto(`${server.url}app.html`);
    await page.getByRole('tab', { name: '小禾' }).waitFor();
    return (await page.evaluate(() => 'steps' in window)) ? 'old' : 'new';
  };
  await webView.goto(`${server.url}app.html`);
  await press(webView, '同意');
  await waitForBuild(webView, 'active');

  await server.stop();
  expect(await start()).toBe('old');
  // A page that has never been open.
  await webView.getByRole('tab', { name: '我的' }).click();
  await press(webView, '关于');
  await webView.getByText('版权所有').waitFor();

  buildApp(outDir);
  const dyingServer = createServer(({ url }, response) => {
    if (url === '/app.html') response.end(readFileSync(join(outDir, 'app.html')));
  });
  dyingServer.listen(Number(new URL(server.url).port), 'localhost');
  expect(await start()).toBe('old');
  dyingServer.closeAllConnections();
  dyingServer.close();

  await server.start();
  expect(await start()).toBe('new');
  await waitForBuild(webView, 'waiting');
  await webView.close();
  await server.stop();
  expect(await start(await context.newPage())).toBe('new');
  await context.close();
  for (const error of takePageErrors()) expect(error).toContain('net::ERR_');
});
