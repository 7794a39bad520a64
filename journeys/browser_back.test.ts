/*
 * Sends the browser's back button through the app at phone width, where each press closes what
 * lies on top: first a page, then the login form, then the app itself. At desktop width the same
 * button leaves the site.
 */
import { expect, test } from 'vitest';
import { openPhone, press } from './phone';

test("where only the app shows, the browser's back is the phone's back key", async () => {
  const { phone, app } = await openPhone();
  const number = app.getByRole('textbox', { name: '请输入手机号' });
  const policy = app.getByRole('heading', { name: '软件许可及服务协议' });
  const goBack = async () => {
    // A human is never as fast as to come before the phone.
    await phone.waitForFunction(() => history.state);
    await phone.goBack();
  };
  await press(app, '同意');
  await press(app, '手机号登录');
  await number.fill('13600000001');
  await app.getByRole('link', { name: '用户协议' }).click();
  await policy.waitFor();
  await phone.setViewportSize({ width: 375, height: 812 });
  await goBack();
  await policy.waitFor({ state: 'detached' });
  // The form under the policy keeps what was typed, so going back has not reloaded the app.
  expect(await number.inputValue()).toBe('13600000001');

  await goBack();
  await number.waitFor({ state: 'detached' });
  await goBack();
  await press(phone, '禾苗册');
  await press(app, '手机号登录');
  await phone.setViewportSize({ width: 1280, height: 900 });
  await goBack();
  await expect.poll(() => phone.url()).toBe('about:blank');
});
