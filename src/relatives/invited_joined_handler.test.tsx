/*
 * Drives an `InvitedJoinedHandler` in the browser against a `TestServer`, whose answers each test
 * sets per call and whose recorded requests it reads back. Navigator and router are the app's own,
 * so the tests judge by the open routes, the dialogs on screen and the calls sent. Navigator,
 * invitation service and family cache are shared between the tests, which is why each one begins
 * with a new home page, a reset cache and a new handler.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { cdp, page as screen } from 'vitest/browser';
import { FamilyInviteItem } from '../family/family_invite_response';
import { FamilyModel } from '../family/family_model';
import { invitationService } from '../family/invitation/invitation_service';
import { TestServer } from '../family/test_server';
import { clipboard } from '../platform/clipboard';
import { lifecycle } from '../platform/lifecycle';
import { takeErrors } from '../platform/test_errors';
import { eventBus } from '../shell/events/event_bus';
import { ULog } from '../shell/plugins/ulog';
import { pageNavigatorObserver } from '../shell/router/page_navigator_observer';
import { appRouter } from '../shell/router/router';
import { appNavigator } from '../toolkit/navigator/app_navigator';
import { showTestPage } from '../toolkit/navigator/show_test_page';
import { hearToast } from '../ui/toast/hear_toast';
import { endInvitation } from './invited/end_invitation';
import { InvitedJoinedHandler } from './invited_joined_handler';
import { MainPageStat } from './main_page_stat';

const families = 'GET /1/vog/families';
const byAccount = 'GET /1/vog/family/invitations';
const byCode = 'GET /1/vog/family/invitations/by_invite_code';
const join = 'POST /1/vog/family/invitations/join';
const refuse = 'POST /1/vog/family/invitations/refuse';

let server: TestServer;
let handler: InvitedJoinedHandler;

// Feeds the observer that the handler asks for the current route name; the greeting waits until
// that is '/'.
appNavigator.changes.subscribe((change) => pageNavigatorObserver.observe(change));
for (const path of ['/flarn/babyInvitedPage', '/flarn/invitedRoleTypeSelect', '/flarn/other']) {
  appRouter.define(path, { handler: { handlerFunc: () => path } });
}

/**
 * One id serves as family, invitation and kid's name, so a test can find the same invitation in a
 * query, in a request or on the screen.
 */
const invite = (id: string) => ({
  family_id: id,
  invite_id: id,
  nickname: '奶奶',
  role_type: 'grandma',
  family_info: { kids: [{ nickname: id }] },
});

beforeEach(async () => {
  vi.spyOn(console, 'info').mockImplementation(() => {});
  vi.spyOn(ULog, 'i').mockImplementation(() => {});
  vi.spyOn(document, 'hasFocus').mockReturnValue(true);
  vi.spyOn(clipboard, 'readText').mockResolvedValue('');
  server = new TestServer();
  // By default the user has one family and no invitations. There is no answer for `byCode`, so a
  // test that opens a link sets one.
  server.answers = {
    [families]: { code: 0, data: [{ family_id: 'own' }] },
    [byAccount]: { code: 0, data: [] },
    [join]: { code: 0 },
    [refuse]: { code: 0 },
  };
  FamilyModel.resetCache();
  localStorage.clear();
  await showTestPage(() => 'Album');
  handler = new InvitedJoinedHandler();
  handler.onInitState();
});

afterEach(() => {
  // Drops the subscriptions and closes an invitation that is still open, so the next test's events
  // reach only its own handler.
  handler.onDispose();
  invitationService.loginInviteItem = undefined;
});

const openLink = () => invitationService.inviteLinkHandler({ biz_invite_code: 'a' });
/**
 * On 'resumed' the handler checks again with `recheck` set, but only if a first check has begun.
 */
const comeBack = () => {
  lifecycle.change('paused');
  lifecycle.change('resumed');
};

/**
 * Names match as substrings: '怎么称呼你' finds the dialog labelled 宝贝怎么称呼你.
 */
const tap = (dialog: string, name: string) =>
  screen.getByRole('dialog', { name: dialog }).getByRole('button', { name }).click();
/**
 * Lists open routes from the bottom up. A dialog has no name and appears as undefined.
 */
const getPages = () => appNavigator.layers.flatMap(({ isOpen, name }) => (isOpen ? [name] : []));
const getTopPath = () => appNavigator.top?.name?.split('?')[0];
const find = (call: string) => server.requests.filter((request) => request.call === call);
/**
 * Gives the family id from the query of the top page, or false if that isn't the page for
 * invitations.
 */
const getInvitation = () => {
  const { path, params } = appRouter.parseRoute(appNavigator.top?.name ?? '');
  return path === '/flarn/babyInvitedPage' && JSON.parse(params.familyInviteItem ?? '').family_id;
};

test('without a family, what came before the login is asked about first, then what waits', async () => {
  server.answers[byAccount] = { code: 0, data: [invite('小禾')] };
  invitationService.loginInviteItem = FamilyInviteItem.fromJson(invite('小苗'));
  expect(await handler.checkInvitedWithoutFamily()).toBe(true);
  expect(getTopPath()).toBe('/flarn/invitedRoleTypeSelect');
  // An invitation from before the login is shown without a search, so nothing has been requested
  // yet.
  expect(server.requests).toEqual([]);

  endInvitation();
  appRouter.push('/flarn/other');
  expect(await handler.checkInvitedWithoutFamily()).toBe(true);
  expect(getInvitation()).toBe('小禾');
  // The push has removed /flarn/other, which leaves the home page and the invitation.
  expect(getPages()).toHaveLength(2);

  expect(await handler.checkInvitedWithoutFamily()).toBe(true);
  endInvitation();
  expect(await handler.checkInvitedWithoutFamily()).toBe(false);
  // Of the four checks the first skips the search, the second asks the account, and the last two
  // search with `checkInviteUid` off.
  expect(find(byAccount)).toHaveLength(1);
});

test.each([
  ['no answer', undefined],
  ['an invitation that can not be read', { code: 0, data: [{ ...invite('小禾'), family_id: 5 }] }],
])('%s keeps nobody out, and the next check looks again', async (_, answer) => {
  // Either way `#search` catches the error before it notes a finished search, so the next check
  // asks the account again even without `recheck`.
  server.answers[byAccount] = answer;
  expect(await handler.checkInvitedWithoutFamily()).toBe(false);
  server.answers[byAccount] = { code: 0, data: [invite('小禾')] };
  expect(await handler.checkInvitedWithoutFamily()).toBe(true);
});

/**
 * Not awaited, so that the following step can fall into a running check.
 */
const check = () => void handler.checkInvitedWithoutFamily();
/** Checks once more, after all checks that have begun. */
const settle = async () => {
  // `#checkAgain` awaits the families before it queues its check. Waiting for them here too puts
  // the check below behind that one.
  await FamilyModel.getFamilies();
  await handler.checkInvitedWithoutFamily();
};

/** One family invites by a link, the other one by the user's phone number. */
test.each([
  ['before the first check', [openLink, comeBack, check]],
  ['during the first check', [check, openLink, comeBack]],
  ['right before the return', [check, settle, openLink, comeBack]],
  ['right after the return', [check, settle, comeBack, openLink]],
  ['a moment after the return', [check, settle, comeBack, settle, openLink]],
])('with a link %s, each invitation is asked about once', async (_, steps) => {
  const asked: unknown[] = [];
  server.answers[families] = { code: 0, data: [] };
  server.answers[byCode] = { code: 0, data: invite('小苗') };
  for (const step of steps) {
    await step();
    // Set only after the first step, so a check awaited before that finds nothing. The function
    // runs per request and offers 小禾 until it has been asked about.
    server.answers[byAccount] = () => ({
      code: 0,
      data: asked.includes('小禾') ? [] : [invite('小禾')],
    });
  }
  for (let count = 0; count < 2; count++) {
    await settle();
    asked.push(getInvitation());
    endInvitation();
  }
  expect(await handler.checkInvitedWithoutFamily()).toBe(false);
  // Sorted, because the moment of the link decides which invitation comes first.
  expect(asked.sort()).toEqual(['小禾', '小苗']);
});

test('an invitation that the app itself closes comes again', async () => {
  server.answers[byAccount] = { code: 0, data: [invite('小禾')] };
  await handler.checkInviteWithFamily();
  await expect.element(screen.getByText('小禾')).toBeVisible();
  // Closes the dialog without an answer from the user. Its result still settles, which makes the
  // handler check again and show the same invitation.
  appNavigator.popUntil('/');
  await expect.poll(getPages).toEqual(['/', undefined]);
  // With no families left, the next check shows the invitation on a page instead of in a dialog.
  server.answers[families] = { code: 0, data: [] };
  FamilyModel.resetCache();
  appNavigator.popUntil('/');
  await expect.poll(getInvitation).toBe('小禾');
});

test('an invitation moves to the home page that can be seen, and goes with the login', async () => {
  server.answers[byAccount] = { code: 0, data: [invite('小禾')] };
  await handler.checkInvitedWithoutFamily();
  // The open invitation now lies in another container than the top layer, so `#showNext` doesn't
  // take it for visible and goes on.
  appNavigator.openContainer({ id: 'second', name: 'second' }, { view: () => 'Album' });
  expect(await handler.checkInvitedWithoutFamily()).toBe(true);
  expect(getInvitation()).toBe('小禾');
  // Two home pages and one invitation: the earlier invitation page was closed before the new one
  // opened.
  expect(getPages()).toHaveLength(3);
  handler.onDispose();
  expect(getPages()).toEqual(['/', '/']);
  appNavigator.closeContainer('second');
});

test('a check of the last user leaves the invitations of the next one alone', async () => {
  let answer = (_: unknown) => {};
  // Holds the answer back until the test gives it, so the disposal falls into the middle of the
  // request.
  server.answers[byAccount] = () => new Promise((resolve) => (answer = resolve));
  const lastCheck = handler.checkInviteWithFamily();
  await expect.poll(() => find(byAccount)).toHaveLength(1);
  handler.onDispose();
  server.answers[byAccount] = { code: 0, data: [invite('小禾')] };
  await invitationService.checkHandleInviteInfo({ checkInviteUid: true });
  answer({ code: 0, data: [invite('小苗')] });
  // The disposed handler stops before it pops an invitation, which leaves 小禾 for the next user.
  expect(await lastCheck).toBe(false);
  expect((await invitationService.popInviteItem())?.familyId).toBe('小禾');
});

test('with families, one dialog after the other asks until the user has decided', async () => {
  const stat = vi.spyOn(MainPageStat, 'statInvitedResult');
  server.answers[byAccount] = { code: 0, data: [invite('小禾'), invite('小苗')] };
  // `#inTurn` runs the second check after the first. It then finds the dialog open and answers
  // true without opening another.
  const checks = [handler.checkInviteWithFamily(), handler.checkInviteWithFamily()];
  expect(await Promise.all(checks)).toEqual([true, true]);
  await expect.element(screen.getByText('小禾')).toBeVisible();
  expect(screen.getByRole('dialog').elements()).toHaveLength(1);

  await tap('关注邀请', '关闭');
  await tap('拒绝邀请', '取消');
  await tap('关注邀请', '下一步');
  await appNavigator.back();
  await tap('拒绝邀请', '取消');
  server.answers[join] = () => Response.json({ code: 51002 }, { status: 400 });
  await hearToast('称呼与其他家庭成员重复，请修改', () => tap('怎么称呼你', '确定'));
  server.answers[join] = { code: 0 };
  // The account has no more to offer from here on, so 小苗 can only come from what the first search
  // found.
  server.answers[byAccount] = { code: 0, data: [] };
  await tap('怎么称呼你', '确定');

  await expect.element(screen.getByText('小苗')).toBeVisible();
  expect(stat).toHaveBeenCalledOnce();
  // The close button and going back were both followed by a cancel, so no refusal was sent.
  expect(find(refuse)).toEqual([]);
  await tap('关注邀请', '关闭');
  await tap('拒绝邀请', '确定');
  await expect.poll(getTopPath).toBe('/');
  await expect.poll(() => find(refuse).map(({ query }) => query.invite_id)).toEqual(['小苗']);
});

test('whoever comes back to the app hears of new invitations', async () => {
  expect(await handler.checkInviteWithFamily()).toBe(false);
  server.answers[byAccount] = { code: 0, data: [invite('小禾')] };
  // Still false, because the account is asked a second time only with `recheck`, which coming back
  // to the app sets.
  expect(await handler.checkInviteWithFamily()).toBe(false);
  comeBack();
  await expect.element(screen.getByText('小禾')).toBeVisible();
});

test('new members are greeted as soon as the home page is on top and the greeting can be loaded', async () => {
  const tell = (nickname: string) =>
    eventBus.emit('EVENT_VOG_INVITATION_ACCEPT_NOTICE_INVITE', {
      accept_list: [{ nickname, avatarUrl: '' }],
    });
  const session = cdp() as unknown as { send(method: string, args?: object): Promise<void> };
  await session.send('Network.enable');
  // Makes the import of the guide fail. By then 外公 has already moved to `#membersToGreet`, where
  // he waits for the next try.
  await session.send('Network.setBlockedURLs', { urls: ['*member_joined_guide*'] });
  tell('外公');
  await expect.poll(takeErrors).toEqual([expect.any(TypeError)]);
  await session.send('Network.disable');

  appRouter.push('/flarn/other');
  tell('爷爷');
  tell('奶奶');
  // Longer than the 300 ms after which the handler looks at the route, so a greeting on the wrong
  // page would show by now.
  await new Promise((resolve) => setTimeout(resolve, 400));
  expect(screen.getByRole('status').elements()).toEqual([]);
  appNavigator.top?.close();
  const greeting = screen.getByRole('status');
  // Away from the home page each notice replaces the pending list, so 奶奶 has pushed out 爷爷, while
  // 外公 was kept from the failed load.
  await expect.element(greeting).toHaveTextContent(/^外公、奶奶加入咯$/);
  // A greeting is still running, so both names gather and are greeted together once it finishes.
  tell('舅舅');
  tell('小姨');
  for (const animation of document.getAnimations()) animation.finish();
  await expect.element(greeting).toHaveTextContent(/^舅舅、小姨加入咯$/);
});
