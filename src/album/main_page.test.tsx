import { afterEach, beforeEach, expect, type MockInstance, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { FamilyModel } from '../family/family_model';
import { getFamilies } from '../family/get_families';
import { TestServer } from '../family/test_server';
import { messageCenter } from '../interactions/messages/message_center';
import { MomentManager } from '../moments/engine/moment_manager';
import { clipboard } from '../platform/clipboard';
import { PermissionStatus } from '../platform/host_api/phone_channel';
import { lifecycle } from '../platform/lifecycle';
import { permissions } from '../platform/permissions';
import { preferences } from '../platform/preferences';
import { takeErrors } from '../platform/test_errors';
import { ScanDetectManager } from '../scan/engine/scan_detect_manager';
import { ScanIncreaseManager } from '../scan/increase/scan_increase_manager';
import { eventBus } from '../shell/events/event_bus';
import { ULog } from '../shell/plugins/ulog';
import { pageNavigatorObserver } from '../shell/router/page_navigator_observer';
import { appRouter } from '../shell/router/router';
import { appNavigator } from '../toolkit/navigator/app_navigator';
import { showTestPage } from '../toolkit/navigator/show_test_page';
import { PageController } from '../toolkit/page_controller';
import { MainPage } from './main_page';

const families = 'GET /1/vog/families';
const terms = '/flarn/privacyAgreementPage';
const welcome = '/flarn/loginIndexPage';
const phoneLogin = '/flarn/login_ui';
const createFamily = '/flarn/createFamilyPage';
const invited = '/flarn/babyInvitedPage';

appNavigator.changes.subscribe((change) => pageNavigatorObserver.observe(change));

let server: TestServer;
let loadMoments: MockInstance<typeof MomentManager.loadAllFamilyData>;
let scan: MockInstance<typeof ScanDetectManager.startScanDetect>;
let checkPhotos: MockInstance<typeof ScanIncreaseManager.check>;

for (const path of [terms, welcome, phoneLogin, createFamily, invited]) {
  appRouter.define(path, { handler: { handlerFunc: () => path } });
}

const answer = (...names: string[]) => ({
  code: 0,
  data: names.map((name) => ({
    family_id: name,
    created_by: '7',
    kids: [{ kid_id: name, nickname: name }],
  })),
});

beforeEach(() => {
  vi.spyOn(console, 'info').mockImplementation(() => {});
  vi.spyOn(ULog, 'i').mockImplementation(() => {});
  vi.spyOn(messageCenter, 'online').mockResolvedValue();
  loadMoments = vi.spyOn(MomentManager, 'loadAllFamilyData').mockResolvedValue();
  scan = vi.spyOn(ScanDetectManager, 'startScanDetect').mockResolvedValue();
  checkPhotos = vi.spyOn(ScanIncreaseManager, 'check').mockResolvedValue();
  vi.spyOn(eventBus, 'readyLaunchEvent').mockImplementation(() => {});
  vi.spyOn(clipboard, 'readText').mockResolvedValue('');
  preferences.set('has_agree_privacy_agreement', true);
  server = new TestServer();
  server.answers['GET /1/vog/family/invitations'] = { code: 0, data: [] };
});

afterEach(async () => {
  // The known families go with the account.
  await server.logIn();
});

const view = () => <MainPage pageController={new PageController()} />;
const getPages = () => appNavigator.layers.flatMap(({ isOpen, name }) => (isOpen ? [name] : []));
const getKid = (name: string) => screen.getByRole('tab', { name });

// The first one, as the stored families are read only once while the app runs.
test('the last known families are there at once, and go when the server has none', async () => {
  preferences.set('7-FamilyData', JSON.stringify(answer('小禾')));
  let give = (_: unknown) => {};
  server.answers[families] = () =>
    new Promise((resolve) => {
      give = resolve;
    });
  await showTestPage(view);
  await expect.element(getKid('小禾')).toBeVisible();
  server.answers[families] = answer();
  give(answer());
  await expect.poll(getPages).toEqual(['/', createFamily]);
});

test('all home pages together ask once, on the one that can be seen', async () => {
  preferences.remove('has_agree_privacy_agreement');
  server.answers[families] = answer('小禾');
  await showTestPage(view);
  await expect.poll(getPages).toEqual(['/', terms]);
  appNavigator.openContainer({ id: 'second', name: 'second' }, { view });
  await expect.poll(getPages).toEqual(['/', '/', terms]);
  appNavigator.closeContainer('second');
  await expect.poll(getPages).toEqual(['/', terms]);

  appNavigator.top?.close();
  eventBus.emit('EVENT_PRIVACY_AGREEMENT_CONFIRM');
  await expect.element(getKid('小禾')).toBeVisible();
  expect(getPages()).toEqual(['/']);
});

test('after a login the way leads home, also when the families come only at the second try', async () => {
  server.answers[families] = answer('小苗');
  await showTestPage(view);
  await expect.element(getKid('小苗')).toBeVisible();
  server.answers[families] = undefined;
  await server.logIn();
  await expect.poll(getPages).toEqual(['/', welcome]);
  // The server has only now answered what the last user wanted.
  eventBus.emit('EVENT_VOG_FAMILY_CREATED');
  appRouter.push(phoneLogin);

  await server.logIn('8');
  const retry = screen.getByRole('button', { name: '重试' });
  await expect.element(retry).toBeVisible();
  expect(getPages()).toEqual(['/', undefined]);

  // Logged out on the way, the user begins anew.
  await server.logIn();
  await expect.poll(getPages).toEqual(['/', welcome]);
  await expect.element(retry).not.toBeInTheDocument();
  await server.logIn('8');
  await expect.element(retry).toBeVisible();
  server.answers[families] = answer('小禾');
  await retry.click();
  await expect.poll(getPages).toEqual(['/']);
  await expect.element(getKid('小禾')).toBeVisible();
});

test.each(['小禾', undefined])('a new family leads home, with the families %s', async (name) => {
  vi.spyOn(permissions, 'getStatus').mockResolvedValue(PermissionStatus.granted);
  server.answers[families] = answer();
  await showTestPage(view);
  await expect.poll(getPages).toEqual(['/', createFamily]);

  const onFamilies = vi.fn();
  eventBus.on('family_init_finish', onFamilies);
  server.answers[families] = name && answer(name);
  eventBus.emit('EVENT_VOG_FAMILY_CREATED');
  await expect.poll(getPages).toEqual(name ? ['/'] : ['/', undefined]);
  const shown = name ? getKid(name) : screen.getByRole('button', { name: '重试' });
  await expect.element(shown).toBeVisible();
  // The links that have waited for a family open now.
  await expect.poll(() => onFamilies.mock.calls).toHaveLength(name ? 1 : 0);
  if (!name) {
    server.answers[families] = answer('小苗');
    await screen.getByRole('button', { name: '重试' }).click();
  }
  await expect.poll(() => scan.mock.calls).toMatchObject([[{ familyId: name ?? '小苗' }]]);
  expect(checkPhotos).not.toHaveBeenCalled();
});

test('an app that stays open looks for new photos once its user comes back after an hour', async () => {
  server.answers[families] = answer('小禾');
  await showTestPage(view);
  await expect.poll(() => checkPhotos.mock.calls).toHaveLength(1);
  const start = Date.now();
  const comeBackAfter = (minutes: number) => {
    vi.spyOn(Date, 'now').mockReturnValue(start + minutes * 60_000);
    lifecycle.change('paused');
    lifecycle.change('resumed');
  };
  comeBackAfter(59);
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(checkPhotos).toHaveBeenCalledOnce();
  comeBackAfter(60);
  await expect.poll(() => checkPhotos.mock.calls).toHaveLength(2);
});

test('what changes the families elsewhere is seen here', async () => {
  server.answers[families] = answer('小禾');
  await showTestPage(view);
  await expect.element(getKid('小禾')).toBeVisible();
  await expect.poll(() => checkPhotos.mock.calls).toHaveLength(1);
  server.answers[families] = answer('小苗');
  eventBus.emit('EVENT_VOG_ACCEPT_INVITE_SUCCESS');
  await expect.element(getKid('小苗')).toBeVisible();
  await expect.element(getKid('小禾')).not.toBeInTheDocument();
  await expect
    .poll(() => loadMoments.mock.lastCall?.[0].map(({ familyId }) => familyId))
    .toEqual(['小苗']);
});

test('whoever is removed and invited anew is asked about that, not for a family of their own', async () => {
  server.answers[families] = answer('小禾');
  await showTestPage(view);
  await expect.poll(() => checkPhotos.mock.calls).toHaveLength(1);
  server.answers['GET /1/vog/family/invitations'] = {
    code: 0,
    data: [{ family_id: '小禾', invite_id: '1', family_info: {} }],
  };
  server.answers[families] = answer();
  await FamilyModel.getFamilies({ force: true });
  await expect.poll(() => getPages().map((page) => page?.split('?')[0])).toEqual(['/', invited]);
});

test('whoever has joined a family on another phone finds it on the return, and is not disturbed', async () => {
  server.answers[families] = answer();
  await showTestPage(view);
  await expect.poll(getPages).toEqual(['/', createFamily]);
  server.answers[families] = answer('小禾');
  lifecycle.change('paused');
  lifecycle.change('resumed');
  await expect.poll(() => getFamilies(FamilyModel.lastFamilies)).toHaveLength(1);
  expect(getPages()).toEqual(['/', createFamily]);
  expect(checkPhotos).not.toHaveBeenCalled();
  appNavigator.top?.close();
  await expect.poll(() => checkPhotos.mock.calls).toHaveLength(1);
});

test('without an answer the visible home page says so, until somebody else gets one', async () => {
  await showTestPage(view);
  await expect.poll(getPages).toEqual(['/', undefined]);
  appNavigator.openContainer({ id: 'second', name: 'second' }, { view });
  await expect.poll(getPages).toEqual(['/', '/', undefined]);
  appNavigator.closeContainer('second');
  await expect.poll(getPages).toEqual(['/', undefined]);

  server.answers[families] = answer('小禾');
  await FamilyModel.getFamilies();
  await expect.poll(getPages).toEqual(['/']);
  await expect.element(getKid('小禾')).toBeVisible();
});

test('a full storage keeps nobody from the album', async () => {
  server.answers[families] = answer('小禾');
  const full = new DOMException('Full', 'QuotaExceededError');
  const write = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw full;
  });
  await showTestPage(view);
  await expect.element(getKid('小禾')).toBeVisible();
  await expect
    .poll(() => write.mock.calls.map(([key]) => key))
    .toContain('preference/7-FamilyData');
  expect(new Set(takeErrors())).toEqual(new Set([full]));
});
