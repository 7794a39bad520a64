import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { MainPageStat } from '../album/main_page_stat';
import { FamilyInviteItem } from '../family/family_invite_response';
import { FamilyModel } from '../family/family_model';
import { invitationService } from '../family/invitation/invitation_service';
import { TestServer } from '../family/test_server';
import { lifecycle } from '../platform/lifecycle';
import { eventBus } from '../shell/events/event_bus';
import { ULog } from '../shell/plugins/ulog';
import { pageNavigatorObserver } from '../shell/router/page_navigator_observer';
import { appRouter } from '../shell/router/router';
import { appNavigator } from '../toolkit/navigator/app_navigator';
import { showTestPage } from '../toolkit/navigator/show_test_page';
import { InvitedJoinedHandler } from './invited_joined_handler';

const families = 'GET /1/vog/families';
const byAccount = 'GET /1/vog/family/invitations';
const byCode = 'GET /1/vog/family/invitations/by_invite_code';
const join = 'POST /1/vog/family/invitations/join';
const refuse = 'POST /1/vog/family/invitations/refuse';

let server: TestServer;
let handler: InvitedJoinedHandler;

appNavigator.changes.subscribe((change) => pageNavigatorObserver.observe(change));
for (const path of ['/flarn/babyInvitedPage', '/flarn/invitedRoleTypeSelect', '/flarn/other']) {
  appRouter.define(path, { handler: { handlerFunc: () => path } });
}

const invite = (id: string) => ({
  family_id: id,
  invite_id: id,
  nickname: '奶奶',
  role_type: 'grandma',
  family_info: { kids: [{ nickname: id }] },
});

// They stay: some look-ups outlive their test.
vi.spyOn(console, 'info').mockImplementation(() => {});
vi.spyOn(ULog, 'i').mockImplementation(() => {});
vi.spyOn(navigator.clipboard, 'readText').mockResolvedValue('');

beforeEach(async () => {
  server = new TestServer();
  server.answers = {
    [families]: { code: 0, data: [{ family_id: 'own' }] },
    [byAccount]: { code: 0, data: [] },
    [join]: { code: 0 },
    [refuse]: { code: 0 },
  };
  FamilyModel.resetCache();
  await showTestPage(() => 'Album');
  handler = new InvitedJoinedHandler();
  handler.onInitState();
});

afterEach(() => {
  handler.onDispose();
  invitationService.loginInviteItem = undefined;
});

const tap = (dialog: string, name: string) =>
  screen.getByRole('dialog', { name: dialog }).getByRole('button', { name }).click();
const getPages = () => appNavigator.layers.flatMap(({ isOpen, name }) => (isOpen ? [name] : []));
const getTopPath = () => appNavigator.top?.name?.split('?')[0];
const find = (call: string) => server.requests.filter((request) => request.call === call);

test('without a family, what came before the login is asked about first, then what waits', async () => {
  server.answers[byAccount] = { code: 0, data: [invite('小禾')] };
  invitationService.loginInviteItem = FamilyInviteItem.fromJson(invite('小苗'));
  expect(await handler.checkInvitedWithoutFamily()).toBe(true);
  expect(getTopPath()).toBe('/flarn/invitedRoleTypeSelect');
  expect(server.requests).toEqual([]);

  // The user declines.
  invitationService.loginInviteItem = undefined;
  appNavigator.popUntil('/');
  appRouter.push('/flarn/other');
  expect(await handler.checkInvitedWithoutFamily()).toBe(true);
  const query = appRouter.parseRoute(appNavigator.top?.name ?? '').params;
  expect(JSON.parse(query.familyInviteItem ?? '')).toMatchObject(invite('小禾'));
  expect(getPages()).toHaveLength(2);

  expect(await handler.checkInvitedWithoutFamily()).toBe(true);
  appNavigator.popUntil('/');
  expect(await handler.checkInvitedWithoutFamily()).toBe(false);
  expect(find(byAccount)).toHaveLength(1);
});

test('an invitation that can not be read keeps nobody out', async () => {
  server.answers[byAccount] = { code: 0, data: [{ ...invite('小禾'), family_id: 5 }] };
  expect(await handler.checkInvitedWithoutFamily()).toBe(false);
});

test('a link opens its invitation where the user is, and once', async () => {
  server.answers[byCode] = { code: 0, data: invite('小禾') };
  server.answers[families] = { code: 0, data: [] };
  invitationService.inviteLinkHandler({ biz_invite_code: 'a' });
  const isInvited = handler.checkInvitedWithoutFamily();
  await expect.poll(getTopPath).toBe('/flarn/babyInvitedPage');
  expect(await isInvited).toBe(true);
  expect(getPages()).toHaveLength(2);
});

test('with families, one dialog after the other asks until the user has decided', async () => {
  const stat = vi.spyOn(MainPageStat, 'statInvitedResult');
  server.answers[byAccount] = { code: 0, data: [invite('小禾'), invite('小苗')] };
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
  await tap('怎么称呼你', '确定');
  await expect.element(screen.getByRole('alert')).toHaveTextContent('称呼与其他家庭成员重复');
  server.answers[join] = { code: 0 };
  await tap('怎么称呼你', '确定');

  await expect.element(screen.getByText('小苗')).toBeVisible();
  expect(stat).toHaveBeenCalledOnce();
  expect(find(refuse)).toEqual([]);
  await tap('关注邀请', '关闭');
  await tap('拒绝邀请', '确定');
  await expect.poll(getTopPath).toBe('/');
  await expect.poll(() => find(refuse).map(({ query }) => query.invite_id)).toEqual(['小苗']);
});

test('whoever comes back to the app hears of new invitations', async () => {
  expect(await handler.checkInviteWithFamily()).toBe(false);
  server.answers[byAccount] = { code: 0, data: [invite('小禾')] };
  expect(await handler.checkInviteWithFamily()).toBe(false);
  lifecycle.change('paused');
  lifecycle.change('resumed');
  await expect.element(screen.getByText('小禾')).toBeVisible();
});

test('new members are greeted as soon as the home page is on top', async () => {
  appRouter.push('/flarn/other');
  const tell = (nickname: string) =>
    eventBus.emit('EVENT_VOG_INVITATION_ACCEPT_NOTICE_INVITE', {
      accept_list: [{ nickname, avatarUrl: '' }],
    });
  tell('爷爷');
  tell('奶奶');
  await new Promise((resolve) => setTimeout(resolve, 400));
  expect(screen.getByRole('status').elements()).toEqual([]);
  appNavigator.top?.close();
  await expect.element(screen.getByRole('status')).toHaveTextContent(/^奶奶加入咯$/);
});
