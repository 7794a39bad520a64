import { cpSync, existsSync, mkdtempSync, readdirSync, rmSync, utimesSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, inject, onTestFinished, test } from 'vitest';
import { buildApp, serveBuild } from '../tools/serve_app.js';
import { openPage } from './panel';
import { openPhone } from './phone';

test('an app that is open during an update still opens pages, and starts as the new one', async () => {
  const outDir = mkdtempSync(join(tmpdir(), 'album-'));
  onTestFinished(() => rmSync(outDir, { recursive: true }));
  cpSync(inject('outDir'), outDir, { recursive: true });
  // The build is 40 days old, and has replaced one of 50.
  const assets = join(outDir, 'assets');
  const older = join(assets, 'older.js');
  cpSync(join(outDir, 'app.html'), older);
  for (const name of readdirSync(assets)) {
    const path = join(assets, name);
    const time = Date.now() / 1000 - (path === older ? 50 : 40) * 86_400;
    utimesSync(path, time, time);
  }
  const server = await serveBuild(outDir);
  onTestFinished(server.close);
  const { phone, app } = await openPhone(undefined, server.url);
  const isOld = () => app.locator('main').evaluate(() => 'steps' in window);
  expect(await isOld()).toBe(true);

  buildApp(outDir);
  expect(existsSync(older)).toBe(false);
  await openPage(phone, '/flarn/flarnPage');
  await app.getByRole('button', { name: 'Sent Event to Native' }).waitFor();
  await phone.reload();
  expect(await isOld()).toBe(false);
});
