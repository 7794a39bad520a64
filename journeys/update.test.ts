/*
 * Builds the app anew into the folder from which an open phone is being served. The work is done
 * on a copy, as the injected build must stay whole.
 */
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
  // The build is 40 days old. Beside it lie code of an older one and a picture.
  const assets = join(outDir, 'assets');
  const older = ['older-12345678.js', 'older.png'].map((name) => join(assets, name));
  for (const path of older) cpSync(join(outDir, 'app.html'), path);
  for (const name of readdirSync(assets)) {
    // File times are in seconds, hence the division.
    const time = Date.now() / 1000 - (name.startsWith('older') ? 50 : 40) * 86_400;
    utimesSync(join(assets, name), time, time);
  }
  const server = await serveBuild(outDir);
  onTestFinished(server.close);
  const { phone, app } = await openPhone(undefined, server.url);
  // Tells the builds apart: the copied one puts steps on window, the new one does not.
  const isOld = () => app.locator('main').evaluate(() => 'steps' in window);
  expect(await isOld()).toBe(true);

  buildApp(outDir);
  // Building removes the script of 50 days but keeps the picture of the same age.
  expect(older.map((path) => existsSync(path))).toEqual([false, true]);
  // The open app still runs the old code, whose files must have outlived the build.
  await openPage(phone, '/flarn/flarnPage');
  await app.getByRole('button', { name: 'Sent Event to Native' }).waitFor();
  await phone.reload();
  expect(await isOld()).toBe(false);
});
