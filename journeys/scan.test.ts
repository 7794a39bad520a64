import type { FrameLocator, Page } from 'playwright';
import { afterAll, beforeAll, expect, inject, test } from 'vitest';
import { serveBuild } from '../tools/serve_app.js';
import { choose, setDetectionTime } from './panel';
import { load, press, takePageErrors } from './phone';
import {
  createFamily,
  expectAllStored,
  listStored,
  loadSteps,
  openPhoneOf,
  waitForEnd,
} from './scan_phone';

type FamilySteps = typeof import('./family_steps');

let server: Awaited<ReturnType<typeof serveBuild>>;

beforeAll(async () => {
  server = await serveBuild(inject('outDir'));
});

afterAll(() => server.close());

async function restart(phone: Page, app: FrameLocator) {
  await phone.reload();
  return loadSteps(app);
}

test("a new family's photos are found and backed up by themselves", async () => {
  const { phone, app } = await openPhoneOf('13700000041', 54, server.url);
  await createFamily(app);
  await press(phone, 'Allow');
  const steps = await loadSteps(app);
  expect(await expectAllStored(phone, steps)).toBeGreaterThan(40);
});

test('no photo is lost or doubled though the server fails and the app is closed while it scans', async () => {
  const { phone, app } = await openPhoneOf('13700000042', 42, server.url);
  await setDetectionTime(phone, 150);
  await createFamily(app);
  await press(phone, 'Allow');
  let steps = await loadSteps(app);
  const waitFor = (progress: number) =>
    expect.poll(() => steps.evaluate((user) => user.getProgress())).toBeGreaterThan(progress);
  await waitFor(20);
  await server.stop();
  await waitFor(50);
  // However long the server takes to come back, the scan is still under way.
  await setDetectionTime(phone, 2000);
  await server.start();
  expect(await steps.evaluate((user) => user.isScanning())).toBe(true);
  await setDetectionTime(phone, 5);
  steps = await restart(phone, app);
  for (const error of takePageErrors()) expect(error).toContain('Failed to load resource');

  await steps.evaluate((user) => user.startScan());
  await waitForEnd(steps);
  expect(await steps.evaluate((user) => user.countWaiting())).toBeGreaterThan(0);
  expect(await steps.evaluate((user) => user.confirm())).toBe(true);
  await expectAllStored(phone, steps);
});

test("a grandmother's scan goes on whenever it was closed, and its finds wait for her", async () => {
  const mother = await openPhoneOf('13700000043', 0, server.url);
  const family = await load<FamilySteps>(mother.app, 'family_steps.ts');
  await family.evaluate(async (user) =>
    user.inviteByNumber(await user.createFamily('小米'), '13700000044'),
  );
  const { phone, app } = await openPhoneOf('13700000044', 42, server.url);
  await choose(phone, 'Photos', 'Allowed');
  await press(app, '下一步');
  await press(app, '开启禾苗册');
  await app.getByRole('tab', { name: '小米' }).waitFor();
  const restartWith = async (detectionTime: number) => {
    await setDetectionTime(phone, detectionTime);
    return restart(phone, app);
  };
  const waitFor = (progress: number) =>
    expect.poll(() => steps.evaluate((user) => user.getProgress())).toBeGreaterThan(progress);

  let steps = await restartWith(2000);
  await steps.evaluate((user) => user.startScan());
  await waitFor(0);
  // Nothing waits for her yet.
  steps = await restartWith(150);
  await waitFor(50);
  steps = await restartWith(5);
  const countWaiting = () => steps.evaluate((user) => user.countWaiting());
  const found = await countWaiting();
  expect(found).toBeGreaterThan(0);
  await steps.evaluate((user) => user.startScan());
  expect(await steps.evaluate((user) => user.isScanning())).toBe(false);
  expect(listStored(await steps.evaluate((user) => user.getFamilyId()))).toEqual([]);

  // The scan has not begun anew, but opened what waits.
  await press(app, '开始备份');
  await app.getByRole('heading', { name: '扫描完成' }).waitFor({ state: 'detached' });
  await expect.poll(countWaiting).toBeGreaterThan(0);
  await waitForEnd(steps);
  expect(await steps.evaluate((user) => user.confirm())).toBe(true);
  expect(await expectAllStored(phone, steps)).toBeGreaterThan(found);
});
