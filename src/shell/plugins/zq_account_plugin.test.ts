/*
 * Exercises the account plugin through a test host that notes each request and returns whatever
 * `answer` holds. Answers to a callback come separately, through `answerLater`, as the real ones
 * do after the host has taken a request. The plugin is one object for all tests, so listeners
 * registered in one test have to be taken away before the next.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { Messenger } from '../../platform/channels/messenger';
import { ZQAcntLoginType, ZQAcntResult } from '../../platform/host_api/account_channel';
import { takeErrors } from '../../platform/test_errors';
import { connectTestHost } from '../../platform/test_host';
import {
  ZQAccountLoginSuccessEventData,
  ZQAcntLoginWithSmsCodeReqItem,
  ZQAcntLoginWithThirdPatyRespItem,
  ZQAcntSendSmsCodeReqItem,
  ZQAcntUpdateProfileReqItem,
} from './account_records';
import { LoggedOutError, zqAccountPlugin } from './zq_account_plugin';

const channel = 'zq_account_plugin';

let host: Messenger;
let calls: [method: string, data: unknown][];
/**
 * The id of the latest request only, so `answerLater` speaks to the callback of that one.
 */
let callbackId: unknown;
let answer: unknown;

const answerLater = (data?: unknown) =>
  host.call(channel, 'onInvokeCallback', { callbackId, data });

beforeEach(() => {
  calls = [];
  host = connectTestHost();
  host.handle(channel, (method, args) => {
    const call = args as { callbackId: number; data: unknown } | null;
    calls.push([method, call?.data]);
    callbackId = call?.callbackId;
    return answer;
  });
});

test('the account is asked for each time, and its absence can be told from a failure', async () => {
  answer = { uid: '7', loginTimeStamp: 1.5, loginType: 3 };
  expect(await zqAccountPlugin.currentAccountInfo()).toMatchObject({ uid: '7', loginType: 3 });

  // Null means that nobody is logged in. A record with a fraction as its `loginType` fails
  // differently, with an error that names the key.
  answer = null;
  await expect(zqAccountPlugin.currentAccountInfo()).rejects.toThrow(LoggedOutError);
  answer = { uid: '7', loginType: 1.5 };
  await expect(zqAccountPlugin.currentAccountInfo()).rejects.toThrow('"loginType"');
  // Three questions made three calls: no account is kept between them.
  expect(calls).toHaveLength(3);
});

test('each request goes out whole, and its one answer comes back as a record', async () => {
  const heard = vi.fn();
  const phone = { phoneNumber: '1', smsCode: '2' };
  const profile = ZQAcntUpdateProfileReqItem.of({ nickName: 'Mama' });
  await zqAccountPlugin.sendSmsCode(ZQAcntSendSmsCodeReqItem.of({ phoneNumber: '1' }), heard);
  await zqAccountPlugin.loginByMobile(ZQAcntLoginWithSmsCodeReqItem.of(phone), heard);
  await zqAccountPlugin.updateProfile(profile, heard);
  await zqAccountPlugin.loginByThirdPartyAccount(ZQAcntLoginType.WeChat, heard);
  // What `of` fills in for the keys that neither request gives.
  const bound = { openId: '', loginType: 0 };
  expect(calls).toEqual([
    ['sendSmsCode', { phoneNumber: '1', authCode: '', thirdPartyToken: '', ...bound }],
    ['loginByMobile', { ...phone, token: '', ...bound }],
    ['updateProfile', { nickName: 'Mama', avatar: '' }],
    ['loginByThirdPartyAccount', { type: 3 }],
  ]);

  // A result that is a text can't be read, so the error comes before the callback is called and
  // before it can return false. The callback therefore stays registered and hears the next answer,
  // with 6. That one ends it, and the answer with 0 reaches nobody.
  await expect(answerLater({ result: '6' })).rejects.toThrow('"result"');
  expect(takeErrors()).toHaveLength(1);
  expect(heard).not.toHaveBeenCalled();
  await answerLater({ result: 6, thirdPartyToken: 't' });
  await answerLater({ result: 0 });
  const { MobileAuth } = ZQAcntResult;
  const bind = ZQAcntLoginWithThirdPatyRespItem.of({ result: MobileAuth, thirdPartyToken: 't' });
  expect(heard.mock.calls).toEqual([[bind]]);
});

// This callback returns true, which keeps it registered, so it hears both answers, the second one
// without data.
test('a logout is true once the host has taken it, and its callback hears raw answers', async () => {
  const callback = vi.fn(() => true);
  expect(await zqAccountPlugin.logout(callback)).toBe(true);
  expect(calls).toEqual([['logout', { token: '' }]]);
  await answerLater({ left: 1 });
  await answerLater();
  expect(callback.mock.calls).toEqual([[{ left: 1 }], [undefined]]);
});

test('the newest listeners hear an event first, for as long as they are registered', async () => {
  const heard: unknown[] = [];
  const first = (data: unknown) => heard.push(['first', data]);
  // It takes itself away in the middle of an event. `first`, which comes after it, must still hear
  // that event.
  const leaving = () => {
    heard.push('leaving');
    zqAccountPlugin.offEvent(leaving);
  };
  zqAccountPlugin.onAccounLoginSuccess(first);
  zqAccountPlugin.onAccounLoginSuccess(leaving);
  zqAccountPlugin.onAccountLogoutSuccess(first);
  // Registered twice on purpose, to show that `offEvent` takes away one registration for each
  // event.
  zqAccountPlugin.onAccountLogoutSuccess(first);
  zqAccountPlugin.onAccountUserInfoRefresh(first);

  await host.call(channel, 'onAccountLoginSuccess', { uid: '7', newRegister: true });
  await host.call(channel, 'onAccountLoginSuccess', { uid: '8' });
  expect(heard.splice(0)).toEqual([
    'leaving',
    ['first', ZQAccountLoginSuccessEventData.of({ uid: '7', newRegister: true })],
    ['first', ZQAccountLoginSuccessEventData.of({ uid: '8' })],
  ]);

  // Now `first` is gone from logins and refreshes but still registered once for logouts, so only
  // the last of these three events is heard.
  zqAccountPlugin.offEvent(first);
  await host.call(channel, 'onAccountLoginSuccess', {});
  await host.call(channel, 'onUserInfoRefresh');
  await host.call(channel, 'onAccountLogoutSuccess', { why: 'expired' });
  expect(heard).toEqual([['first', { why: 'expired' }]]);
  // Takes away the second logout registration, which would otherwise stay for the tests that
  // follow.
  zqAccountPlugin.offEvent(first);
});

test('a login that can not be read is reported and reaches nobody', async () => {
  const listener = vi.fn();
  zqAccountPlugin.onAccounLoginSuccess(listener);
  // The uid is a number where a text is needed. The host gets null and no failure, and the error
  // is reported on the app's side.
  expect(await host.call(channel, 'onAccountLoginSuccess', { uid: 7 })).toBeNull();
  zqAccountPlugin.offEvent(listener);
  expect(listener).not.toHaveBeenCalled();
  expect(takeErrors()).toHaveLength(1);
});
