import { expect, test } from 'vitest';
import { Owner } from './account';
import { logIn, openLink, openPhone, press, takePageErrors } from './phone';

test('a link waits for the login, then leads into the family, and the inviter hears of it', async () => {
  const mother = await Owner.logIn('13900000001');
  const code = await mother.inviteByLink(await mother.createFamily('小禾'));
  const mothers = await openPhone(mother);
  await mothers.app.getByRole('heading', { name: '小禾' }).waitFor();

  const { phone, app } = await openPhone();
  await openLink(phone, code);
  await press(app, '同意');
  await app.getByText('你收到一个宝贝的关注邀请').waitFor();
  await logIn(phone, '13900000002');
  await Promise.all([
    mothers.app.getByText('奶奶加入咯').waitFor(),
    press(app, '开启禾苗册'),
  ]);
  await app.getByRole('heading', { name: '小禾' }).waitFor();
});

test('a link reaches whoever has no family yet, and a call-name that is taken gives way to another', async () => {
  const mother = await Owner.logIn('13900000003');
  const familyId = await mother.createFamily('小禾');
  const code = await mother.inviteByLink(familyId);
  const { phone, app } = await openPhone();
  await press(app, '同意');
  await logIn(phone, '13900000004');
  await app.getByRole('heading', { name: '宝贝信息' }).waitFor();
  await openLink(phone, code);
  await press(app, '下一步');

  const otherGrandma = await Owner.logIn('13900000005');
  await otherGrandma.join(familyId, await mother.inviteByLink(familyId));
  await Promise.all([
    app.getByText('称呼与其他家庭成员重复，请修改').waitFor(),
    press(app, '开启禾苗册'),
  ]);
  expect(takePageErrors()).toEqual([expect.stringContaining('status of 400')]);
  await press(app, '姥姥');
  await press(app, '开启禾苗册');
  await app.getByRole('heading', { name: '小禾' }).waitFor();
});

test('a copied code is found before the login, and no more once it is refused', async () => {
  const mother = await Owner.logIn('13900000006');
  const code = await mother.inviteByLink(await mother.createFamily('小禾'));
  const { phone, app } = await openPhone();
  await phone.getByRole('textbox', { name: 'Clipboard' }).fill(`TQL:${code}`);
  await press(phone, 'Copy');
  await press(app, '同意');
  await press(app, '关闭');
  await press(app, '确定');
  await app.getByText('你收到一个宝贝的关注邀请').waitFor({ state: 'detached' });
  await logIn(phone, '13900000007');
  await app.getByRole('heading', { name: '宝贝信息' }).waitFor();
});

test('whoever was invited by phone number joins one family and refuses another', async () => {
  const phoneNumber = '13900000008';
  const mother = await Owner.logIn('13900000009');
  await mother.inviteByNumber(await mother.createFamily('小禾'), phoneNumber);
  const aunt = await Owner.logIn('13900000010');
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
  expect(await app.getByRole('heading', { level: 2 }).allTextContents()).toEqual(['小禾']);
});
