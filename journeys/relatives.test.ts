import type { FrameLocator } from 'playwright';
import { expect, test } from 'vitest';
import { Owner } from './account';
import { choose, logIn, openInvitation, openPage } from './panel';
import { openPhone, press, pressAndHear, takePageErrors } from './phone';

/** Opens the relatives of a mother who has a family, on a phone whose contacts the app may read. */
async function openRelatives(phoneNumber: string) {
  const owner = await Owner.logIn(phoneNumber);
  const familyId = await owner.createFamily('小禾');
  const { phone, app } = await openPhone(owner);
  await choose(phone, 'Contacts', 'Allowed');
  await openTab(app);
  return { owner, familyId, phone, app };
}

function openTab(app: FrameLocator) {
  return app.getByRole('tab', { name: '亲友' }).click();
}

/** Logs in on a new phone, where an invitation waits. */
async function openInvitedPhone(phoneNumber: string) {
  const { phone, app } = await openPhone();
  await press(app, '同意');
  await logIn(phone, phoneNumber);
  await press(app, '下一步');
  return app;
}

const getRow = (app: FrameLocator, name: string) =>
  app.getByRole('listitem').filter({ has: app.getByText(name, { exact: true }) });

test('a mother finds two contacts and invites them, and the grandmother says herself who she is', async () => {
  const { app } = await openRelatives('13910000002');
  await press(app, '通讯录邀请');
  await app.getByRole('navigation', { name: '字母索引' }).getByText('W', { exact: true }).click();
  await app.getByText('王桂花').click();
  await app.getByRole('textbox').fill('chen jian');
  await app.getByText('陈建国').click();
  await press(app, '一键邀请(2)');
  await app.getByText('陈建国、王桂花').waitFor();
  await press(app, '完成');

  const oma = await openInvitedPhone('13800000003');
  await press(oma, '奶奶');
  await Promise.all([app.getByText('奶奶加入咯').waitFor(), press(oma, '开启禾苗册')]);
  await getRow(app, '奶奶').getByText('今天来过').waitFor();
});

test('an invitation leaves a wrong number for the right one, and any name keeps its role', async () => {
  const { app } = await openRelatives('13910000004');
  const invite = async (button: string, name: string) => {
    await getRow(app, '外婆').getByRole('button', { name: button }).click();
    await app.getByRole('textbox').fill(name);
    await getRow(app, name).getByRole('button').click();
    await press(app, '完成');
  };
  await invite('邀请', '李小雨');
  await invite('重新邀请', '妈妈');

  const stranger = await Owner.logIn('13800000001');
  expect(await stranger.call('GET', '/1/vog/family/invitations')).toEqual([]);

  const oma = await openInvitedPhone('13800000004');
  await press(oma, '以上都不是');
  await oma.getByRole('textbox').fill('婆婆');
  await press(oma, '开启禾苗册');
  await openTab(oma);
  await getRow(oma, '婆婆 (我)').waitFor();
  expect(await getRow(oma, '外婆').count()).toBe(0);
});

test('a link makes an uncle of whoever says so, once the server has made it', async () => {
  const { phone, app } = await openRelatives('13910000006');
  const calls = '**/by_invite_code?*';
  await phone.route(calls, (route) => route.abort());
  await pressAndHear(app, '微信邀请', '邀请失败');
  await phone.unroute(calls);
  await expect.poll(takePageErrors).not.toEqual([]);
  for (const answer of ['Cancel', 'Send']) {
    await press(app, '微信邀请');
    await press(phone, answer);
  }

  await choose(phone, 'System', 'iOS');
  await choose(phone, 'WeChat', 'Missing');
  await phone.reload();
  await openTab(app);
  await pressAndHear(app, '微信邀请', '邀请链接已复制到剪贴板');
  const link = await phone.evaluate(() => navigator.clipboard.readText());

  const uncle = await openPhone();
  await openInvitation(uncle.phone, String(new URL(link).searchParams.get('code')));
  await press(uncle.app, '同意');
  await uncle.app.getByText('你收到一个宝贝的关注邀请').waitFor();
  await logIn(uncle.phone, '13700000004');
  await press(uncle.app, '以上都不是');
  await uncle.app.getByRole('textbox').fill('叔叔');
  await press(uncle.app, '开启禾苗册');
  await openTab(uncle.app);
  // Friends only look on.
  await uncle.app.getByRole('button', { name: '通讯录邀请' }).waitFor();
});

test('what only the host of an iPhone opens leads back to the album', async () => {
  const { owner, familyId, phone, app } = await openRelatives('13700000005');
  await choose(phone, 'System', 'iOS');
  const family = JSON.stringify({ family_id: familyId });
  await openPage(phone, '/flarn/wechatInvitationPage', {
    familyId,
    currentUserRoleType: 'mother',
    currentFamilyItem: family,
    joinedMembersList: '[]',
  });
  await press(app, '分享到亲友群');
  await press(phone, 'Send');
  await press(app, '返回');
  await getRow(app, '奶奶').waitFor();

  const phoneNumber = '13700000006';
  const aunt = await Owner.logIn('13700000007');
  const grandma = { role_type: 'grandma', nickname: '奶奶' };
  const invite = async (inviter: Owner, family_id: string) => {
    const path = `family/invitations?family_id=${family_id}`;
    const rows = [{ ...grandma, phone_no: phoneNumber }];
    const { invitations } = await inviter.post<{ invitations: object[] }>(path, rows);
    return { ...invitations[0], family_id };
  };
  const data = [await invite(owner, familyId), await invite(aunt, await aunt.createFamily('豆豆'))];
  const oma = await openPhone(await Owner.logIn(phoneNumber));
  await choose(oma.phone, 'System', 'iOS');
  await oma.app.getByRole('button', { name: '下一步' }).waitFor();
  await openPage(oma.phone, '/flarn/inviteNotice', {
    familyInviteResponse: JSON.stringify({ data }),
  });
  await press(oma.app, '开启禾苗册');
  for (const name of ['小禾', '豆豆']) await oma.app.getByRole('tab', { name }).waitFor();
});
