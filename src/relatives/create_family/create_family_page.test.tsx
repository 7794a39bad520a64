import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { FamilyModel } from '../../family/family_model';
import { TestServer } from '../../family/test_server';
import { clipboard } from '../../platform/clipboard';
import { eventBus } from '../../shell/events/event_bus';
import { ULog } from '../../shell/plugins/ulog';
import { appRouter } from '../../shell/router/router';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import { hearToast } from '../../ui/toast/hear_toast';
import '../../ui/theme/tesk_theme';
import { AppHook } from '../app_hook';
import { InvitedJoinedHandler } from '../invited_joined_handler';
import { createFamilyTrack } from './create_family_track';

new AppHook().onConfigureRoutes(appRouter);

const create = 'POST /1/vog/family/info';
const list = 'GET /1/vog/families';
const created = { family_id: '5', created_by: '7' };
const joined = { family_id: '6', created_by: '8' };
const onCreated = vi.fn();
const getButton = (name: string | RegExp) => screen.getByRole('button', { name });
const submit = getButton('开始备份相册');
const getBaby = (number: number) => screen.getByRole('region', { name: `第${number}个宝贝` });
const getName = (number: number) => getBaby(number).getByRole('textbox');

let server: TestServer;

beforeEach(async () => {
  vi.spyOn(console, 'info').mockImplementation(() => {});
  vi.spyOn(ULog, 'i').mockImplementation(() => {});
  vi.spyOn(clipboard, 'readText').mockResolvedValue('');
  server = new TestServer();
  onCreated.mockClear();
  await showTestPage(() => 'Home');
  await loadFamilies();
  await openPage();
  return eventBus.on('EVENT_VOG_FAMILY_CREATED', onCreated);
});

/** As when the parent comes back to the app. */
async function loadFamilies(...data: object[]) {
  server.answers[list] = { code: 0, data };
  await FamilyModel.getFamilies({ force: true });
}

async function openPage() {
  appRouter.push('/flarn/createFamilyPage');
  await expect.element(submit).toBeVisible();
  // A tap on a page that still moves can miss.
  await expect.poll(() => appNavigator.top?.hasEntered).toBe(true);
}

const getRequests = () => server.requests.filter(({ call }) => call === create);
const getErrors = (number: number) =>
  getBaby(number)
    .getByRole('alert')
    .elements()
    .map(({ textContent }) => textContent);

/** Fills in a kid, born today. */
async function fill(number: number, name: string) {
  await getBaby(number).getByText('女宝').click();
  await getName(number).fill(name);
  await getBaby(number).getByRole('button', { name: '宝贝生日' }).click();
  await getButton('确认').click();
}

test('a family is created once, with the parent and the kids as they were entered', async () => {
  const today = new Date(2024, 4, 15);
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2024, 4, 15, 20) });
  onTestFinished(() => void vi.useRealTimers());
  const click = vi.spyOn(createFamilyTrack, 'click');
  let answer = (_: unknown) => {};
  server.answers[create] = () => new Promise((resolve) => (answer = resolve));
  await fill(1, ' 小米 ');
  await screen.getByText('爸爸').click();
  await submit.click();
  await submit.click();
  await expect.poll(() => getRequests()).toHaveLength(1);
  expect(JSON.parse(String(getRequests()[0]?.body))).toEqual({
    role_type: 'father',
    kids: [{ nickname: ' 小米 ', gender: 'F', borned_date: today.getTime() }],
  });
  expect(click.mock.calls.map(([name, { birthedited } = {}]) => name + birthedited)).toEqual([
    'register_clicktrue',
    'register_clicktrue',
  ]);
  expect(onCreated).not.toHaveBeenCalled();

  answer({ code: 0, data: { family_id: '5' } });
  await expect.poll(() => onCreated).toHaveBeenCalledOnce();
  await expect.element(submit).toHaveAttribute('aria-busy', 'true');

  // As the album's home does, while the page is still to be seen.
  appNavigator.top?.close();
  await loadFamilies(created);
  await expect.element(submit).not.toBeInTheDocument();
  expect(onCreated).toHaveBeenCalledOnce();
});

test('a failure is told, keeps all that was entered, and can be tried again', async () => {
  await fill(1, '小米');
  for (const answer of [undefined, { code: 0 }, { code: 5, data: { family_id: '5' } }]) {
    server.answers[create] = answer;
    await hearToast('创建失败', () => submit.click());
    await expect.element(submit).toHaveAttribute('aria-busy', 'false');
  }
  // Meanwhile the parent has joined a family on another phone.
  await loadFamilies(joined);
  await expect.element(getName(1)).toHaveValue('小米');
  expect(onCreated).not.toHaveBeenCalled();
});

test.each(['tap', 'return to the app'])(
  'a family whose answer got lost is not created again, but found by the next %s',
  async (way) => {
    server.answers[create] = () => {
      server.answers[list] = undefined;
    };
    await fill(1, '小米');
    // Nobody can tell until the server is back.
    for (let tries = 0; tries < 2; tries++) {
      await submit.click();
      await expect.element(submit).toHaveAttribute('aria-busy', 'false');
    }
    expect(onCreated).not.toHaveBeenCalled();
    if (way === 'tap') {
      server.answers[list] = { code: 0, data: [created] };
      await submit.click();
    } else {
      await loadFamilies(created);
    }
    await expect.poll(() => onCreated).toHaveBeenCalledOnce();
    expect(getRequests()).toHaveLength(1);
  },
);

test('the first kid that is incomplete tells what is missing, in sight', async () => {
  await getButton('添加第2个宝贝').click();
  await submit.click();
  expect(getErrors(1)).toEqual(['请选择宝贝性别', '宝贝名字不能为空', '宝贝生日不能为空']);
  await fill(1, '小米');
  expect(getErrors(1)).toEqual([]);
  expect(getErrors(2)).toEqual([]);

  await getButton('添加第3个宝贝').click();
  await submit.click();
  await expect.element(getBaby(2).getByText('请选择宝贝性别')).toBeInViewport();
  expect(getErrors(2)).toHaveLength(3);
  expect(getErrors(3)).toEqual([]);
  expect(getRequests()).toEqual([]);
});

test('there are up to three kids, each of which keeps its fields when another one goes', async () => {
  await getButton('添加第2个宝贝').click();
  await getButton('添加第3个宝贝').click();
  expect(getButton(/^添加/).query()).toBeNull();
  await getName(3).fill('小豆');
  await getButton('删除第2个宝贝').click();
  await expect.element(getName(2)).toHaveValue('小豆');
  await expect.element(getButton('添加第3个宝贝')).toBeVisible();
});

test('only who has a family can leave', async () => {
  await appNavigator.back();
  expect(appNavigator.top?.name).toBe('/flarn/createFamilyPage');
  expect(getButton('返回').query()).toBeNull();
  appRouter.pop();

  await loadFamilies(joined);
  await openPage();
  await getButton('返回').click();
  expect(appNavigator.top?.name).toBe('/');
});

test('a family that was joined elsewhere ends the page, unless something is entered there', async () => {
  await getName(1).fill('小米');
  await loadFamilies(joined);
  await expect.element(getName(1)).toHaveValue('小米');
  await getButton('返回').click();
  expect(appNavigator.top?.name).toBe('/');

  await loadFamilies();
  await openPage();
  await getBaby(1).getByRole('button', { name: '宝贝生日' }).click();
  await loadFamilies(joined);
  await getButton('取消').click();
  await expect.element(submit).toBeVisible();
  appRouter.pop();

  await loadFamilies();
  await openPage();
  await loadFamilies(joined);
  expect(appNavigator.top?.name).toBe('/');
});

test('an invitation takes the place of the page, but not while the family is being created', async () => {
  const handler = new InvitedJoinedHandler();
  let answer = (_: unknown) => {};
  server.answers[create] = () => new Promise((resolve) => (answer = resolve));
  server.answers['GET /1/vog/family/invitations'] = {
    code: 0,
    data: [{ family_id: '5', invite_by: '8', family_info: { kids: [{ nickname: '小米' }] } }],
  };
  await fill(1, '小米');
  await submit.click();
  await expect.poll(() => getRequests()).toHaveLength(1);
  await handler.checkInvitedWithoutFamily();
  await expect.element(submit).toHaveAttribute('aria-busy', 'true');

  answer({ code: 5 });
  await expect.element(submit).toHaveAttribute('aria-busy', 'false');
  await handler.checkInvitedWithoutFamily();
  await expect.element(screen.getByText('你收到一个宝贝的关注邀请')).toBeVisible();
  expect(appNavigator.layers.filter(({ isOpen }) => isOpen)).toHaveLength(2);
  handler.onDispose();
});

test('no name is wider than its button, however large the text', async () => {
  const { style } = document.documentElement;
  style.setProperty('--text-scale', '2');
  onTestFinished(() => void style.removeProperty('--text-scale'));
  for (const button of document.querySelectorAll('main label, main button')) {
    expect(button.scrollWidth, String(button.textContent)).toBeLessThanOrEqual(button.clientWidth);
  }
});
