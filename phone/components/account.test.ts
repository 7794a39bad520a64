/*
 * Drives Account mainly from the app's side: plugin calls cross a pair of ports to the phone's
 * App, and answers and events come back the same way. The server is scripted by path, so a test
 * decides what it knows and where it fails. Results and events land in one list in order of
 * arrival. Events leave from a timer after the answer that caused them, so the tests poll that
 * list instead of reading it once.
 */
import { beforeEach, expect, test } from 'vitest';
import type { LoginAnswer } from '../../server/phone_api';
import { sign } from '../../server/signature';
import { host } from '../../src/platform/channels/messenger';
import { ZQAcntLoginType } from '../../src/platform/host_api/account_channel';
import { createPorts } from '../../src/platform/test_host';
import {
  ZQAcntLoginWithSmsCodeReqItem,
  ZQAcntSendSmsCodeReqItem,
  ZQAcntUpdateProfileReqItem,
} from '../../src/shell/plugins/account_records';
import { zqAccountPlugin } from '../../src/shell/plugins/zq_account_plugin';
import { Navigator } from '../../src/toolkit/navigator/navigator';
import { App } from '../app';
import { EventLog } from '../event_log';
import { Server } from '../server';
import { Settings } from '../settings';
import { Account } from './account';

/**
 * Account and credentials are both there, without which #begin would pass the answer on and log
 * nobody in.
 */
const mama: LoginAnswer = {
  result: 0,
  account: { uid: '7', nickName: 'Mama', avatar: '', phoneNumber: '138', updateTime: 1 },
  credentials: { ticket: 'ticket', secret: 'secret' },
};

/** The server, with answers that a test can change. */
class TestServer extends Server {
  readonly asked: [path: string, body: object][] = [];
  answers: Record<string, object> = {};

  override async ask<Answer>(path: string, body: object): Promise<Answer> {
    this.asked.push([path, body]);
    const answer = this.answers[path];
    // A path without an answer rejects. Account's #ask turns that into a result of Failed, while
    // logInAs, which asks for the code directly, lets it through to its caller.
    if (!answer) throw new Error('The server is away');
    return answer as Answer;
  }
}

let server: TestServer;
let screen: Navigator;
let account: Account;
let heard: unknown[];

const hear = (answer: { result?: number }) => void heard.push(answer.result);
const hearLogin = ({ uid }: { uid?: string }) => void heard.push(`login of ${uid}`);
const hearLogout = () => void heard.push('logout');

beforeEach(() => {
  server = new TestServer(new Settings());
  server.answers = {
    register: { guest: { ticket: 'guest', secret: 'guest secret' } },
    sms_code: { smsCode: '1234' },
    login: mama,
    logout: {},
  };
  screen = new Navigator();
  screen.openContainer({ id: '', name: '' }, { view: () => null });
  const app = new App(new EventLog());
  account = new Account(app, server, screen);
  const [appPort, phonePort] = createPorts();
  host.connect(appPort);
  app.connect(phonePort);

  heard = [];
  zqAccountPlugin.onAccounLoginSuccess(hearLogin);
  zqAccountPlugin.onAccountLogoutSuccess(hearLogout);
  // Vitest runs the returned function after the test. Without a port, an event still waiting in a
  // timer goes nowhere, as App drops calls while disconnected.
  return () => {
    app.disconnect();
    zqAccountPlugin.offEvent(hearLogin);
    zqAccountPlugin.offEvent(hearLogout);
  };
});

test('a guest becomes a user, who is still there when the phone starts again', async () => {
  expect(await zqAccountPlugin.isLogin()).toBe(false);
  expect(await zqAccountPlugin.qtsWG()).toBe('guest');
  expect(await zqAccountPlugin.signWG('1')).toBe(await sign('guest secret', '1'));

  const phoneNumber = '138';
  for (const smsCode of ['0000', '1234']) {
    server.answers.sms_code = { smsCode };
    await zqAccountPlugin.sendSmsCode(ZQAcntSendSmsCodeReqItem.of({ phoneNumber }), hear);
    await expect.poll(() => account.smsCode).toBe(smsCode);
  }
  // Two codes have come, yet only one notification may be left on the screen.
  expect(screen.overlay.entries).toHaveLength(1);
  const request = ZQAcntLoginWithSmsCodeReqItem.of({ phoneNumber, smsCode: '1234' });
  await zqAccountPlugin.loginByMobile(request, hear);
  // One 0 for each of the two codes sent, one for the login, and only then its event.
  await expect.poll(() => heard).toEqual([0, 0, 0, 'login of 7']);

  expect(await zqAccountPlugin.qtsWG()).toBe('ticket');
  expect(await zqAccountPlugin.currentAccountInfo()).toMatchObject({
    uid: '7',
    nickName: 'Mama',
    securityMobile: '138',
  });
  // Reads the login from storage while it is constructed, so an App without a port is enough here.
  const restarted = new Account(new App(new EventLog()), server, screen);
  expect(restarted.profile).toEqual(mama.account);
});

test('a chat account is asked for, and takes a phone number to begin with', async () => {
  const { WeChat } = ZQAcntLoginType;
  const answerOwner = async (isAllowed: boolean) => {
    // The question comes up some time after the call. A top page that isn't opaque is the sign
    // that the dialog is there to be closed with an answer.
    await expect.poll(() => screen.top?.isOpaque).toBe(false);
    screen.top?.close(isAllowed);
  };
  await zqAccountPlugin.loginByThirdPartyAccount(WeChat, hear);
  await answerOwner(false);
  await expect.poll(() => heard).toEqual([5]);

  // No account comes with this answer, so nobody is logged in yet. The token is handed to the app,
  // which sends it back with the phone number and code.
  server.answers.third_party_login = { result: 6, thirdPartyToken: 'token' };
  await zqAccountPlugin.loginByThirdPartyAccount(WeChat, ({ result, thirdPartyToken: token }) => {
    heard.push(result);
    const request = { phoneNumber: '138', smsCode: '1234', token, loginType: WeChat };
    void zqAccountPlugin.thirdPartyAccountAssociatedPhoneNum(
      ZQAcntLoginWithSmsCodeReqItem.of(request),
      hear,
    );
  });
  await answerOwner(true);
  await expect.poll(() => heard).toEqual([5, 6, 0, 'login of 7']);
  // The app's token goes out as thirdPartyToken, and loginType stays on the phone.
  expect(server.asked.at(-1)).toEqual([
    'login',
    { phoneNumber: '138', smsCode: '1234', thirdPartyToken: 'token' },
  ]);
});

test('a login ends when the server has forgotten it, not when the server is away', async () => {
  await account.logInAs('138');
  // The server has no answer for 'account' here. That counts as Failed, not AuthFail, so the login
  // stays.
  await account.refresh();
  expect(account.profile?.uid).toBe('7');

  // This result is the one that makes #askAsUser drop the login, so the app hears the answer first
  // and the logout after it.
  server.answers.profile = { result: 4 };
  const renaming = ZQAcntUpdateProfileReqItem.of({ nickName: 'Mum' });
  await zqAccountPlugin.updateProfile(renaming, hear);
  await expect.poll(() => heard).toEqual(['login of 7', 4, 'logout']);
  expect(account.profile).toBeUndefined();

  server.answers = {};
  await expect(account.logInAs('138')).rejects.toThrow('away');
});

test('a login that another tab begins takes the place of the one here', async () => {
  await account.logInAs('138');
  await expect.poll(() => heard).toEqual(['login of 7']);
  const login = {
    profile: { ...mama.account, uid: '8' },
    credentials: { ticket: 'other', secret: 'other secret' },
  };
  // A storage event reaches other documents than the one that wrote, so the change has to come
  // from a frame with a window of its own.
  const otherTab = document.body.appendChild(document.createElement('iframe'));
  const stored = otherTab.contentWindow?.localStorage;
  // Removing first gives two changes, a logout and then a login. Overwriting ticket with other in
  // one step would tell the app of the login alone.
  stored?.removeItem('phone/login');
  stored?.setItem('phone/login', JSON.stringify(login));
  await expect.poll(() => heard).toEqual(['login of 7', 'logout', 'login of 8']);
  expect(await zqAccountPlugin.qtsWG()).toBe('other');
  otherTab.remove();
});

test('a guest signs for the server that runs now, also when it has begun anew', async () => {
  for (const secret of ['first', 'second']) {
    server.answers.register = { guest: { ticket: 'guest', secret } };
    expect(await zqAccountPlugin.signWG('1')).toBe(await sign(secret, '1'));
  }
  // With the server away, the guest goes on signing with the secret that came last.
  server.answers = {};
  expect(await zqAccountPlugin.signWG('1')).toBe(await sign('second', '1'));
});
