import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { Owner } from './account';
import { openPage } from './panel';
import { openPhone, press, takePageErrors } from './phone';

/**
 * The page's code can't be loaded, or only its styles, until `phone.unrouteAll()`. The browser tells of
 * that when it likes: only a closed page has told all.
 */
const refuseCode = (phone: Page, files = '**/test_page*') =>
  phone.route(files, (route) => route.abort());

/** Opens the album of somebody with one child. */
async function openAlbum(phoneNumber: string, kid: string) {
  const owner = await Owner.logIn(phoneNumber);
  await owner.createFamily(kid);
  const { phone, app } = await openPhone(owner);
  await app.getByRole('tab', { name: kid }).waitFor();
  return { phone, app };
}

test("a page whose code can't be loaded can be left, and a retry shows it later", async () => {
  const { phone, app } = await openAlbum('13200000001', '小禾');
  const error = app.getByText('网络不可用');
  await refuseCode(phone);

  await openPage(phone, '/flarn/flarnPage');
  await press(app, '返回');
  await error.waitFor({ state: 'detached' });
  await openPage(phone, '/flarn/flarnPage');
  await error.waitFor();
  await press(phone, 'Back');
  await error.waitFor({ state: 'detached' });

  await openPage(phone, '/flarn/flarnPage');
  await press(app, '点击重试');
  await error.waitFor();
  await phone.unrouteAll();
  await refuseCode(phone, '**/test_page*.css');
  await press(app, '点击重试');
  await error.waitFor();
  await phone.unrouteAll();
  await press(app, '点击重试');
  const button = app.getByRole('button', { name: 'Sent Event to Native' });
  expect(await button.evaluate((element) => getComputedStyle(element).padding)).toBe('10px 20px');
  await phone.close();
  for (const message of takePageErrors()) expect(message).toMatch(/net::ERR_FAILED|preload CSS/);
});

test("nobody is stuck when the home page's code or that of the login is missing", async () => {
  const { phone, app } = await openAlbum('13200000002', '小苗');
  await refuseCode(phone, '**/{main_page_state,login_index_page}*');
  await phone.reload();
  await app.getByText('网络不可用').waitFor();
  await phone.unrouteAll();
  await refuseCode(phone, '**/login_index_page*');
  await press(app, '点击重试');
  await app.getByRole('tab', { name: '小苗' }).waitFor();

  await press(phone, 'Log out');
  await app.getByText('网络不可用').waitFor();
  await phone.unrouteAll();
  await press(app, '返回');
  await app.getByRole('button', { name: '手机号登录' }).waitFor();
  await phone.close();
  for (const message of takePageErrors())
    expect(message).toMatch(/net::ERR_FAILED|preload CSS|Failed to fetch/);
});

test('a tab whose code was missing ahead tells of that once it is opened', async () => {
  const { phone, app } = await openAlbum('13200000003', '小禾');
  await refuseCode(phone, '**/user_center_tab*');
  const isRefused = phone.waitForEvent('requestfailed');
  await phone.reload();
  await isRefused;
  await app.getByRole('tab', { name: '我的', exact: true }).click();
  await app.getByText('网络不可用').waitFor();
  await phone.close();
  const told = takePageErrors().filter((message) => !message.includes('net::ERR_FAILED'));
  expect(told).toEqual([expect.stringContaining('user_center_tab')]);
});
