import { test } from 'vitest';
import { sendSmsCode } from './account';
import { readSmsCode } from './panel';
import { openPhone, press, pressAndHear } from './phone';

test('a phone number logs in with the code that was sent there, and with no other', async () => {
  const { phone, app } = await openPhone();
  const number = app.getByRole('textbox', { name: '请输入手机号' });
  const code = app.getByRole('textbox', { name: '请输入验证码' });
  await press(app, '同意');
  await press(app, '手机号登录');
  await number.fill('13500000001');
  for (let sent = 0; sent < 5; sent++) await sendSmsCode('13500000001');
  await pressAndHear(app, '获取验证码', '发送太频繁啦，请稍后重试');

  await press(app, '返回');
  await press(app, '手机号登录');
  await number.fill('13500000002');
  await press(app, '获取验证码');
  const sentCode = await readSmsCode(phone);
  await code.fill(sentCode === '0000' ? '0001' : '0000');
  await pressAndHear(app, '下一步', '验证码错误');
  await code.fill(sentCode);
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
  await phone.getByText('13500000003').waitFor();
});
