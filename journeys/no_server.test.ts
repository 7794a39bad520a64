import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { Owner } from './account';
import { logIn, openInvitation, readSmsCode } from './panel';
import { openPhone, press, pressAndHear, takePageErrors } from './phone';

/** Until `phone.unrouteAll()`. */
const stopServer = (phone: Page, paths = '**/{api,phone}/**') =>
  phone.route(paths, (route) => route.abort());

async function close(phone: Page) {
  await phone.context().close();
  for (const error of takePageErrors()) expect(error).toContain('net::ERR_FAILED');
}

test('without the server each step says so, loses nothing and works later', async () => {
  const mother = await Owner.logIn('13300000001');
  const code = await mother.inviteByLink(await mother.createFamily('小禾'));
  const { phone, app } = await openPhone();
  const number = app.getByRole('textbox', { name: '请输入手机号' });
  const smsCode = app.getByRole('textbox', { name: '请输入验证码' });

  await stopServer(phone);
  await openInvitation(phone, code);
  await press(app, '同意');
  await press(app, '手机号登录');
  await number.fill('13300000002');
  await pressAndHear(app, '获取验证码', '验证码发送失败');
  await phone.unrouteAll();
  await press(app, '返回');
  await press(app, '手机号登录');
  await number.fill('13300000002');
  await press(app, '获取验证码');
  const sentCode = await readSmsCode(phone);

  await stopServer(phone);
  await smsCode.fill(sentCode);
  await pressAndHear(app, '下一步', '登录失败');
  await phone.unrouteAll();

  // The login gets through, and nothing after it.
  await stopServer(phone, '**/api/**');
  await press(app, '下一步');
  await app.getByText('网络异常').waitFor();
  await phone.unrouteAll();
  await press(app, '重试');

  // The link has not been forgotten.
  await press(app, '下一步');
  await stopServer(phone);
  await pressAndHear(app, '开启禾苗册', '关注失败');
  await phone.unrouteAll();
  await press(app, '开启禾苗册');
  await app.getByRole('tab', { name: '小禾' }).waitFor();

  await stopServer(phone);
  await phone.reload();
  await app.getByRole('tab', { name: '小禾' }).waitFor();
  await close(phone);
});

test('a family that could not be created is still there to be sent again', async () => {
  const { phone, app } = await openPhone();
  await press(app, '同意');
  await logIn(phone, '13300000003');
  await app.getByText('女宝').click();
  await app.getByRole('textbox', { name: '宝贝名字' }).fill('小苗');
  await press(app, '宝贝生日');
  await press(app, '确认');
  await stopServer(phone);
  await pressAndHear(app, '开始备份相册', '创建失败');
  await phone.unrouteAll();
  await press(app, '开始备份相册');
  await press(phone, 'Allow');
  await app.getByRole('tab', { name: '小苗' }).waitFor();
  await close(phone);
});

test('a second container is opened without the server, and shows the family when that is back', async () => {
  const mother = await Owner.logIn('13300000004');
  await mother.createFamily('小禾');
  const { phone, app } = await openPhone();
  await press(app, '同意');
  await stopServer(phone, '**/api/**');
  await logIn(phone, '13300000004');
  await app.getByText('网络异常').waitFor();

  await press(phone, 'Open a second');
  // Covered ones count too.
  await expect.poll(() => app.locator('[role=tablist]').count()).toBe(2);
  await phone.unrouteAll();
  await app.getByRole('button', { name: '重试' }).last().click();
  await app.getByRole('tab', { name: '小禾' }).waitFor();
  await close(phone);
});
