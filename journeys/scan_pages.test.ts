import type { FrameLocator, JSHandle, Page } from 'playwright';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { serveSources } from '../tools/serve_sources.js';
import { listMoments } from '../tools/soak_backup/list_moments';
import { logIn, openPhone, press, pressAndHear, takePageErrors } from './phone';

type FamilySteps = typeof import('./family_steps');
type GallerySteps = typeof import('./gallery_steps');
type ScanSteps = typeof import('./scan_steps');

const calls = '**/api/**';

let server: Awaited<ReturnType<typeof serveSources>>;

beforeAll(async () => {
  server = await serveSources();
});

afterAll(() => server.close());

/** A phone that takes a moment for each photo. Its user has logged in and agreed. */
async function openPhoneOf(phoneNumber: string, mediaCount: number, detectionTime: number) {
  const { phone, app } = await openPhone(undefined, server.url);
  await phone.getByRole('textbox', { name: 'Media in all', exact: true }).fill(String(mediaCount));
  await press(phone, 'Set number');
  await phone.evaluate((time) => localStorage.setItem('phone/detectionTime', time), `${detectionTime}`);
  await phone.getByText('Allowed', { exact: true }).first().click();
  await logIn(phone, phoneNumber);
  await press(app, '同意');
  return { phone, app };
}

async function load<Module>(place: Page | FrameLocator, name: string) {
  const page = place.locator('body > *').first();
  return (await page.evaluateHandle(`import('/journeys/${name}.ts')`)) as JSHandle<Module>;
}

const listStored = (familyId: string) =>
  listMoments(String(process.env.ALBUM_DATA)).filter((moment) => moment.familyId === familyId);

const getHashes = (familyId: string) => listStored(familyId).flatMap(({ files }) => files);

test.each([
  ['by itself', '13700000071', () => {}],
  ['by its button', '13700000072', (_: Page, app: FrameLocator) => press(app, '收起')],
  ['by the back key, without the server', '13700000073', (phone: Page) => press(phone, 'Back')],
])('the first scan goes into the child %s, and all it finds is backed up', async (_, number, go) => {
  const { phone, app } = await openPhoneOf(number, 24, 100);
  await app.getByRole('textbox', { name: '宝贝名字' }).fill('小禾');
  await app.getByText('女宝').click();
  await press(app, '宝贝生日');
  await press(app, '确认');
  await press(app, '开始备份相册');
  const scanPage = app.getByRole('heading', { name: '正在备份宝贝相册' });
  await scanPage.waitFor();
  const isOffline = _.includes('without');
  if (isOffline) await phone.route(calls, (route) => route.abort());
  await app.getByRole('main').last().getByRole('button').first().waitFor();
  await go(phone, app);
  await scanPage.waitFor({ state: 'detached' });
  const steps = await load<ScanSteps>(app, 'scan_steps');
  const familyTab = app.getByRole('tab', { name: '小禾' });
  console.log(await familyTab.innerHTML());
  await familyTab.click();
  if (isOffline) {
    await expect.poll(() => steps.evaluate((user) => user.isScanning())).toBe(false);
    await phone.screenshot({ path: '/tmp/off.png' });
    await phone.unroute(calls);
    await press(phone, 'Home');
    await press(phone, '禾苗册');
  }
  await app.getByText('条记录已备份').waitFor();
  console.log(await app.getByText('条记录已备份').innerText(), takePageErrors());
  console.log(listStored(await steps.evaluate((user) => user.getFamilyId())).length);
  await phone.screenshot({ path: '/tmp/end.png' });
});
