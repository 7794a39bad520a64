import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { FamilyItem } from '../../family/family_item';
import { PermissionStatus } from '../../platform/host_api/phone_channel';
import { lifecycle } from '../../platform/lifecycle';
import { preferences } from '../../platform/preferences';
import { connectTestHost } from '../../platform/test_host';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import { NotiPermissionManager } from './noti_permission_manager';
import { UserActiveDateRecorder } from './user_active_date_recorder';

const { denied, granted, neverAskAgain } = PermissionStatus;
const family = FamilyItem.of({ familyId: 'f1', createdBy: '1', roleType: 'mother' });
const prompt = screen.getByRole('dialog', { name: '打开新消息通知' });

let manager: NotiPermissionManager;
let status: PermissionStatus;
/** What the phone was asked for, without the mere questions. */
let calls: string[];
let events: unknown[];

beforeEach(async () => {
  manager = new NotiPermissionManager();
  status = denied;
  calls = [];
  events = [];
  const host = connectTestHost();
  host.handle('host', (method) => {
    if (method !== 'permission') calls.push(method);
    return method === 'openSettings' ? null : status;
  });
  host.handle('zq.flarn.io/userTrack', (_method, args) => {
    const { comName, params } = args as { comName: string; params: Record<string, string> };
    events.push([comName, params.spm, params.familyid, params.kinship, params.function]);
  });
  vi.spyOn(console, 'info').mockImplementation(() => {});
  await showTestPage(() => 'Album');
});

afterEach(() => {
  vi.useRealTimers();
});

/** The app comes back to the foreground. */
function resume() {
  lifecycle.change('inactive');
  lifecycle.change('resumed');
}

test('two who ask at once bring one prompt, and no other follows while the app runs', async () => {
  await Promise.all([
    manager.checkPermissionAfterLike(family),
    manager.checkPermissionAfterScrollScreen('2', family, 2001, 1000),
  ]);
  await expect.element(prompt).toBeVisible();
  expect(preferences.getInt('SP_KEY_SHOW_NOTI_DIALOG_COUNT')).toBe(1);
  expect(preferences.getInt('SP_KEY_LAST_SHOW_NOTI_DIALOG_ACTICE_INDEX')).toBe(1);

  await screen.getByRole('button', { name: '稍后' }).click();
  await expect.element(prompt).not.toBeInTheDocument();
  expect(events).toEqual([
    ['push_display', 'kirn.album.push.push', 'f1', 'mom', undefined],
    ['push_click', 'kirn.album.push.push', 'f1', 'mom', '0'],
  ]);
  calls = [];
  await manager.checkPermissionAfterLike(family);
  expect(calls).toEqual([]);
});

test('nobody is asked between the two taps of a double tap', async () => {
  const asking = manager.checkPermissionAfterLike(family);
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(calls).toEqual([]);
  await asking;
  expect(calls).toEqual(['requestPermission']);
});

test('whoever agrees when the phone asks sees no prompt', async () => {
  await manager.checkPermissionAfterScrollScreen('1', family, 9000, 1000);
  await manager.checkPermissionAfterScrollScreen('2', family, 2000, 1000);
  expect(calls).toEqual([]);
  connectTestHost().handle('host', (method) => {
    if (method === 'requestPermission') status = granted;
    return status;
  });
  await manager.checkPermissionAfterScrollScreen('2', family, 2001, 1000);
  expect(appNavigator.top?.name).toBe('/');
  expect(preferences.getInt('SP_KEY_SHOW_NOTI_DIALOG_COUNT')).toBeUndefined();
});

test.each([
  { shown: 3, lastDay: 1, today: 9, isAsked: false },
  { shown: 2, lastDay: 5, today: 5, isAsked: false },
  { shown: 2, lastDay: 5, today: 6, isAsked: false },
  { shown: 2, lastDay: 5, today: 7, isAsked: true },
])('shown $shown times, last on day $lastDay, on day $today: $isAsked', async (state) => {
  preferences.set('SP_KEY_SHOW_NOTI_DIALOG_COUNT', state.shown);
  preferences.set('SP_KEY_LAST_SHOW_NOTI_DIALOG_ACTICE_INDEX', state.lastDay);
  preferences.set('SP_KEY_USER_ACTIVE_DAY_INDEX', state.today);
  await manager.checkPermissionAfterLike(family);
  expect(appNavigator.top?.name).toBe(state.isAsked ? undefined : '/');
});

test('the prompt leads to the settings of the phone, and goes once notifications are allowed', async () => {
  status = neverAskAgain;
  await manager.checkPermissionAfterLike(family);
  calls = [];
  resume();
  expect(console.info).toHaveBeenLastCalledWith('_PermissionDialogContentState resumed');
  await screen.getByRole('button', { name: '去打开' }).click();
  await expect.poll(() => calls).toEqual(['openSettings']);
  resume();
  await expect.element(screen.getByRole('alert')).toHaveTextContent('开启通知失败，请重试');
  status = granted;
  resume();
  await expect.element(screen.getByRole('alert')).toHaveTextContent('已开启通知');
  await expect.element(prompt).not.toBeInTheDocument();
});

test.each([
  { wanted: true, after: granted, text: '已开启通知' },
  { wanted: true, after: neverAskAgain, text: '开启通知失败，请重试' },
  { wanted: false, after: granted, text: '关闭通知失败，请重试' },
  { wanted: false, after: denied, text: '已关闭通知，可能错过亲友消息' },
])('the switch turned to $wanted, then status $after: $text', async ({ wanted, after, text }) => {
  status = wanted ? denied : granted;
  const refresh = vi.fn();
  await manager.onToggleNotiSettingSwitch(wanted, refresh);
  expect(calls.at(-1)).toBe('openSettings');
  status = after;
  await manager.onSettingPageResume(refresh);
  await manager.onSettingPageResume(refresh);
  expect(refresh).toHaveBeenCalledOnce();
  await expect.element(screen.getByRole('alert')).toHaveTextContent(text);
});

test.each(['resumed', 'paused'] as const)(
  'the settings wait for the end of the question: %s',
  async (end) => {
    connectTestHost().handle('host', (method) => {
      if (method !== 'permission') calls.push(method);
      if (method === 'requestPermission') {
        lifecycle.change('inactive');
        setTimeout(() => lifecycle.change(end), 50);
      }
      return method === 'openSettings' ? null : status;
    });
    const stop = lifecycle.subscribe((state) => calls.push(state));
    await manager.onToggleNotiSettingSwitch(true, () => {});
    stop();
    expect(calls).toEqual(['requestPermission', 'inactive', end, 'openSettings']);
    lifecycle.change('resumed');
  },
);

test('each day with the app counts once', () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const days = ['2024-02-28T08:00', '2024-02-28T23:59', '2024-02-29T00:01', '2024-03-05T12:00'];
  const indexes = days.map((day) => {
    vi.setSystemTime(new Date(day));
    UserActiveDateRecorder.recordToday();
    return UserActiveDateRecorder.getCurrUserActiveDateIndex();
  });
  expect(indexes).toEqual([1, 1, 2, 3]);
});
