import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { sendSmsCode } from './account';
import { logIn, openPhone, press } from './phone';

const readSmsCode = async (phone: Page) =>
  String(await phone.getByText('SMS code').locator('output').textContent());

test('a phone number logs in with the code that it was sent, and with no other', async () => {
  const { phone, app } = await openPhone();
  const number = app.getByRole('textbox', { name: '请输入手机号' });
  const code = app.getByRole('textbox', { name: '请输入验证码' });
  await press(app, '同意');
  await press(app, '手机号登录');

  const busyNumber = '13500000001';
  for (let sent = 0; sent < 5; sent++) await sendSmsCode(busyNumber);
  await number.fill(busyNumber);
  await Promise.all([
    app.getByText('发送太频繁啦，请稍后重试').waitFor(),
    press(app, '获取验证码'),
  ]);
  await press(app, '返回');
  await press(app, '手机号登录');

  await number.fill('13500000002');
  await press(app, '获取验证码');
  const rightCode = await readSmsCode(phone);
  await code.fill(rightCode === '0000' ? '0001' : '0000');
  await Promise.all([app.getByText('验证码错误').waitFor(), press(app, '下一步')]);
  await code.fill(rightCode);
  await press(app, '下一步');
  await app.getByRole('heading', { name: '宝贝信息' }).waitFor();
});

test('a WeChat account asks for a phone number the first time, and for nothing later', async () => {
  const { phone, app } = await openPhone();
  await press(app, '同意');
  await press(app, '微信登录');
  await press(phone, 'Allow');
  await app.getByRole('textbox', { name: '请输入手机号' }).fill('13500000003');
  await press(app, '获取验证码');
  await app.getByRole('textbox', { name: '请输入验证码' }).fill(await readSmsCode(phone));
  await press(app, '下一步');
  await app.getByRole('heading', { name: '宝贝信息' }).waitFor();

  await press(phone, 'Log out');
  await press(app, '微信登录');
  await press(phone, 'Allow');
  await app.getByRole('heading', { name: '宝贝信息' }).waitFor();
  expect(await phone.getByText('13500000003').count()).toBe(1);
});
