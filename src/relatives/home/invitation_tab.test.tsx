/*
 * Runs the relatives' tab in a browser against a fake server, covering switching, logging in,
 * going back, failed loads and both ways to invite. The server's answers can be replaced at any
 * time and hold for the requests that follow, so the order of assignments and clicks matters. Each
 * kid's nickname doubles as its family's id, which lets a title on the screen be compared with the
 * family_id of a request.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { FamilyModel } from '../../family/family_model';
import { invitationService } from '../../family/invitation/invitation_service';
import { TestServer } from '../../family/test_server';
import { lifecycle } from '../../platform/lifecycle';
import { eventBus } from '../../shell/events/event_bus';
import { zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';
import { appRouter } from '../../shell/router/router';
import { ThirdPartyAppHelper } from '../../shell/utils/third_party_app_helper';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import { PageController } from '../../toolkit/page_controller';
import { PermissionHelper } from '../../ui/permission_helper/permission_helper';
import { hearToast } from '../../ui/toast/hear_toast';
import { InvitationTab } from './invitation_tab';

const families = 'GET /1/vog/families';
const members = 'GET /1/vog/family/members';

let server: TestServer;

const makeFamily = (id: string) => ({
  family_id: id,
  role_type: 'mother',
  kids: [{ nickname: id }],
});
const me = { id: 1, zqid: '7', role_type: 'mother', group_type: 'parent', nickname: '妈妈' };
const grandma = { zqid: '9', role_type: 'grandma', group_type: 'grand_parent', nickname: '奶奶' };
/**
 * The user comes last in the answer and is included in the count. The invitations are typed as
 * objects so that a test can fill them in later.
 */
const makeMembers = (...others: object[]) => ({
  code: 0,
  data: { member_count: 1 + others.length, members: [...others, me], invitations: [] as object[] },
});

beforeEach(() => {
  vi.spyOn(console, 'info').mockImplementation(() => {});
  server = new TestServer();
  server.answers = {
    [families]: { code: 0, data: ['小米', '豆豆', '乐乐'].map(makeFamily) },
    [members]: makeMembers(),
  };
  // Nothing is left of the last test's account.
  zqAccountPlugin.changes.notify();
});

const showTab = () => showTestPage(() => <InvitationTab pageController={new PageController(1)} />);
const getTitle = (kid: string) => screen.getByRole('button', { name: `${kid}亲友团`, exact: true });
const getButton = (name: string) => screen.getByRole('button', { name, exact: true });

async function switchTo(kid: string) {
  // This name isn't matched exactly, so it finds the title button whichever family is in front.
  await screen.getByRole('button', { name: '亲友团' }).click();
  await getButton(kid).click();
}

/** Holds the next answers back until each is given. */
function holdMembers() {
  const give = new Map<string | undefined, (answer: unknown) => void>();
  // Runs when a request arrives, while that request is still the last one recorded. A later
  // request for the same family replaces the earlier entry in the map.
  server.answers[members] = () =>
    new Promise((resolve) => give.set(server.requests.at(-1)?.query.family_id, resolve));
  return give;
}

test('the family chosen last comes to the front, whatever the server answers first', async () => {
  await showTab();
  await expect.element(getTitle('小米')).toBeVisible();
  const give = holdMembers();
  await switchTo('豆豆');
  // Waits until the request is really pending, as the next switch must overtake a load in
  // progress.
  await expect.poll(() => give.has('豆豆')).toBe(true);
  await switchTo('乐乐');
  await expect.poll(() => give.has('乐乐')).toBe(true);
  // What happens meanwhile doesn't lead back.
  give.delete('乐乐');
  // The title still shows 小米 here, yet the reload has to ask for 乐乐, the family chosen last. The
  // entry was deleted before, so the poll below can only succeed with this new request.
  eventBus.emit('EVENT_VOG_INVITATION_REFRESH');
  await expect.poll(() => give.has('乐乐')).toBe(true);
  give.get('乐乐')?.(makeMembers(grandma));
  await expect.element(getTitle('乐乐')).toBeVisible();
  // The answer to the first switch arrives last and must be dropped.
  give.get('豆豆')?.(makeMembers());

  // Somebody has joined.
  eventBus.emit('EVENT_VOG_INVITATION_ACCEPT_NOTICE_INVITE', { accept_list: [] });
  await expect.poll(() => server.requests.at(-1)?.query.family_id).toBe('乐乐');
  await expect.element(getTitle('乐乐')).toBeVisible();

  // A login makes the store leave its family, so the title disappears before anything new has
  // loaded.
  await server.logIn();
  await expect.element(getTitle('乐乐')).not.toBeInTheDocument();
  // Answers the reload from before the login. That load has ended, so the answer must not bring 乐乐
  // back.
  give.get('乐乐')?.(makeMembers());
  server.answers = {
    [families]: { code: 0, data: [makeFamily('小禾')] },
    [members]: makeMembers(),
  };
  await server.logIn('8');
  await expect.element(getTitle('小禾')).toBeVisible();
});

test('the back key closes the list of families first', async () => {
  await showTab();
  await screen.getByRole('button', { name: '亲友团' }).click();
  await expect.element(getButton('豆豆')).toBeVisible();
  // The guard uses up this step to close the sheet, so the tab itself is still there afterwards.
  await appNavigator.back();
  await expect.element(getButton('豆豆')).not.toBeInTheDocument();
  await expect.element(getTitle('小米')).toBeVisible();
});

test('what others have changed is there without a pull', async () => {
  const controller = new PageController(1);
  await showTestPage(() => <InvitationTab pageController={controller} />);
  await expect.element(getTitle('小米')).toBeVisible();
  await switchTo('豆豆');
  await expect.element(getTitle('豆豆')).toBeVisible();
  // Leaves the tab and comes back. No event is emitted in between, so the return alone has to
  // fetch the changed members, and for 豆豆 rather than the first family.
  controller.jumpToPage(0);
  server.answers[members] = makeMembers({ ...grandma, nickname: '太奶奶' });
  controller.jumpToPage(1);
  await expect.element(getButton('太奶奶')).toBeVisible();
  await expect.element(getTitle('豆豆')).toBeVisible();

  // The user has been removed from it, and another page gets to know that.
  server.answers[families] = { code: 0, data: ['小米', '乐乐'].map(makeFamily) };
  // The forced fetch makes the model notify the store. 豆豆 was chosen but is missing from the new
  // ids, so the store starts anew with the first family, 小米.
  await FamilyModel.getFamilies({ force: true });
  await expect.element(getTitle('小米')).toBeVisible();
});

test('a family whose members are unknown is not shown, and a failed switch says so', async () => {
  // Without an answer there are no members, and a first load has no earlier family to keep, so the
  // tab shows its failed state.
  server.answers[members] = undefined;
  await showTab();
  await expect.element(screen.getByRole('button')).toBeVisible();
  server.answers[members] = makeMembers();
  // The failed tab has a single button, which is why no name is needed to find it. It loads again.
  await screen.getByRole('button').click();
  await expect.element(getTitle('小米')).toBeVisible();

  server.answers[members] = undefined;
  // Unlike the first load, a failed switch leaves the family in front and only shows a toast.
  await hearToast('网络异常，请重试', () => switchTo('豆豆'));
  await expect.element(getTitle('小米')).toBeVisible();
});

test('another number for the same role takes over its invitation, but not among friends', async () => {
  const open = vi.spyOn(appRouter, 'push').mockImplementation(() => {});
  const ask = vi.spyOn(PermissionHelper, 'requestContactPermissionWithDialog');
  // Grants the permission at once, so that each tap goes straight on to the contact page.
  ask.mockImplementation((answer) => answer(true));
  const answer = makeMembers({ ...me, id: 2, zqid: '8', role_type: 'father', nickname: '爸爸' });
  // The grandmother has two invitations, and only the one with a phone number can be taken over,
  // so 'number' is expected and not 'link'. The friend's has a number too, but friends can be
  // several, so no id is passed on.
  answer.data.invitations = [
    { ...grandma, invite_id: 'link' },
    { ...grandma, invite_id: 'number', phone_no: '138****0002' },
    { role_type: 'friend', invite_id: 'friend', phone_no: '138****0003' },
  ];
  server.answers[members] = answer;
  await showTab();

  const getRow = (name: string) => screen.getByRole('listitem').filter({ hasText: name });
  // Both roles have an invitation with an id, so their rows offer to invite again, whereas the
  // grandfather's offers a first invitation.
  for (const name of ['奶奶', '闺蜜']) await getRow(name).getByText('重新邀请').click();
  await getRow('爷爷').getByText('邀请').click();
  await getButton('通讯录邀请').click();
  // Reads the pushed addresses back into parameters. A role without an id arrives as an empty
  // string, while the contacts box passes neither and allows several contacts.
  const params = open.mock.calls.map(([url]) => {
    const { path, params } = appRouter.parseRoute(url);
    return [path.split('/').at(-1), params.roleType, params.inviteId, params.multiSelectMode];
  });
  expect(params).toEqual([
    ['contactPage', 'grandma', 'number', 'false'],
    ['contactPage', 'friend', '', 'false'],
    ['contactPage', 'grandpa', '', 'false'],
    ['contactPage', undefined, undefined, 'true'],
  ]);
  // The father is a member already, so his row offers no invitation.
  await expect.element(getRow('爸爸')).not.toHaveTextContent('邀请');
});

test('only a link that was made counts as copied, and who stays in the chat app can go on', async () => {
  // Without the chat app the link is copied instead, and the toast depends on what the share call
  // reports.
  const hasChat = vi.spyOn(ThirdPartyAppHelper, 'checkWeChatInstalled').mockResolvedValue(false);
  const share = vi.spyOn(invitationService, 'invitationShare');
  await showTab();
  const box = getButton('微信邀请');
  for (const [answer, words] of [
    [{ success: false }, '邀请失败'],
    [{ success: true, share_url: 'link' }, '邀请链接已复制到剪贴板，可粘贴分享给亲友'],
  ] as const) {
    // The options are the fifth argument, and their callback receives the result.
    share.mockImplementation(async (...[, , , , options]) => options?.callback?.(answer));
    await hearToast(words, () => box.click());
  }

  hasChat.mockResolvedValue(true);
  // Resetting also clears the recorded calls, so the count below covers only the next two clicks.
  // This share resolves without ever calling back, as if the user had stayed in the chat app.
  share.mockReset().mockResolvedValue();
  await box.click();
  // The second click falls into the running share and must not start another.
  await box.click();
  await expect.element(box).toHaveAttribute('aria-busy', 'true');
  expect(share).toHaveBeenCalledOnce();
  // Leaving the app and returning ends the wait, even though no result was reported.
  lifecycle.change('paused');
  lifecycle.change('resumed');
  await expect.element(box).toHaveAttribute('aria-busy', 'false');
});
