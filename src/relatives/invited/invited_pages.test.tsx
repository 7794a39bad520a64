/*
 * Runs the invitation pages through the real router and navigator against a test server, and looks
 * at the requests they send. The helper open stores an invitation and pushes a page with it,
 * getJoined and getCalls read what the server received, and expectHome checks that the flow has
 * ended properly. Several tests hold back the server's answer to see what happens while a join is
 * under way.
 */
import { beforeEach, expect, test } from 'vitest';
import { page as screen } from 'vitest/browser';
import { FamilyInviteItem } from '../../family/family_invite_response';
import { FamilyModel } from '../../family/family_model';
import { invitationService } from '../../family/invitation/invitation_service';
import type { TestServer } from '../../family/test_server';
import { appRouter } from '../../shell/router/router';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { AppHook } from '../app_hook';
import { checkFamily, join, refuse, startInvitations } from '../test_invitations';

// The routes must be registered before any test calls open, which pushes by path.
new AppHook().onConfigureRoutes(appRouter);

const getButton = (name: string) => screen.getByRole('button', { name });
/**
 * A locator looks for its element only when it is used, so one constant serves every test, even
 * before a page is there.
 */
const joinButton = getButton('开启禾苗册');

let server: TestServer;

beforeEach(async () => {
  server = await startInvitations();
});

/** Opens the page for an invitation from a family with a mother. */
function open(
  path: '/flarn/babyInvitedPage' | '/flarn/invitedRoleTypeSelect',
  invitation: object = {},
) {
  // The overrides are spread last and so win over the defaults. The one member, 妈妈, makes that
  // call-name a taken one throughout these tests.
  const item = FamilyInviteItem.fromJson({
    family_id: '5',
    invite_id: '6',
    invite_code_type: 'contact',
    family_info: { kids: [{ nickname: '小米' }], members: ['妈妈'] },
    ...invitation,
  });
  // The invitation is stored as pending too, which gives expectHome something to see cleared. The
  // page itself gets the item as JSON.
  invitationService.loginInviteItem = item;
  appRouter.pushWithParams(path, { familyInviteItem: JSON.stringify(item) });
}

const openRolePage = (invitation?: object) => open('/flarn/invitedRoleTypeSelect', invitation);

/** The call-names and roles that the app has wanted to join with. */
const getJoined = () =>
  server.requests
    .filter(({ call }) => call === join)
    .flatMap(({ body }) => JSON.parse(String(body)))
    .map(({ nickname, role_type }) => `${nickname} ${role_type}`);

const getCalls = () => server.requests.map(({ call }) => call);

async function expectHome() {
  // Only the first check has to poll. endInvitation clears the invitation and pops the pages
  // before it emits its event, so by then the other two already hold.
  await expect.poll(() => checkFamily).toHaveBeenCalledOnce();
  expect(appNavigator.top?.name).toBe('/');
  expect(invitationService.loginInviteItem).toBeUndefined();
}

test('whoever has no call-name yet must choose one, and joins with the role of the chip', async () => {
  // With no call-name and the role others nothing is chosen at first, so the tap on the join
  // button must bring up the error instead of a request.
  openRolePage({ nickname: '', role_type: 'others' });
  await joinButton.click();
  await expect.element(screen.getByRole('alert')).toHaveTextContent('称呼不能为空');
  expect(getJoined()).toEqual([]);

  await getButton('姥姥').click();
  expect(screen.getByRole('alert').query()).toBeNull();
  await joinButton.click();
  await expectHome();
  expect(getJoined()).toEqual(['姥姥 m_grandma']);
  // Nothing refuses what has just been accepted. That would be there before this call.
  await FamilyModel.getFamilies({ force: true });
  expect(getCalls()).not.toContain(refuse);
});

test('what the inviter calls the user is the first choice, with its role', async () => {
  openRolePage({ nickname: '奶奶', role_type: 'grandma' });
  await expect.element(getButton('奶奶')).toHaveAttribute('aria-pressed', 'true');
  // 妈妈 is already a member of this family, so her chip isn't offered.
  expect(getButton('妈妈').query()).toBeNull();
  // No list knows this name, but it is still hers.
  await getButton('以上都不是').click();
  await screen.getByRole('textbox').fill('婆婆');
  await joinButton.click();
  await expectHome();
  // The typed name yields no role of its own, so the invitation's grandma is kept.
  expect(getJoined()).toEqual(['婆婆 grandma']);
  // expectHome wants exactly one call, and this test goes through the whole flow twice.
  checkFamily.mockClear();

  openRolePage({ nickname: '叔叔', role_type: 'uncle' });
  const field = screen.getByRole('textbox');
  // There is no chip for this name, so the field is open from the start and holds it.
  await expect.element(field).toHaveValue('叔叔');
  // The text is changed and then put back to show that the invited name regains its role. Judged
  // by the name alone, 叔叔 would count as a friend.
  await field.fill('叔叔啊');
  await field.fill('叔叔');
  await joinButton.click();
  await expectHome();
  // The requests of both rounds are listed, since the server is set up once per test.
  expect(getJoined()).toEqual(['婆婆 grandma', '叔叔 uncle']);
});

test("a name from somebody's address book is no choice yet", async () => {
  // The role others marks the name as unsettled, so it neither fills the field nor opens it.
  openRolePage({ nickname: '王桂花', role_type: 'others' });
  await getButton('奶奶').click();
  expect(screen.getByRole('textbox').query()).toBeNull();
  await joinButton.click();
  await expectHome();
  expect(getJoined()).toEqual(['奶奶 grandma']);
});

test('a typed call-name takes the place of a chip, and a chip that of a typed one', async () => {
  openRolePage({ nickname: '奶奶', role_type: 'grandma' });
  await getButton('以上都不是').click();
  const field = screen.getByRole('textbox');
  await field.fill('妈妈');
  await expect.element(screen.getByRole('alert')).toHaveTextContent('称呼重复请重新输入');
  await expect.element(getButton('奶奶')).toHaveAttribute('aria-pressed', 'false');
  // The name is still a duplicate, so this tap must send nothing. The single entry at the end of
  // the test proves it.
  await joinButton.click();
  await getButton('爷爷').click();
  // Once a chip is chosen the field is emptied, and the error that belonged to the typed name goes
  // too.
  await expect.element(field).toHaveValue('');
  expect(screen.getByRole('alert').query()).toBeNull();

  await field.fill('大姑妈');
  await joinButton.click();
  await expectHome();
  // Here the typed name does tell a role, so it is sent as aunt and not as the invited grandma.
  expect(getJoined()).toEqual(['大姑妈 aunt']);
});

test('a call-name that is taken can be changed, and each tap counts only once', async () => {
  // The empty function is only a placeholder. It is replaced when the request arrives, so each
  // test must wait for getJoined to grow before it calls answer.
  let answer = (_: object) => {};
  server.answers[join] = () => new Promise((resolve) => (answer = resolve));
  openRolePage();
  await getButton('奶奶').click();
  await joinButton.click();
  // While the join is under way the button is found as a progressbar. Neither a second tap nor the
  // back key may send anything or leave the page.
  const button = screen.getByRole('progressbar');
  await button.click();
  await appNavigator.back();
  await expect.poll(getJoined).toHaveLength(1);
  // With this code the page stays open and asks for another name, so a second join can follow.
  answer({ code: 51002 });
  await expect.element(screen.getByText('称呼与其他家庭成员重复，请修改')).toBeInTheDocument();
  await getButton('外婆').click();
  await joinButton.click();
  await expect.poll(getJoined).toHaveLength(2);
  answer({ code: 0 });
  await expectHome();
  expect(getJoined()).toEqual(['奶奶 grandma', '外婆 m_grandma']);
});

test('an answer that comes after a logout closes no page of the next user', async () => {
  let answer = (_: object) => {};
  server.answers[join] = () => new Promise((resolve) => (answer = resolve));
  openRolePage({ nickname: '奶奶', role_type: 'grandma' });
  await joinButton.click();
  await expect.poll(getJoined).toHaveLength(1);
  // This stands in for a logout: the role page is removed and another page takes its place above
  // home.
  const welcome = appNavigator.pushAndRemoveUntil({ view: () => 'Welcome' }, '/');
  answer({ code: 0 });
  // That nothing happens can't be polled for, so the late answer gets a moment to do its harm
  // before the check.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(welcome.isOpen).toBe(true);
});

test('the back key on the way to a family declines', async () => {
  openRolePage();
  // The page can be seen a little before it takes the key.
  await expect.poll(() => appNavigator.top?.guards).toHaveLength(1);
  await appNavigator.back();
  await expectHome();
  // Unlike the page before it, this one declines without a question, and the refusal is the only
  // request.
  await expect.poll(() => getCalls()).toEqual([refuse]);
});

test('an invitation is declined only after a question, or goes on whole', async () => {
  open('/flarn/babyInvitedPage', { nickname: '奶奶', role_type: 'grandma' });
  // Closing and then answering 取消 must leave the page usable, so the next tap can still go on.
  await getButton('关闭').click();
  await getButton('取消').click();
  await getButton('下一步').click();
  // The call-name and role have survived the trip through the next page's parameters.
  await expect.element(getButton('奶奶')).toHaveAttribute('aria-pressed', 'true');
  expect(checkFamily).not.toHaveBeenCalled();
  // Home and the role page are the two. The dialog is gone, and the invitation page doesn't wait
  // beneath.
  expect(appNavigator.layers.filter(({ isOpen }) => isOpen)).toHaveLength(2);
  // Popping straight home passes by the question and declines nothing, so the second half starts
  // afresh.
  appRouter.popUntil('/');

  open('/flarn/babyInvitedPage');
  await expect.element(getButton('下一步')).toBeInTheDocument();
  await appNavigator.back();
  await getButton('确定').click();
  await expectHome();
  // The list covers both halves, so this also shows that 取消 and going on sent no request.
  await expect.poll(() => getCalls()).toEqual([refuse]);
});
