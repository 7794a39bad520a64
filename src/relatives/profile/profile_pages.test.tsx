/*
 * Drives the profile page and the page for changing a relation through the real router, against a
 * server whose answers each test sets. The tests look at three results: what the user sees, what
 * was sent, and how often the lists were told to refresh. Routes are registered once for the file,
 * while server, family cache and counter start fresh before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { FamilyModel } from '../../family/family_model';
import { TestServer } from '../../family/test_server';
import { eventBus } from '../../shell/events/event_bus';
import { appRouter } from '../../shell/router/router';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import { hearToast } from '../../ui/toast/hear_toast';
import { AppHook } from '../app_hook';

new AppHook().onConfigureRoutes(appRouter);

const getMember = 'GET /1/vog/family/member';
const changeMember = 'PATCH /1/vog/family/member';
const deleteMembers = 'DELETE /1/vog/family/members';
const mother = {
  id: 1,
  zqid: '7',
  nickname: '妈妈',
  role_type: 'mother',
  group_type: 'parent',
};
const grandma = {
  id: 2,
  zqid: '8',
  nickname: '奶奶',
  role_type: 'grandma',
  group_type: 'grand_parent',
};
const refresh = vi.fn();
const getButton = (name: string) => screen.getByRole('button', { name, exact: true });

let server: TestServer;

beforeEach(async () => {
  vi.spyOn(console, 'info').mockImplementation(() => {});
  server = new TestServer();
  // Answers are looked up by method and path, so a test can replace one between two taps. A
  // member's details come back as the grandmother's unless a test says otherwise.
  server.answers = {
    'GET /1/vog/families': {
      code: 0,
      data: [{ family_id: '5', kids: [{ nickname: '小米' }, { nickname: '豆豆' }] }],
    },
    [getMember]: { code: 0, data: { ...grandma, acct_nickname: '桂花', upload_file_cnt: 3 } },
  };
  // Otherwise the family of an earlier test could be served instead of this server's answer.
  FamilyModel.resetCache();
  refresh.mockClear();
  await showTestPage(() => 'Home');
  // Vitest runs the returned function after the test, which ends the subscription.
  return eventBus.on('EVENT_VOG_INVITATION_REFRESH', refresh);
});

/**
 * The list always holds both members and one single parent; only the member shown and the two
 * flags vary.
 */
function open(member: object, flags: { isMe: string; isRoot: string }) {
  appRouter.pushWithParams('/flarn/inviteEditPage', {
    familyId: '5',
    item: JSON.stringify(member),
    joinedMembersList: JSON.stringify([mother, grandma]),
    isSingleParent: 'true',
    ...flags,
  });
}

/**
 * The bodies of the change requests in the order they were sent, failed ones included.
 */
const getChange = () =>
  server.requests
    .filter(({ call }) => call === changeMember)
    .map(({ body }) => JSON.parse(String(body)));

test('a parent removes a relative, and hears when that fails', async () => {
  open(grandma, { isMe: 'false', isRoot: 'true' });
  await expect.element(screen.getByText('桂花')).toBeVisible();
  // The two refusals come first because the page stays open after them, so the menu can be used
  // again. Success has to be last, since it closes the page.
  for (const [code, words] of [
    [403, '删除失败'],
    [14008, '不能删除创建家庭的人'],
    [0, ''],
  ] as const) {
    server.answers[deleteMembers] = { code };
    await getButton('更多').click();
    await getButton('删除亲友').click();
    await expect.element(screen.getByText('奶奶将无法继续访问小米和豆豆的禾苗册')).toBeVisible();
    const confirm = () => getButton('确定').click();
    // Empty words mark the case without a toast.
    if (!words) await confirm();
    else {
      await hearToast(words, confirm);
      expect(refresh).not.toHaveBeenCalled();
    }
  }
  await expect.poll(() => appNavigator.top?.name).toBe('/');
  expect(refresh).toHaveBeenCalledOnce();
});

test('a name that no list knows keeps the relative what she was', async () => {
  open(grandma, { isMe: 'true', isRoot: 'false' });
  // Whoever isn't root gets no menu, not even for themselves.
  expect(getButton('更多').query()).toBeNull();
  await getButton('奶奶').click();
  const save = getButton('保存');
  await expect.element(getButton('奶奶').last()).toHaveAttribute('aria-pressed', 'true');
  // Her present name is selected, and saving it would change nothing.
  await expect.element(save).toBeDisabled();
  expect(getButton('爸爸').query()).toBeNull();
  await getButton('以上都不是').click();
  // The mother already has this name, so it counts as taken.
  await screen.getByRole('textbox').fill('妈妈');
  await expect.element(save).toBeDisabled();
  await screen.getByRole('textbox').fill('婆婆');

  // The other parent has just removed her: the list has to hear of it.
  server.answers[changeMember] = { code: 404 };
  await hearToast('保存失败，请稍后再试', () => save.click());
  expect(refresh).toHaveBeenCalledOnce();

  // This refusal leaves the lists alone, which is why the count at the end is two: one for the 404
  // and one for the success.
  server.answers[changeMember] = { code: 14007 };
  await hearToast('只能修改为同等级的角色', () => save.click());
  server.answers[changeMember] = { code: 0 };
  await save.click();
  // The first page shows the new name although the server's answer for the member still says '奶奶',
  // so it came over the event bus.
  await expect.element(getButton('婆婆')).toBeVisible();
  // A custom name is sent with the old role type, 'grandma'. The three attempts send the same
  // body.
  const change = { id: 2, zqid: '8', role_type: 'grandma', nickname: '婆婆' };
  expect(getChange()).toEqual([change, change, change]);
  expect(refresh).toHaveBeenCalledTimes(2);
});

test('the only parent stays one', async () => {
  // The page replaces the member from the path with the server's answer, so that has to be the
  // mother too.
  server.answers[getMember] = { code: 0, data: mother };
  open(mother, { isMe: 'true', isRoot: 'true' });
  await getButton('妈妈').click();
  await getButton('爸爸').click();
  await expect.element(getButton('保存')).toBeEnabled();
  // Neither other relatives nor a custom name are offered, as each could take the last parent
  // away.
  for (const name of ['奶奶', '以上都不是']) expect(getButton(name).query()).toBeNull();
});
