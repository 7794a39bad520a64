import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { invitationService } from '../../family/invitation/invitation_service';
import { TestServer } from '../../family/test_server';
import { clipboard } from '../../platform/clipboard';
import { lifecycle } from '../../platform/lifecycle';
import { connectTestHost } from '../../platform/test_host';
import { appRouter } from '../../shell/router/router';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import { LoginIndexPage } from './login_index_page';

const byCode = 'GET /1/vog/family/invitations/by_invite_code';

let copied: string;

beforeEach(() => {
  localStorage.clear();
  copied = '';
  vi.spyOn(clipboard, 'readText').mockImplementation(async () => copied);
  vi.spyOn(clipboard, 'writeText').mockImplementation(async (text) => {
    copied = text;
  });
});

afterEach(() => {
  invitationService.clearInvitation(invitationService.loginInviteItem);
});

const getButton = (name: string) => screen.getByRole('button', { name, exact: true });
const openLink = (code: string) => invitationService.inviteLinkHandler({ biz_invite_code: code });
const comeBack = () => {
  lifecycle.change('paused');
  lifecycle.change('resumed');
};

test('invitations that come by link or clipboard are shown, and gone once they are declined', async () => {
  const server = new TestServer();
  server.answers[byCode] = () => {
    const code = server.requests.at(-1)?.query.invite_code;
    return { code: 0, data: { family_id: code, family_info: { kids: [{ nickname: code }] } } };
  };
  await showTestPage(() => <LoginIndexPage />);
  await expect.element(getButton('手机号登录')).toBeVisible();

  openLink('Ann');
  await expect.element(screen.getByText('Ann')).toBeVisible();
  openLink('Ben');
  await expect.element(screen.getByText('Ben')).toBeVisible();
  copied = 'TQL:Cai';
  // The user is faster than the clipboard.
  vi.mocked(clipboard.readText).mockImplementation(async () => {
    await new Promise((resolve) => setTimeout(resolve, 500));
    return copied;
  });
  comeBack();
  await getButton('关闭').click();
  await getButton('确定').click();
  // It has waited behind the link.
  await expect.element(screen.getByText('Cai')).toBeVisible();

  const log = vi.spyOn(console, 'info');
  server.answers[byCode] = undefined;
  comeBack();
  await expect.poll(() => String(log.mock.calls)).toContain('currentInviteInfo() ERROE');
  await expect.element(screen.getByText('Cai')).toBeVisible();
  expect(invitationService.loginInviteItem?.familyId).toBe('Cai');

  await getButton('关闭').click();
  await getButton('取消').click();
  await expect.element(screen.getByText('Cai')).toBeVisible();
  await getButton('关闭').click();
  await getButton('确定').click();
  await expect.element(screen.getByText('Cai')).not.toBeInTheDocument();
  await expect.poll(() => copied).toBe('');
  expect(invitationService.loginInviteItem).toBeUndefined();
});

test('a look-up counts unless a later one or a refusal has made it stale', async () => {
  const server = new TestServer();
  const answers: ((answer: unknown) => void)[] = [];
  server.answers[byCode] = () => new Promise((resolve) => answers.push(resolve));
  const answer = async (lookUp: number, name: string) => {
    answers[lookUp]?.({ code: 0, data: { family_info: { kids: [{ nickname: name }] } } });
    for (let frame = 0; frame < 5; frame++) {
      await new Promise(requestAnimationFrame);
      await vi.advanceTimersByTimeAsync(10);
    }
  };
  // After two seconds the page would no longer wait. Each look that fails moves the clock on by the
  // time until the next one.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const expectLookUps = (count: number) =>
    expect.poll(() => answers, { interval: 0 }).toHaveLength(count);

  openLink('first');
  await showTestPage(() => <LoginIndexPage />);
  await expectLookUps(1);
  openLink('second');
  await expectLookUps(2);
  await answer(0, 'Ann');
  // There is a newer code, which it looks up, too.
  await expectLookUps(3);
  // There is nothing to tap before it is known what the page shows.
  expect(getButton('手机号登录').query()).toBeNull();
  await answer(1, 'Ben');
  await expect.element(screen.getByText('Ben')).toBeVisible();
  await answer(2, 'Ann');
  await expect.element(screen.getByText('Ben')).toBeVisible();

  comeBack();
  await expectLookUps(4);
  await getButton('关闭').click();
  await getButton('确定').click();
  await answer(3, 'Ben');
  await expect.element(screen.getByText('Ben')).not.toBeInTheDocument();
  expect(invitationService.loginInviteItem).toBeUndefined();
});

test('an invitation that takes long to find comes later than the buttons', async () => {
  let answer: (answer: unknown) => void = () => {};
  new TestServer().answers[byCode] = new Promise((resolve) => {
    answer = resolve;
  });
  openLink('slow');
  // The page itself may take its time.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
  onTestFinished(() => void vi.useRealTimers());
  await showTestPage(() => <LoginIndexPage />);
  await vi.advanceTimersByTimeAsync(2000);
  await expect.element(getButton('手机号登录')).toBeVisible();
  answer({ code: 0, data: { family_info: { kids: [{ nickname: 'Ann' }] } } });
  await expect.element(screen.getByText('Ann')).toBeVisible();
});

test.each([
  [{ result: 0 }, ['wx_suc'], '手机号登录'],
  [{ result: 5 }, [], '微信登录失败，请检查网络情况'],
  [undefined, [], '微信登录失败，请检查网络情况'],
  [{ result: 6, thirdPartyToken: 'a&b', openId: 'c' }, ['wx_suc'], 'Bind 3 a&b c'],
])('after the answer %j of WeChat', async (answer, reports, text) => {
  const tracked: unknown[] = [];
  const phone = connectTestHost();
  phone.handle('zq.flarn.io/userTrack', (_, args) => {
    const { type, arg1 } = (args ?? {}) as Record<string, string>;
    if (type === 'custom') tracked.push(arg1);
  });
  phone.handle('zq_account_plugin', (method, args) => {
    if (method === 'currentAccountInfo') return { uid: '7' };
    if (!answer) throw new Error('The component is broken');
    const { callbackId } = args as { callbackId: number };
    void phone.call('zq_account_plugin', 'onInvokeCallback', { callbackId, data: answer });
  });
  appRouter.define('/flarn/login_ui', {
    handler: {
      handlerFunc: (_, { loginType, thirdPartyToken, openID }) =>
        `Bind ${loginType} ${thirdPartyToken} ${openID}`,
    },
  });
  await showTestPage(() => <LoginIndexPage />);
  // A toast is soon gone again.
  const told = expect.element(screen.getByText(text)).toBeVisible();
  await Promise.all([told, getButton('微信登录').click()]);
  await expect.poll(() => tracked).toEqual(reports);
});

test('WeChat is asked once at a time, again after a return without an answer, and not after a login', async () => {
  const phone = connectTestHost();
  const asked: unknown[] = [];
  phone.handle('zq.flarn.io/userTrack', () => null);
  phone.handle('zq_account_plugin', (method, args) => {
    if (method === 'loginByThirdPartyAccount') asked.push(args);
    return null;
  });
  await showTestPage(() => <LoginIndexPage />);
  await getButton('微信登录').dblClick();
  await expect.poll(() => asked).toHaveLength(1);
  comeBack();
  await getButton('微信登录').click();
  await expect.poll(() => asked).toHaveLength(2);
  const { callbackId } = asked[1] as { callbackId: number };
  void phone.call('zq_account_plugin', 'onInvokeCallback', { callbackId, data: { result: 0 } });
  await screen.getByRole('progressbar').click();
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(asked).toHaveLength(2);
});

test('the back key ends the app', async () => {
  const phone = connectTestHost();
  const exit = vi.fn();
  phone.handle('zq.flarn.io/userTrack', () => null);
  phone.handle('host', exit);
  await showTestPage(() => 'Home');
  const route = appNavigator.push({ view: () => <LoginIndexPage /> });
  await expect.element(getButton('手机号登录')).toBeVisible();
  await appNavigator.back();
  await expect.poll(() => exit.mock.calls).toEqual([['exit', null]]);
  expect(route.isOpen).toBe(true);
});
