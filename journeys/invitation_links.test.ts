import { expect, test } from 'vitest';
import { Owner } from './account';
import { logIn, openInvitation } from './panel';
import { openPhone, press, pressAndHear, takePageErrors } from './phone';

test('a link waits for the login, then leads into the family, and the inviter hears of it', async () => {
  const mother = await Owner.logIn('13900000001');
  const code = await mother.inviteByLink(await mother.createFamily('小禾'));
  const mothers = await openPhone(mother);
  await mothers.app.getByRole('tab', { name: '小禾' }).waitFor();

  const { phone, app } = await openPhone();
  await openInvitation(phone, code);
  await press(app, '同意');
  await app.getByText('你收到一个宝贝的关注邀请').waitFor();
  await logIn(phone, '13900000002');
  await Promise.all([mothers.app.getByText('奶奶加入咯').waitFor(), press(app, '开启禾苗册')]);
  await app.getByRole('tab', { name: '小禾' }).waitFor();
});

test('a link reaches whoever has no family yet, and a taken call-name gives way to another', async () => {
  const mother = await Owner.logIn('13900000003');
  const familyId = await mother.createFamily('小禾');
  const code = await mother.inviteByLink(familyId);
  const { phone, app } = await openPhone();
  await press(app, '同意');
  await logIn(phone, '13900000004');
  await app.getByRole('heading', { name: '宝贝信息' }).waitFor();
  await openInvitation(phone, code);
  await press(app, '下一步');

  const otherGrandma = await Owner.logIn('13900000005');
  await otherGrandma.join(familyId, await mother.inviteByLink(familyId));
  await pressAndHear(app, '开启禾苗册', '称呼与其他家庭成员重复，请修改');
  await expect.poll(takePageErrors).toEqual([expect.stringContaining('status of 400')]);
  await press(app, '姥姥');
  await press(app, '开启禾苗册');
  await app.getByRole('tab', { name: '小禾' }).waitFor();
});
