/*
 * Plays the permission flow against a simulated phone: `status` is what it currently reports,
 * `answers` what the user replies to coming requests, and `calls` what it was told to do. The flow
 * reports through `callback`, and the dialogs are counted as layers of `appNavigator`. Leaving the
 * app and coming back is played by `lifecycle` changes.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { device } from '../../platform/device';
import { PermissionStatus } from '../../platform/host_api/phone_channel';
import { lifecycle } from '../../platform/lifecycle';
import { takeErrors } from '../../platform/test_errors';
import { connectTestHost } from '../../platform/test_host';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import { PermissionHelper } from './permission_helper';

const { denied, granted, restricted, unknown, neverAskAgain } = PermissionStatus;

let status: PermissionStatus;
/** What the user answers when the phone asks them. */
let answers: PermissionStatus[];
/** What the phone was asked for, without the mere questions. */
let calls: [method: string, args: unknown][];

const callback = vi.fn();

function connectPhone() {
  connectTestHost().handle('host', (method, args) => {
    if (method !== 'permission') calls.push([method, args]);
    // An answer becomes the new status, so later questions see it too. With no answers left the
    // status stays as it is.
    if (method === 'requestPermission') status = answers.shift() ?? status;
    // Opening the settings changes nothing by itself: a test sets `status` to play what the user
    // does there.
    return method === 'openSettings' ? null : status;
  });
}

beforeEach(async () => {
  calls = [];
  answers = [];
  callback.mockClear();
  connectPhone();
  await showTestPage(() => 'Page');
  // A function returned from `beforeEach` runs after the test; this one undoes the switch to iOS
  // that some tests make.
  return () => device.change({ os: 'android' });
});

/**
 * While the confirmation lies over the explanation both have a "去授权" button, and a click needs a
 * single match.
 */
const press = (name: string) => screen.getByRole('button', { name }).last().click();
/**
 * The test page is a layer as well and is taken off: with the explanation and the confirmation
 * open, 3 - 1 = 2.
 */
const getDialogs = () => appNavigator.layers.filter((route) => route.isOpen).length - 1;

/** Starts a flow that the user refuses at first. */
async function openExplanation(settings?: { cancelConfirm: boolean }) {
  PermissionHelper.requestImagePermissionWithDialog(callback, settings);
  await expect.poll(getDialogs).toBe(1);
  // Forgets the request that was refused on the way here, so that a test sees only what its own
  // taps cause.
  calls = [];
}

/** Lets the user come back to the app, and the app ask the phone what it wants to know then. */
async function resume() {
  lifecycle.change('inactive');
  lifecycle.change('resumed');
  // This question is sent after the app's own one, so waiting for its answer gives that one time
  // to be dealt with. Checks that nothing has happened rely on this.
  await PermissionHelper.hasImagePermission();
}

test.each([
  ['android', 14],
  ['ios', 9],
] as const)('on %s nothing is explained to who agrees', async (os, code) => {
  device.change({ os });
  status = unknown;
  answers = [granted];
  expect(await PermissionHelper.hasImagePermission()).toBe(false);
  // The first round asks the phone and is granted the permission, the second finds it there. So
  // both report true, but only one request is recorded.
  for (const _ of ['first asked for', 'then there']) {
    PermissionHelper.requestImagePermissionWithDialog(callback);
    await expect.poll(() => callback).toHaveBeenCalledExactlyOnceWith(true);
    callback.mockClear();
  }
  expect(calls).toEqual([['requestPermission', { code }]]);
  expect(getDialogs()).toBe(0);
});

// A plain refusal can be asked about again on Android, while on iOS only the unknown status can.
// The other rows have to go through the settings.
test.each([
  ['android', denied, 'requestPermission'],
  ['android', neverAskAgain, 'openSettings'],
  ['ios', unknown, 'requestPermission'],
  ['ios', denied, 'openSettings'],
  ['ios', restricted, 'openSettings'],
] as const)('on %s with status %i "去授权" leads to "%s"', async (os, refusal, way) => {
  device.change({ os });
  status = refusal;
  // The first answer keeps the refusal and so brings up the explanation; the second is for the
  // request that "去授权" may make.
  answers = [refusal, granted];
  await openExplanation();
  await press('去授权');
  await expect.poll(() => calls.map(([method]) => method)).toEqual([way]);
  if (way === 'openSettings') {
    // The first return finds the permission still missing, so the dialog stays and nothing is
    // reported. Only the second one, after the change in the settings, ends the flow.
    await resume();
    expect(callback).not.toHaveBeenCalled();
    status = granted;
    await resume();
  }
  await expect.poll(() => callback).toHaveBeenCalledExactlyOnceWith(true);
  expect(getDialogs()).toBe(0);
});

test('who comes back without having been in the settings is not checked again', async () => {
  status = denied;
  await openExplanation();
  // The permission is there now, but nobody was sent to the settings, so the return to the app
  // must not look for it.
  status = granted;
  await resume();
  expect(callback).not.toHaveBeenCalled();

  // Now the return to the app finds the permission, and so do two taps.
  PermissionHelper.isNeedResumeCheck = true;
  const button = screen.getByRole('button', { name: '去授权' }).element() as HTMLElement;
  // Clicks on the element itself run one right after the other, leaving the dialog no time to
  // close in between.
  button.click();
  button.click();
  await resume();
  // Both taps get through to the phone, yet the callback may run only once, also after another
  // return.
  await expect.poll(() => calls).toHaveLength(2);
  await resume();
  expect(callback).toHaveBeenCalledExactlyOnceWith(true);
});

test('a double tap opens one explanation, also after a phone that has failed', async () => {
  // This host has no handler for 'host', so the flow fails at its question to the phone.
  connectTestHost();
  PermissionHelper.requestImagePermissionWithDialog(callback);
  await expect.poll(() => takeErrors()).toHaveLength(1);

  connectPhone();
  status = denied;
  // Not awaited: the second start inside `openExplanation` comes while this one is still under
  // way. It also shows that the failed flow hasn't blocked later ones.
  PermissionHelper.requestImagePermissionWithDialog(callback);
  await openExplanation();
  await press('取消');
  await expect.poll(getDialogs).toBe(0);
  expect(callback).toHaveBeenCalledExactlyOnceWith(false);
});

test('"取消" ends it, the back key without an answer', async () => {
  status = denied;
  await openExplanation();
  await press('取消');
  expect(callback).toHaveBeenCalledExactlyOnceWith(false);
  await openExplanation();
  await appNavigator.back();
  await expect.poll(getDialogs).toBe(0);
  // The count is still the one from "取消": closing with the back key has added nothing.
  expect(callback).toHaveBeenCalledOnce();
});

test('where a refusal is to be confirmed, only that ends it', async () => {
  status = denied;
  await openExplanation({ cancelConfirm: true });
  // Refused here, as the two dialogs counted after "取消" show: the explanation is still under the
  // confirmation.
  await appNavigator.back();
  await press('取消');
  await expect.poll(getDialogs).toBe(2);
  // The confirmation does give way to the back key, which leads to the explanation and not out of
  // the flow.
  await appNavigator.back();
  await expect.poll(getDialogs).toBe(1);
  await press('取消');
  await press('跳过授权');
  await expect.poll(getDialogs).toBe(0);
  expect(callback).toHaveBeenCalledExactlyOnceWith(false);
});

test('a permission that comes from the settings closes the confirmation too', async () => {
  status = neverAskAgain;
  await openExplanation({ cancelConfirm: true });
  await press('去授权');
  await expect.poll(() => calls.map(([method]) => method)).toEqual(['openSettings']);
  // Opens the confirmation after the visit to the settings, so two dialogs are waiting when the
  // app resumes.
  await press('取消');
  await expect.poll(getDialogs).toBe(2);
  status = granted;
  await resume();
  expect(callback).toHaveBeenCalledExactlyOnceWith(true);
  // Only the test page is left on top, so both dialogs were closed by the one return.
  expect(appNavigator.top?.name).toBe('/');
});
