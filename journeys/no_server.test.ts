import { expect, test } from 'vitest';
import { Owner } from './account';
import { logIn, openLink, openPhone, press, takePageErrors } from './phone';

test('without the server every step says so, loses nothing and works later', async () => {
  const mother = await Owner.logIn('13300000001');
  const code = await mother.inviteByLink(await mother.createFamily('小禾'));
  const { phone, app } = await openPhone();
  const number = app.getByRole('textbox', { name: '请输入手机号' });
  const smsCode = app.getByRole('textbox', { name: '请输入验证码' });
  const server = '**/{api,phone}/**';
  const stop = (paths = server) => phone.route(paths, (route) => route.abort());
  const goOn = () => phone.unrouteAll();

  await stop();
  await openLink(phone, code);
  await press(app, '同意');
  await press(app, '手机号登录');
  await number.fill('13300000002');
  await Promise.all([app.getByText('验证码发送失败').waitFor(), press(app, '获取验证码')]);
  await goOn();
  await press(app, '返回');
  await press(app, '手机号登录');
  await number.fill('13300000002');
  await press(app, '获取验证码');
  const sent = String(await phone.getByText('SMS code').locator('output').textContent());
  await smsCode.fill(sent);

  await stop();
  await Promise.all([app.getByText('登录失败').waitFor(), press(app, '下一步')]);
  await goOn();
  await smsCode.clear();
  await smsCode.fill(sent);

  await stop('**/api/**');
  await press(app, '下一步');
  await app.getByRole('button', { name: '重试' }).waitFor();
  await goOn();
  await press(app, '重试');
  await press(app, '下一步');
  await stop();
  await Promise.all([app.getByText('关注失败').waitFor(), press(app, '开启禾苗册')]);
  await goOn();
  await press(app, '开启禾苗册');
  await app.getByRole('heading', { name: '小禾' }).waitFor();

  await stop();
  await phone.reload();
  await app.getByRole('heading', { name: '小禾' }).waitFor();
  for (const error of takePageErrors()) expect(error).toContain('net::ERR_FAILED');
});

test('a family that could not be created is still there to be sent again', async () => {
  const { phone, app } = await openPhone();
  await press(app, '同意');
  await logIn(phone, '13300000003');
  await app.getByText('女宝').click();
  await app.getByRole('textbox', { name: '宝贝名字' }).fill('小苗');
  await press(app, '宝贝生日');
  await press(app, '确认');
  await phone.route('**/api/**', (route) => route.abort());
  await Promise.all([app.getByText('创建失败').waitFor(), press(app, '开始备份相册')]);
  await phone.unrouteAll();
  await press(app, '开始备份相册');
  await press(phone, 'Allow');
  await app.getByRole('heading', { name: '小苗' }).waitFor();
  for (const error of takePageErrors()) expect(error).toContain('net::ERR_FAILED');
});
