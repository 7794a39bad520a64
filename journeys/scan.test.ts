import type { FrameLocator, JSHandle, Page } from 'playwright';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { serveSources } from '../tools/serve_sources.js';
import { listMoments } from '../tools/soak_backup/list_moments';
import { choose, logIn, openPage, setMediaCount } from './panel';
import { load, openPhone, press, takePageErrors } from './phone';

type GallerySteps = typeof import('./gallery_steps');
type Steps = typeof import('./scan_steps');
type FamilySteps = typeof import('./family_steps');

let server: Awaited<ReturnType<typeof serveSources>>;

beforeAll(async () => {
  server = await serveSources();
});

afterAll(() => server.close());

/** A phone with so many photos and videos, whose user has logged in and agreed. */
async function openPhoneOf(phoneNumber: string, mediaCount: number) {
  const { phone, app } = await openPhone(undefined, server.url);
  await setMediaCount(phone, mediaCount);
  await logIn(phone, phoneNumber);
  await press(app, '同意');
  return { phone, app };
}

const loadSteps = (app: FrameLocator) => load<Steps>(app, 'scan_steps.ts');

async function restart(phone: Page, app: FrameLocator) {
  await phone.reload();
  return loadSteps(app);
}

/** Has the user create a family, on the app's own page. */
async function createFamily(app: FrameLocator) {
  await app.getByRole('textbox', { name: '宝贝名字' }).fill('小禾');
  await app.getByText('女宝').click();
  await press(app, '宝贝生日');
  await press(app, '确认');
  await press(app, '开始备份相册');
}

const waitForEnd = (steps: JSHandle<Steps>) =>
  expect.poll(() => steps.evaluate((user) => user.isScanning())).toBe(false);

/** What the server has of a family. */
const listStored = (id: string) =>
  listMoments(String(process.env.ALBUM_DATA))
    .filter(({ familyId }) => familyId === id)
    .flatMap(({ files }) => files)
    .sort();

/** Waits until the server has each child photo and video of the phone, once, and no other. */
async function expectAllStored(phone: Page, steps: JSHandle<Steps>) {
  const familyId = await steps.evaluate((user) => user.getFamilyId());
  const gallery = await load<GallerySteps>(phone, 'gallery_steps.ts');
  const hashes = await gallery.evaluate((owner) => owner.hashChildMedias());
  await expect.poll(() => listStored(familyId), { timeout: 20_000 }).toEqual(hashes.sort());
  return hashes.length;
}

test("a new family's photos are found and backed up by themselves", async () => {
  const { phone, app } = await openPhoneOf('13700000041', 54);
  await createFamily(app);
  await press(phone, 'Allow');
  const steps = await loadSteps(app);
  expect(await expectAllStored(phone, steps)).toBeGreaterThan(40);
});

test('no photo is lost or doubled though the server fails and the app is closed while it scans', async () => {
  const { phone, app } = await openPhoneOf('13700000042', 42);
  await phone.evaluate(() => localStorage.setItem('phone/detectionTime', '80'));
  await phone.reload();
  await createFamily(app);
  await press(phone, 'Allow');
  let steps = await loadSteps(app);
  const waitFor = (progress: number) =>
    expect.poll(() => steps.evaluate((user) => user.getProgress())).toBeGreaterThan(progress);
  await waitFor(20);
  await server.stop();
  await waitFor(50);
  await server.start();
  expect(await steps.evaluate((user) => user.isScanning())).toBe(true);
  await phone.evaluate(() => localStorage.removeItem('phone/detectionTime'));
  steps = await restart(phone, app);
  for (const error of takePageErrors()) expect(error).toContain('Failed to load resource');

  await steps.evaluate((user) => user.startScan());
  await waitForEnd(steps);
  expect(await steps.evaluate((user) => user.countWaiting())).toBeGreaterThan(0);
  expect(await steps.evaluate((user) => user.confirm())).toBe(true);
  await expectAllStored(phone, steps);
});

test("a grandmother's finds wait for her, also over a restart and another scan", async () => {
  const mother = await openPhoneOf('13700000043', 0);
  const family = await load<FamilySteps>(mother.app, 'family_steps.ts');
  await family.evaluate(async (user) =>
    user.inviteByNumber(await user.createFamily('小米'), '13700000044'),
  );
  const { phone, app } = await openPhoneOf('13700000044', 12);
  await choose(phone, 'Photos', 'Allowed');
  await press(app, '下一步');
  await press(app, '开启禾苗册');
  await app.getByRole('tab', { name: '小米' }).waitFor();

  let steps = await loadSteps(app);
  await steps.evaluate((user) => user.startScan());
  await waitForEnd(steps);
  steps = await restart(phone, app);
  await steps.evaluate((user) => user.startScan());
  expect(await steps.evaluate((user) => user.isScanning())).toBe(false);
  expect(await steps.evaluate((user) => user.countWaiting())).toBe(10);
  expect(listStored(await steps.evaluate((user) => user.getFamilyId()))).toEqual([]);
  expect(await steps.evaluate((user) => user.confirm())).toBe(true);
  await expectAllStored(phone, steps);
});

test('new photos are offered on the next day, and not again once they are published', async () => {
  const { phone, app } = await openPhoneOf('13700000045', 12);
  await createFamily(app);
  await press(phone, 'Allow');
  const steps = await loadSteps(app);
  await expectAllStored(phone, steps);
  await press(phone, 'Take');

  const times = app.getByText('上次触发增量扫描时间');
  const scanADayLater = async () => {
    const before = await times.textContent();
    await press(app, '减一天');
    await expect.poll(() => times.textContent()).not.toBe(before);
    await press(app, '增量扫描');
  };
  const countNew = () => steps.evaluate((user) => user.countNew());
  await openPage(phone, '/flarn/detectConfigPage');
  await scanADayLater();
  await expect.poll(countNew).toBe(3);
  expect(await steps.evaluate((user) => user.publishNew())).toBe(true);
  await expectAllStored(phone, steps);
  await scanADayLater();
  await expect.poll(() => steps.evaluate((user) => user.getDailyLog())).toContain('宝贝总数量:0,');
  expect(await countNew()).toBe(0);
});

test('an iPhone without leave or photos has nothing to scan, and its next user all', async () => {
  const { phone, app } = await openPhoneOf('13700000046', 0);
  await choose(phone, 'System', 'iOS');
  await phone.reload();
  await createFamily(app);
  await press(phone, 'Deny');
  await press(app, '取消');
  await press(app, '跳过授权');
  await app.getByRole('tab', { name: '小禾' }).waitFor();
  const steps = await loadSteps(app);
  const scan = async () => {
    await steps.evaluate((user) => user.startScan());
    await waitForEnd(steps);
  };
  await scan();
  expect(takePageErrors()).toEqual([expect.stringContaining('denied')]);
  await choose(phone, 'Photos', 'Allowed');
  await scan();
  expect(listStored(await steps.evaluate((user) => user.getFamilyId()))).toEqual([]);

  await setMediaCount(phone, 12);
  await press(phone, 'Log out');
  await logIn(phone, '13700000047');
  await createFamily(app);
  await app.getByRole('tab', { name: '小禾' }).waitFor();
  expect(await expectAllStored(phone, steps)).toBe(10);
});
