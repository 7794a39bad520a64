/*
 * Opens the host's invitation pages by route, with their parameters as strings, and follows them
 * to the requests they send. AppHook registers the routes once for the file, while each test gets
 * a new server from startInvitations. The first test covers inviting by role or name, the other
 * two cover answering invitations received. The expectations read the recorded request bodies, the
 * visible buttons and the route on top.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import type { TestServer } from '../../family/test_server';
import { clipboard } from '../../platform/clipboard';
import { appRouter } from '../../shell/router/router';
import { ThirdPartyAppHelper } from '../../shell/utils/third_party_app_helper';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { hearToast } from '../../ui/toast/hear_toast';
import { AppHook } from '../app_hook';
import { checkFamily, join, refuse, startInvitations } from '../test_invitations';

new AppHook().onConfigureRoutes(appRouter);

const byCode = 'POST /1/vog/family/invitations/by_invite_code';
const getButton = (name: string) => screen.getByRole('button', { name, exact: true });

let server: TestServer;

beforeEach(async () => {
  server = await startInvitations();
});

/**
 * Gives the bodies sent to one call, in order. A request without a body becomes the text 'null'
 * and parses to null.
 */
const getBodies = (wanted: string) =>
  server.requests
    .filter(({ call }) => call === wanted)
    .map(({ body }) => JSON.parse(String(body ?? null)));

test('each open role has its invitation, and a relative with any name stays one', async () => {
  // Without WeChat the link goes to the clipboard, so the button reads 复制邀请链接 and the write is
  // spied on.
  vi.spyOn(ThirdPartyAppHelper, 'checkWeChatInstalled').mockResolvedValue(false);
  const write = vi.spyOn(clipboard, 'writeText').mockResolvedValue();
  // These roles are taken, which leaves 奶奶 and 爷爷 open. other_kinship is taken too, yet 其他亲友 must
  // stay on offer.
  const members = ['mother', 'father', 'm_grandma', 'm_grandpa', 'other_kinship'];
  appRouter.pushWithParams('/flarn/wechatInvitationPage', {
    familyId: '5',
    currentUserRoleType: 'mother',
    currentFamilyItem: '{}',
    joinedMembersList: JSON.stringify(
      members.map((role_type) => ({ role_type, nickname: '姑姑' })),
    ),
  });
  await expect.element(getButton('奶奶')).toBeVisible();
  const names = screen
    .getByRole('main')
    .getByRole('button')
    .elements()
    .map((button) => button.ariaLabel);
  expect(names).toEqual(['分享到亲友群', '奶奶', '爷爷', '闺蜜', '其他亲友']);

  // The server makes no link.
  await hearToast('邀请失败', () => getButton('分享到亲友群').click());
  server.answers[byCode] = { code: 0, data: { invite_page_url: 'https://album.example/i' } };
  await getButton('其他亲友').click();
  await getButton('以上都不是').click();
  const send = getButton('复制邀请链接');
  // The members are all called 姑姑, so this name is in use and the button stays disabled until
  // another is typed.
  await screen.getByRole('textbox').fill('姑姑');
  await expect.element(send).toBeDisabled();
  await screen.getByRole('textbox').fill('老王');
  await send.click();
  await expect.poll(() => write.mock.calls).toEqual([['https://album.example/i']]);
  // The failed first try was recorded as well; sharing to the group asks with the role others and
  // no nickname.
  expect(getBodies(byCode)).toEqual([
    { role_type: 'others', nickname: '' },
    { role_type: 'other_kinship', nickname: '老王' },
  ]);
});

function openNotice(...roles: string[]) {
  // The index serves as family id, invite id and part of the kid's name, so the third role yields
  // family 2 with the kid 小2.
  const data = roles.map((role_type, index) => ({
    family_id: `${index}`,
    invite_id: `${index}`,
    role_type,
    nickname: '奶奶',
    invite_code_type: 'contact',
    family_info: { kids: [{ nickname: `小${index}` }] },
  }));
  const familyInviteResponse = JSON.stringify({ data });
  appRouter.pushWithParams('/flarn/inviteNotice', { familyInviteResponse });
}

test('several invitations are accepted at once, but none that leaves the role open', async () => {
  openNotice('grandma', 'others', 'grandma', 'grandma');
  await expect.element(getButton('已关注').nth(1)).toBeVisible();
  // The invitation with the role others has no such button, so the second button belongs to family
  // 2, as the next text confirms.
  await getButton('已关注').nth(1).click();
  await expect.element(screen.getByText('你将不会关注小2')).toBeVisible();
  await getButton('确定').click();
  await getButton('开启禾苗册').click();
  await expect.poll(() => appNavigator.top?.name).toBe('/');
  expect(checkFamily).toHaveBeenCalledOnce();
  // One request may carry a list of families, so flat turns the bodies into a single list.
  const joined = getBodies(join).flat();
  // Of the families 0 to 3, number 1 leaves the role open and number 2 was given up, so 0 and 3
  // remain.
  expect(joined.map(({ family_id }) => family_id)).toEqual(['0', '3']);
});

test('whoever follows no family goes on to one of their own', async () => {
  openNotice('grandma');
  // Giving up the only invitation leaves no family to follow, so the question also speaks of
  // creating an album for the user's own kid.
  await getButton('已关注').click();
  await expect.element(screen.getByText('并为你自己的宝贝创建禾苗册')).toBeVisible();
  await getButton('确定').click();
  await expect.poll(() => appNavigator.top?.name).toBe('/');
  expect(checkFamily).toHaveBeenCalledOnce();
  // Or the home page would ask about the family again.
  await expect.poll(() => getBodies(refuse)).toHaveLength(1);
});
