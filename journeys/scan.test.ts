import type { FrameLocator, JSHandle, Page } from 'playwright';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { serveSources } from '../tools/serve_sources.js';
import { listMoments } from '../tools/soak_backup/list_moments';
import { logIn, openPhone, press, takePageErrors } from './phone';

type Steps = typeof import('./scan_steps');
type FamilySteps = typeof import('./family_steps');
type UploadSteps = typeof import('./upload_steps');

let server: Awaited<ReturnType<typeof serveSources>>;

beforeAll(async () => {
  server = await serveSources();
});

afterAll(() => server.close());

/**
 * A phone whose user has agreed and logged in, with so many photos and videos. It takes its time for
 * each detection.
 */
async function openPhoneOf(phoneNumber: string, mediaCount: number, detectionTime = 5) {
  const { phone, app } = await openPhone(undefined, server.url);
  await run(phone, 'Media in all', String(mediaCount), 'Set number');
  await phone.evaluate(
    (time) => localStorage.setItem('phone/detectionTime', String(time)),
    detectionTime,
  );
  await phone.reload();
  await logIn(phone, phoneNumber);
  await phone.getByRole('button', { name: 'Log out' }).waitFor();
  await press(app, '同意');
  return { phone, app };
}

async function run(phone: Page, label: string, text: string, name: string) {
  await phone.getByRole('textbox', { name: label, exact: true }).fill(text);
  await press(phone, name);
}

const choose = (phone: Page, name: string) =>
  phone.getByText(name, { exact: true }).first().click();

async function load<Module>(app: FrameLocator, name: string) {
  const page = app.locator('#app > *').first();
  return (await page.evaluateHandle(`import('/journeys/${name}.ts')`)) as JSHandle<Module>;
}

const loadSteps = (app: FrameLocator) => load<Steps>(app, 'scan_steps');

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

async function choosePage(phone: Page, name: string) {
  await phone.getByRole('combobox', { name: 'Page example' }).selectOption(name);
  await press(phone, 'Open page');
}

async function openResult(phone: Page, app: FrameLocator) {
  await choosePage(phone, 'Toolbox');
  await shoot(phone, 'toolbox');
  await press(app, '查看上次结果');
}

async function shoot(phone: Page, name: string) {
  await phone.waitForTimeout(1500);
  await phone.screenshot({ path: `/tmp/scan_${name}.png` });
}

/** What the server has of a family. */
const listStored = (id: string) =>
  listMoments(String(process.env.ALBUM_DATA))
    .filter(({ familyId }) => familyId === id)
    .flatMap(({ files }) => files)
    .sort();

/** Waits until the server has each child photo and video of the phone, once, and nothing else. */
async function expectAllStored(app: FrameLocator, steps: JSHandle<Steps>) {
  const files = await load<UploadSteps>(app, 'upload_steps');
  const medias = await steps.evaluate((user) => user.getChildMedias());
  const hashes = await files.evaluate((user, medias) => user.hashFiles(medias), medias);
  const familyId = await steps.evaluate((user) => user.getFamilyId());
  await expect.poll(() => listStored(familyId), { timeout: 20_000 }).toEqual(hashes.sort());
  return hashes.length;
}

test("a new family's photos are found and backed up by themselves", async () => {
  const { phone, app } = await openPhoneOf('13700000041', 54);
  await createFamily(app);
  await press(phone, 'Allow');
  const steps = await loadSteps(app);
  expect(await expectAllStored(app, steps)).toBeGreaterThan(40);
  await openResult(phone, app);
  await shoot(phone, '1');
});

test('no photo is lost or doubled though the server fails and the app is closed while it scans', async () => {
  const { phone, app } = await openPhoneOf('13700000042', 54, 100);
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
  steps = await restart(phone, app);
  for (const error of takePageErrors()) expect(error).toContain('Failed to load resource');

  await steps.evaluate((user) => user.startScan());
  await waitForEnd(steps);
  expect(await steps.evaluate((user) => user.countWaiting())).toBeGreaterThan(0);
  await shoot(phone, '2');
  expect(await steps.evaluate((user) => user.confirm())).toBe(true);
  await expectAllStored(app, steps);
});

test("a grandmother's finds wait for her, also over a restart and another scan", async () => {
  const mother = await openPhoneOf('13700000043', 0);
  const family = await load<FamilySteps>(mother.app, 'family_steps');
  await family.evaluate(async (user) =>
    user.inviteByNumber(await user.createFamily('小米'), '13700000044'),
  );
  const { phone, app } = await openPhoneOf('13700000044', 12);
  await choose(phone, 'Allowed');
  await press(app, '下一步');
  await press(app, '开启禾苗册');
  await app.getByRole('heading', { name: '小米' }).waitFor();

  let steps = await loadSteps(app);
  await steps.evaluate((user) => user.startScan());
  await waitForEnd(steps);
  steps = await restart(phone, app);
  await steps.evaluate((user) => user.startScan());
  expect(await steps.evaluate((user) => user.isScanning())).toBe(false);
  expect(await steps.evaluate((user) => user.countWaiting())).toBe(10);
  await shoot(phone, '3b');
  expect(listStored(await steps.evaluate((user) => user.getFamilyId()))).toEqual([]);
  expect(await steps.evaluate((user) => user.confirm())).toBe(true);
  await expectAllStored(app, steps);
});

test('new photos are offered on the next day, and not again once they are published', async () => {
  const { phone, app } = await openPhoneOf('13700000045', 12);
  await createFamily(app);
  await press(phone, 'Allow');
  const steps = await loadSteps(app);
  await expectAllStored(app, steps);
  await press(phone, 'Take');

  const scanADayLater = async () => {
    await press(app, '减一天');
    await press(app, '增量扫描');
  };
  const countNew = () => steps.evaluate((user) => user.countNew());
  await choosePage(phone, 'Toolbox');
  await scanADayLater();
  await expect.poll(countNew).toBe(3);
  await shoot(phone, '4a');
  expect(await steps.evaluate((user) => user.publishNew())).toBe(true);
  await expectAllStored(app, steps);
  await scanADayLater();
  await expect
    .poll(() => steps.evaluate((user) => user.getDailyLog()))
    .toContain('宝贝总数量:0,');
  expect(await countNew()).toBe(0);
  await press(app, '查看上次结果');
  await shoot(phone, '4b');
});

test('without leave or photos a scan just ends, and on an iPhone it finds the same', async () => {
  const { phone, app } = await openPhoneOf('13700000046', 0);
  await createFamily(app);
  await press(phone, 'Deny');
  await press(app, '取消');
  await press(app, '跳过授权');
  await app.getByRole('heading', { name: '小禾' }).waitFor();
  let steps = await loadSteps(app);
  const scan = async () => {
    await steps.evaluate((user) => user.startScan());
    await waitForEnd(steps);
  };
  await shoot(phone, '5a');
  await scan();
  console.log(takePageErrors());
  await choose(phone, 'Allowed');
  await scan();
  await shoot(phone, '5b');

  await choose(phone, 'iOS');
  await run(phone, 'Media in all', '12', 'Set number');
  steps = await restart(phone, app);
  await scan();
  expect(await expectAllStored(app, steps)).toBe(10);
  await openResult(phone, app);
  await shoot(phone, '5c');
});
