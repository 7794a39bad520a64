/*
 * Runs the editing pages in a real browser, for new moments as well as for a published one. A test
 * opens an editor above a plain start page, presses buttons by their visible names, and looks at
 * toasts, diaries and the routes left open. New moments are published through a mocked
 * `MomentManager`, while published ones talk to a `TestServer` whose answers the test sets by
 * method and path. Most of it is about failures: what the user has written must outlast them, and
 * pages may close only when nothing is lost.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { newMomentEditor } from '../../backup/publish/new_moment_editor';
import { FamilyItem } from '../../family/family_item';
import { TestServer } from '../../family/test_server';
import { MomentManager } from '../../moments/engine/moment_manager';
import { momentNotifier } from '../../moments/engine/moment_notifier';
import { FeedItem, MomentStatus } from '../../moments/feed_item';
import { buildPhoto } from '../../moments/stores/test_moments';
import { PermissionStatus } from '../../platform/host_api/phone_channel';
import { permissions } from '../../platform/permissions';
import { ScanIncreaseManager } from '../../scan/increase/scan_increase_manager';
import { ULog } from '../../shell/plugins/ulog';
import { appRouter } from '../../shell/router/router';
import { momentEditor } from '../../timeline/card/edit_moment';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import { PermissionHelper } from '../../ui/permission_helper/permission_helper';
import { hearToast } from '../../ui/toast/hear_toast';
import { AppHook } from '../app_hook';

// Runs once for the whole module, before a test pushes a path on this same router.
new AppHook().onConfigureRoutes(appRouter);

const familyItem = FamilyItem.of({ familyId: 'f', groupType: 'parent' });
/**
 * Locators search anew at each use, so these serve all the tests, whichever page is open.
 */
const diary = screen.getByRole('textbox');
const toast = screen.getByRole('alert');
/**
 * Needs `exact`, since 发布 is also a part of 全部发布.
 */
const press = (name: string) => screen.getByRole('button', { name, exact: true }).click();
/**
 * The editor counts as closed once no text field is left.
 */
const awaitEnd = () => expect.element(diary).not.toBeInTheDocument();

let server: TestServer;

beforeEach(async () => {
  vi.spyOn(console, 'info').mockReturnValue();
  vi.spyOn(ULog, 'i').mockReturnValue();
  // No answers carry over from the test before. The page shown next is the one with the name `/`
  // that tests expect to come back to.
  server = new TestServer();
  await showTestPage(() => 'Album');
});

/** Opens the page with what the daily scan has found: a photo for each time. */
async function openFinds(...times: number[]) {
  // Tests pass times a day apart, so that each photo gets a moment, and with it a diary, of its
  // own.
  const selectMedias = times.map((dateModified) =>
    Object.assign(buildPhoto(`/${dateModified}`), { dateModified }),
  );
  newMomentEditor.open?.({ familyItem, selectMedias, fromScanIncrease: true });
  await expect.element(diary.first()).toBeVisible();
}

const day = 86_400_000;

test('while moments are published only back works, and a failure loses nothing', async () => {
  const settle = vi.spyOn(ScanIncreaseManager, 'settleMedias').mockResolvedValue();
  // Each publication hangs until the test calls its resolver, so `answers[0]` ends the first
  // attempt and `answers[1]` the second.
  const answers: ((isDone: boolean) => void)[] = [];
  const publish = vi.spyOn(MomentManager, 'addMomentList');
  publish.mockImplementation(() => new Promise((resolve) => answers.push(resolve)));
  await openFinds(day, 2 * day);
  await diary.first().fill('会走路了');
  await diary.last().fill(' \n');
  await press('全部发布');
  // The frame makes only the part with the moments inert. The title bar is outside it, which is
  // why the buttons below can still be pressed.
  expect(diary.first().element().closest('[inert]')).not.toBeNull();
  await hearToast('正在发布中，请稍等', () => press('全部发布'));
  await appNavigator.back();
  await press('取消');
  answers[0]?.(false);
  await expect.element(toast).toHaveTextContent('发布失败，请重试');
  expect(settle).not.toHaveBeenCalled();

  await press('全部发布');
  await appNavigator.back();
  await expect.element(screen.getByText('是否要丢弃本次编辑内容？')).toBeVisible();
  // The question about leaving is still open when the success arrives. It has to go together with
  // the page, or `/` would not be on top.
  answers[1]?.(true);
  await expect.poll(() => appNavigator.top?.name).toBe('/');
  // The button was pressed three times, but the press during the first attempt only led to a
  // toast.
  expect(publish).toHaveBeenCalledTimes(2);
  // The second diary, `' \n'`, goes out as an empty string.
  expect(publish.mock.lastCall?.[1].map(({ momentContent }) => momentContent)).toEqual([
    '会走路了',
    '',
  ]);
  expect(settle.mock.lastCall?.[1]).toHaveLength(2);
});

test('the finds of the daily scan are done with once their last moment is dropped', async () => {
  const settle = vi.spyOn(ScanIncreaseManager, 'settleMedias').mockResolvedValue();
  await openFinds(day, 2 * day);
  // The numbers are the diaries left after each round: two finds, then one, then none.
  for (const count of [1, 0]) {
    await screen.getByRole('button', { name: '删除记录' }).first().click();
    await press('确定');
    await expect.poll(() => diary.elements().length).toBe(count);
  }
  // Two moments were dropped, yet the finds are settled a single time.
  expect(settle).toHaveBeenCalledOnce();
});

test('finds whose publication has failed are still wanted', async () => {
  const settle = vi.spyOn(ScanIncreaseManager, 'settleMedias').mockResolvedValue();
  vi.spyOn(MomentManager, 'addMomentList').mockResolvedValue(false);
  await openFinds(day);
  await diary.fill('会走路了');
  // A single moment is published by 发布, where two had 全部发布.
  await hearToast('发布失败，请重试', () => press('发布'));
  await press('返回');
  await press('确定');
  await awaitEnd();
  expect(settle).not.toHaveBeenCalled();
});

test('whoever comes without photos is asked for those of the phone, and leaves if they refuse', async () => {
  const ask = vi.spyOn(PermissionHelper, 'requestImagePermissionWithDialog').mockReturnValue();
  const family_item = JSON.stringify(familyItem);
  // The params hold a family but no photos, which is what makes the page ask.
  appRouter.pushWithParams('/flarn/momentEditPage', { family_item });
  await expect.poll(() => ask).toHaveBeenCalledOnce();
  // The first argument of the mocked helper is the callback that takes the user's decision.
  ask.mock.lastCall?.[0](false);
  expect(appNavigator.top?.name).toBe('/');
});

test('so does whoever just goes back from the explanation', async () => {
  // Both are needed: the status leads to a request, and a refused request leaves the user in front
  // of the explanation.
  vi.spyOn(permissions, 'getStatus').mockResolvedValue(PermissionStatus.denied);
  vi.spyOn(permissions, 'request').mockResolvedValue(PermissionStatus.denied);
  const family_item = JSON.stringify(familyItem);
  appRouter.pushWithParams('/flarn/momentEditPage', { family_item });
  await expect.element(screen.getByText('相册权限')).toBeVisible();
  await appNavigator.back();
  await expect.poll(() => appNavigator.top?.name).toBe('/');
});

/**
 * `more` is spread last, so it can replace any field. `revision` tells one state of the moment
 * from another.
 */
const createCard = (revision: string, more = {}) => ({
  id: '1',
  family_id: 'f',
  status: MomentStatus.complete,
  publish_time: day,
  revision,
  content: '早安',
  ...more,
});

const openCard = () => momentEditor.open?.(FeedItem.fromJson(createCard('old')), familyItem);

test('an old card gives way to the moment as it is now, unless the user has begun', async () => {
  const detail = 'GET /1/vog/moment/detail';
  // The editor opens with the old card and 早安, and nobody has typed, so it may take over the newer
  // text.
  server.answers[detail] = { status: 200, data: createCard('new', { content: '晚安' }) };
  openCard();
  await expect.element(diary).toHaveValue('晚安');
  await press('发布');
  await awaitEnd();

  // Does nothing until the request for the moment comes in and puts its `resolve` here. That lets
  // the test type first and deliver the newer state afterwards.
  let answer = (_: object) => {};
  server.answers[detail] = () =>
    new Promise((resolve) => {
      answer = resolve;
    });
  openCard();
  await diary.fill('早安，小禾');
  answer({ status: 200, data: createCard('new', { content: '晚安' }) });
  // Going back brings up a question, and 取消 there keeps the editor open for a look at the text.
  await press('返回');
  await press('取消');
  await expect.element(diary).toHaveValue('早安，小禾');
  await press('返回');
  await press('确定');
  await awaitEnd();
  server.answers[detail] = {
    status: 200,
    data: createCard('gone', { status: MomentStatus.deleted, content: '' }),
  };
  // This time the server reports the moment as deleted, and an untouched editor closes without
  // being asked.
  openCard();
  await expect.element(toast).toHaveTextContent('此记录已被删除');
  await awaitEnd();
});

test('what is written about a moment that another phone deletes stays until the user leaves', async () => {
  server.answers = {
    'GET /1/vog/family': { status: 200, data: { family_id: 'f', group_type: 'parent' } },
    'GET /1/vog/moment/detail': { status: 200, data: createCard('old') },
  };
  // Looks through all layers, as the detail page lies below the editor and both have to go.
  const isOpen = (name: string) => appNavigator.layers.some((route) => route.name?.includes(name));
  const openAbove = async () => {
    appRouter.pushWithParams('/flarn/momentDetailPage', { familyid: 'f', momentid: '1' });
    await expect.element(screen.getByText('说点什么')).toBeVisible();
    openCard();
    await expect.element(diary).toBeVisible();
    // The editor can be seen a little before it follows its moment, and the back key.
    await expect.poll(() => appNavigator.top?.guards).not.toEqual([]);
  };

  // Nothing is written in this round, so the deletion closes both pages.
  await openAbove();
  momentNotifier.onMomentDelete('f', '1');
  await expect.element(toast).toHaveTextContent('此记录已被删除');
  await expect.poll(() => isOpen('Page')).toBe(false);

  await openAbove();
  await diary.fill('早安，小禾');
  momentNotifier.onMomentDelete('f', '1');
  await expect.element(toast).toHaveTextContent('请先复制需要保留的文字');
  server.answers['GET /1/vog/moment/detail'] = {
    status: 200,
    data: createCard('gone', { status: MomentStatus.deleted, content: '' }),
  };
  // Saving can't succeed now, but neither the attempt nor its answer may clear the field.
  await press('发布');
  await expect.poll(() => document.querySelector('[aria-busy=true]')).toBeNull();
  await expect.element(diary).toHaveValue('早安，小禾');
  await press('返回');
  await press('确定');
  await expect.poll(() => isOpen('Page')).toBe(false);
});

test('whoever has been removed from the family hears so, and can copy what they have written', async () => {
  let tellFamilies: (answer: object) => void = () => {};
  // The list of families is held back so that the general failure is heard first. The reason can
  // follow only when the list is there.
  const families = new Promise((resolve) => {
    tellFamilies = resolve;
  });
  server.answers = { 'GET /1/vog/families': families };
  openCard();
  await diary.fill('早安，小禾');
  await hearToast('发布失败，请重试', () => press('发布'));
  // An empty list doesn't contain family `f`, which is how `hasLeftFamily` knows. A list that
  // failed to load would not count as having left.
  tellFamilies({ code: 0, data: [] });
  await expect.element(toast).toHaveTextContent('你不是这个家庭的成员');
  await expect.element(diary).toHaveValue('早安，小禾');
});

test('the page of a published moment closes only once that is deleted', async () => {
  const remove = 'DELETE /1/vog/moment';
  openCard();
  await diary.fill('早安，小禾');
  const tryToDelete = async () => {
    await press('删除记录');
    await press('确定');
  };
  // The server has no answer for the deletion yet, so it fails and the page has to stay.
  await hearToast('记录删除失败', tryToDelete);
  await expect.element(diary).toHaveValue('早安，小禾');
  server.answers[remove] = { status: 200, code: 0 };
  // Nothing would be left of it.
  await diary.fill(' ');
  await press('发布');
  await press('确定');
  await awaitEnd();
  // Publishing an emptied moment ends in a deletion, not in a save.
  expect(server.requests.at(-1)?.call).toBe(remove);
});
