/*
 * Walks through the user's tab, the settings and the developers' tools as an owner would, by
 * pressing what the app and the phone around it show. Owners and families are made on the server
 * first, then a phone is opened for one of them. Choices on the phone's panel, such as the network
 * or the build, and intercepted requests bring about the cases that the app has to handle. What
 * the user reads on the screen is the usual proof, with a last look at the server after a family
 * is deleted.
 */
import type { FrameLocator, Route } from 'playwright';
import { expect, test } from 'vitest';
import { Owner } from './account';
import { choose, logIn, openPage, openPicker, readSmsCode } from './panel';
import { openPhone, press, pressAndHear, takePageErrors } from './phone';

const openTab = (app: FrameLocator) => app.getByRole('tab', { name: '我的' }).click();

test('the user is there without a network, and leaves nothing to the next one', async () => {
  const mother = await Owner.logIn('13710000001');
  await mother.createFamily('小米');
  const aunt = await Owner.logIn('13710000002');
  await aunt.createFamily('豆豆');
  const { phone, app } = await openPhone(mother);
  await openTab(app);
  await app.getByRole('button', { name: '我的宝贝' }).waitFor();
  expect(await app.getByRole('button', { name: '超级工具箱' }).count()).toBe(0);

  await choose(phone, 'Network', 'None');
  // Set before the reload, so that the name and the tab have to come from what the phone has kept.
  await phone.route('**/api/**', (route) => route.abort());
  await phone.reload();
  await openTab(app);
  await app.getByRole('button', { name: '我的宝贝' }).waitFor();
  await press(app, '用户0001');
  await press(app, '昵称 用户0001');
  await app.getByRole('textbox', { name: '用户0001' }).fill('小米妈');
  await pressAndHear(app, '确定', '更新失败，请检查网络情况');
  await choose(phone, 'Network', 'Wi-Fi');
  // The button still has the old name, which shows that the failed change was not taken over.
  await press(app, '昵称 用户0001');
  await app.getByRole('textbox', { name: '用户0001' }).fill('小米妈');
  await pressAndHear(app, '确定', '更新成功');
  await app.getByRole('button', { name: '昵称 小米妈' }).waitFor();
  takePageErrors();

  // The server says nothing until the call is given up.
  await phone.unroute('**/api/**');
  // Resolves with the route itself and leaves it unanswered, so the logout hangs until the test
  // aborts it. It has to be in place before the logout is pressed.
  const notice = new Promise<Route>((resolve) => {
    void phone.route('**/member/logout/notify?*', resolve);
  });
  await press(app, '退出登录');
  await press(app, '退出');
  // While the notice hangs, one button is disabled.
  await expect.poll(() => app.locator('button:disabled').count()).toBe(1);
  // The logout goes through although the server was not told.
  await (await notice).abort();
  await app.getByRole('button', { name: '手机号登录' }).waitFor();
  takePageErrors();
  await logIn(phone, '13710000002');
  await app.getByRole('tab', { name: '豆豆' }).waitFor();
  await openTab(app);
  await app.getByRole('button', { name: '用户0002' }).waitFor();
  await app.getByRole('button', { name: '我的宝贝' }).waitFor();
  const texts = await app.locator('#app').textContent();
  expect(texts).toContain('豆豆');
  // The first family's name is also the start of the new nickname, so one pattern finds both, and
  // 0001 finds the old name.
  expect(texts).not.toMatch(/小米|0001/);
});

test('the settings say whether photos use the mobile network, and whether notifications come', async () => {
  const mother = await Owner.logIn('13710000003');
  const familyId = await mother.createFamily('小米');
  const { phone, app } = await openPhone(mother);
  await app.getByRole('tab', { name: '小米' }).waitFor();
  await choose(phone, 'Photos', 'Allowed');
  await choose(phone, 'Network', 'Mobile');
  await phone.getByText('Uploads', { exact: true }).click();
  const uploads = phone.locator('details', { hasText: 'Uploads' }).getByRole('listitem');
  // Takes the state out of the item's whole text; an item without one gives undefined and fails
  // the comparison.
  const getStates = async () =>
    (await uploads.allTextContents()).map((text) => /waiting|started|done|failed/.exec(text)?.[0]);
  const publish = async (place: number) => {
    await openPicker(phone, { family_id: familyId, group_type: 'parent' });
    await press(app, `选择照片${place}`);
    await press(app, '完成(1)');
    await app.getByRole('textbox').last().fill('在家');
    await press(app, '发布');
  };

  await publish(1);
  await expect.poll(getStates).toEqual(['waiting']);
  await openPage(phone, '/flarn/settings_page');
  const mobile = app.getByRole('switch', { name: '允许使用移动网络备份照片' });
  await mobile.check();
  await expect.poll(getStates).toEqual(['done']);
  // Off again, so that the second photo below has to wait.
  await mobile.uncheck();

  const notifications = app.getByRole('switch', { name: '新消息系统通知' });
  // Starts to look for the alert before the settings are closed, or a short one could be missed.
  const comeBack = (words: string) =>
    Promise.all([app.getByRole('alert').getByText(words).waitFor(), press(phone, 'Close')]);

  await notifications.click();
  await press(phone, 'Allow');
  await app.getByText('将为您推送亲友互动及记录更新通知').waitFor();
  // Four clicks make the round: allowed, closed without a change while on, set to Never, closed
  // without a change while off. The two visits without a change must end in a failure message.
  await notifications.click();
  await comeBack('关闭通知失败，请重试');
  await notifications.click();
  await choose(phone, 'Notifications', 'Never');
  await comeBack('已关闭通知，可能错过亲友消息');
  await notifications.click();
  await comeBack('开启通知失败，请重试');
  expect(await notifications.isChecked()).toBe(false);

  await publish(2);
  await expect.poll(getStates).toEqual(['waiting', 'done']);
  // The expected states are there at once, so a pause and a second look are needed to catch an
  // upload that starts late.
  await phone.waitForTimeout(500);
  expect(await getStates()).toEqual(['waiting', 'done']);
});

test('the test build has tools for developers, and each does what it says', async () => {
  const mother = await Owner.logIn('13710000005');
  await mother.createFamily('小米');
  const { phone, app } = await openPhone(mother);
  await choose(phone, 'Photos', 'Allowed');
  await choose(phone, 'Next build', 'Test');
  await phone.reload();
  await openTab(app);
  await press(app, '超级工具箱');

  // The button and the heading of its page differ in the second pair.
  for (const [name, title] of [
    ['识别工具箱', '识别工具箱'],
    ['当前备份任务情况', '备份任务状态'],
  ] as const) {
    await press(app, name);
    await app.getByRole('heading', { name: title }).waitFor();
    await app.getByRole('button', { name: '返回' }).last().click();
    // The page has to be gone before the next tool is pressed.
    await app.getByRole('heading', { name: title }).waitFor({ state: 'detached' });
  }

  // Each name is the one that the press before must have led to. Four presses go from 正式 over 测试,
  // 预发 and 正式 to 测试, which is awaited below.
  for (const name of ['正式', '测试', '预发', '正式']) {
    await press(app, `当前为【${name}】环境（点击切换）`);
  }
  await app.getByRole('button', { name: '当前为【测试】环境' }).waitFor();

  const size = app.getByRole('textbox', { name: '2*2中图分辨率' });
  // The number comes after a text that is none, and has to be taken all the same.
  for (const text of ['abc', '420']) {
    await size.fill(text);
    await size.press('Enter');
  }
  await app.getByRole('textbox', { name: '2*2中图分辨率: 420' }).waitFor();

  const proxy = app.getByRole('textbox', { name: '设置代理' });
  await proxy.fill('proxy.localhost:1');
  await proxy.press('Enter');
  // Listens before the press that sends the request. The proxy is emptied afterwards, so that the
  // later steps do without it.
  const request = phone.waitForRequest('**/proxy/proxy.localhost*/**');
  await press(app, '清除当前Feed流缓存并请求更新');
  await request;
  await proxy.fill('');
  await proxy.press('Enter');

  await press(app, 'Flarn异常测试');
  await expect.poll(takePageErrors).toContainEqual(expect.stringContaining('这是模拟的exception'));

  await press(app, 'Native崩溃测试');
  // The app is gone after the crash and is started from its icon, as it is after the deletion
  // below.
  await press(phone, '禾苗册');
  await openTab(app);
  await press(app, '超级工具箱');
  await press(app, '删除家庭+退登+退出');
  await press(phone, '禾苗册');
  await app.getByRole('button', { name: '手机号登录' }).waitFor();

  await openPage(phone, '/flarn/loginPage');
  await app.getByRole('textbox', { name: '输入手机号码' }).fill('13710000006');
  await press(app, '发送验证码');
  await app.getByText('发送验证码成功！').waitFor();
  await app.getByRole('textbox', { name: '请输入短信验证码' }).fill(await readSmsCode(phone));
  await app.getByRole('button', { name: '登录', exact: true }).last().click();
  await phone.getByText('用户0006').waitFor();

  // A new login with the same number asks the server itself whether the family is gone.
  const again = await Owner.logIn('13710000005');
  expect(await again.call('GET', '/1/vog/families')).toEqual([]);
});
