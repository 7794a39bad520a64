import type { FrameLocator } from 'playwright';
import { expect, test } from 'vitest';
import { Owner } from './account';
import { openPage } from './panel';
import { openPhone, press, takePageErrors } from './phone';

const getCount = (app: FrameLocator) => app.getByText('Get Native Event');

async function openPhoneOfMember(phoneNumber: string) {
  const owner = await Owner.logIn(phoneNumber);
  await owner.createFamily('小禾');
  return openPhone(owner);
}

test('three tabs, a page that the host opens, and the way back to the background', async () => {
  const { phone, app } = await openPhoneOfMember('13700000001');
  await app.getByRole('tab', { name: '小禾' }).waitFor();
  await app.getByRole('tab', { name: '亲友' }).click();
  await app.getByText('小禾亲友团').waitFor();
  await app.getByRole('tab', { name: '我的' }).click();
  await app.getByText('我的宝贝').waitFor();
  await app.getByRole('tab', { name: '禾苗册' }).click();
  await app.getByRole('tab', { name: '小禾' }).waitFor();

  await app.getByRole('tab', { name: '我的' }).click();
  await openPage(phone, '/flarn/flarnPage', { from: 'host' });
  await getCount(app).waitFor();
  await press(phone, 'Broadcast');
  await press(phone, 'Broadcast');
  await expect.poll(() => getCount(app).textContent()).toBe('Get Native Event: 2');

  await press(phone, 'Back');
  await getCount(app).waitFor({ state: 'detached' });
  await app.getByText('我的宝贝').waitFor();
  await press(phone, 'Back');
  await press(phone, '禾苗册');
  await app.getByText('我的宝贝').waitFor();
});

test('a link that opens the app waits for the families and then asks for its moment', async () => {
  const { phone, app } = await openPhoneOfMember('13700000002');
  const lines: string[] = [];
  phone.on('console', (message) => lines.push(message.text()));
  const find = (text: string) => lines.findIndex((line) => line.includes(text));

  // Sent while the app is still loading.
  let load = () => {};
  const isSent = new Promise<void>((resolve) => {
    load = resolve;
  });
  await phone.route('**/app.html', async (route) => {
    await isSent;
    await route.continue();
  });
  await phone.reload({ waitUntil: 'commit' });
  await phone.getByRole('combobox', { name: 'Launch link example' }).selectOption('Moment');
  await press(phone, 'Send link');
  load();

  await expect.poll(() => find('_routeActive() /flarn/momentDetailPage')).toBeGreaterThan(0);
  const families = find('Family Init Finish');
  expect(families).toBeGreaterThan(0);
  expect(families).toBeLessThan(find('SCENE_MOMENT_DETAIL'));

  // Nobody has a moment with the example's id. A page that has gone wouldn't ask for it.
  const errors: string[] = [];
  await expect.poll(() => errors.push(...takePageErrors())).toBeGreaterThan(0);
  for (const error of errors) expect(error).toContain('403');
  await press(phone, 'Back');
  await app.getByRole('tab', { name: '小禾' }).waitFor();
});

test('a page that breaks leaves the others alive', async () => {
  const { phone, app } = await openPhoneOfMember('13700000003');
  await phone.route('**/test_page*.js', (route) =>
    route.fulfill({
      contentType: 'text/javascript',
      body: "export const TestPage = () => { throw new Error('broken page'); };",
    }),
  );
  await openPage(phone, '/flarn/flarnPage');
  await expect.poll(() => takePageErrors().join()).toContain('broken page');
  await press(phone, 'Back');
  await app.getByRole('tab', { name: '亲友' }).click();
  await app.getByText('小禾亲友团').waitFor();
});
