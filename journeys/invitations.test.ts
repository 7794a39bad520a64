import { expect, test } from 'vitest';
import { Owner } from './account';
import { logIn } from './panel';
import { openPhone, press } from './phone';

test('a copied code is found before the login, and no more once it is refused', async () => {
  const mother = await Owner.logIn('13910000001');
  const code = await mother.inviteByLink(await mother.createFamily('小禾'));
  const { phone, app } = await openPhone();
  await phone.getByRole('textbox', { name: 'Clipboard' }).fill(`TQL:${code}`);
  await press(phone, 'Copy');
  await press(app, '同意');
  await press(app, '关闭');
  await press(app, '确定');
  await app.getByText('你收到一个宝贝的关注邀请').waitFor({ state: 'detached' });
  await logIn(phone, '13600000002');
  await app.getByRole('heading', { name: '宝贝信息' }).waitFor();
});

test('whoever was invited by phone number joins one family and refuses the other', async () => {
  const phoneNumber = '13600000003';
  const mother = await Owner.logIn('13600000004');
  await mother.inviteByNumber(await mother.createFamily('小禾'), phoneNumber);
  const aunt = await Owner.logIn('13600000005');
  await aunt.inviteByNumber(await aunt.createFamily('豆豆'), phoneNumber);

  const { phone, app } = await openPhone();
  await press(app, '同意');
  await logIn(phone, phoneNumber);
  await press(app, '下一步');
  await press(app, '开启禾苗册');
  const dialog = app.getByRole('dialog', { name: '你收到一个宝贝的关注邀请' });
  await dialog.getByRole('button', { name: '关闭' }).click();
  await press(app, '确定');
  await dialog.waitFor({ state: 'detached' });
  await app.getByRole('tab', { name: '小禾' }).waitFor();
  expect(await app.getByRole('tab', { name: '豆豆' }).count()).toBe(0);
});
