import type { Credentials, LoginAnswer, Account as Profile } from '../../server/phone_api';
import { sign } from '../../server/signature';
import { ChangeNotifier } from '../../src/platform/change_notifier';
import type { Args } from '../../src/platform/channels/channel_types';
import {
  type AccountChannel,
  type SmsLogin,
  type ZQAcntLoginType,
  ZQAcntResult,
} from '../../src/platform/host_api/account_channel';
import type { Navigator } from '../../src/toolkit/navigator/navigator';
import type { App } from '../app';
import { ask } from '../screen/dialog';
import { showNotification } from '../screen/notification';
import type { Server } from '../server';
import { storage } from '../storage';
import { clipboard } from './clipboard';

interface Login {
  readonly loginType: ZQAcntLoginType;
  /** Epoch milliseconds. */
  readonly loginTimeStamp: number;
  readonly profile: Profile;
  readonly credentials: Credentials;
}

type Events = AccountChannel['toApp'];

/** What the server answers, or why there is no answer. */
type Answer = Partial<LoginAnswer & { smsCode: string }>;

const channel = 'zq_account_plugin';

/** Who is logged in on this phone. */
export class Account extends ChangeNotifier<void> {
  #login = storage.read<Login>('login');
  #smsCode = '';
  #hideSmsCode = () => {};

  constructor(
    private readonly app: App,
    private readonly server: Server,
    private readonly screen: Navigator,
  ) {
    super();
    storage.follow<Login>('login', (login) => this.#take(login));
    app.serve(channel, {
      isLogin: () => this.#login !== undefined,
      currentAccountInfo: () => (this.#login ? describe(this.#login) : null),
      qts: async () => (await this.getCredentials()).ticket,
      signWG: async ({ vcode }) => sign((await this.getCredentials()).secret, vcode),
      sendSmsCode: ({ phoneNumber }) => this.#receiveSmsCode(phoneNumber),
      sendSmsCodeAssociatedThirdParty: ({ phoneNumber }) => this.#receiveSmsCode(phoneNumber),
      loginByMobile: (request) => this.#logIn(request),
      thirdPartyAccountAssociatedPhoneNum: (request) => this.#logIn(request),
      loginByThirdPartyAccount: ({ type }) => this.#logInByChat(type),
      // The server knows no passwords.
      loginByUserName: () => toAnswer({ result: ZQAcntResult.NotAllowed }),
      updateProfile: (profile) => this.#updateProfile(profile),
      logout: () => this.logOut(),
    });
  }

  get profile() {
    return this.#login?.profile;
  }

  get ticket() {
    return this.#login?.credentials.ticket;
  }

  /** The last one that came, until it has served. */
  get smsCode() {
    return this.#smsCode;
  }

  /** Logs in without typing the code. */
  async logInAs(phoneNumber: string) {
    const sent = await this.server.ask<Answer>('sms_code', { phoneNumber });
    const { smsCode } = sent;
    const { result, message } = smsCode ? await this.#logIn({ phoneNumber, smsCode }) : sent;
    if (result !== ZQAcntResult.Success) throw new Error(message);
  }

  logOut() {
    const { ticket } = this;
    if (ticket) {
      this.#change(undefined);
      void this.#ask('logout', { ticket });
    }
    return toAnswer({ result: ZQAcntResult.Success });
  }

  /** Asks the server whether it still knows the login, and for what has changed elsewhere. */
  async refresh() {
    if (this.#login) await this.#askAsUser('account');
  }

  /** Those of whoever uses the phone now, also of a guest. */
  async getCredentials() {
    return this.#login?.credentials ?? (await this.server.getGuest());
  }

  async #receiveSmsCode(phoneNumber: string) {
    const answer = await this.#ask('sms_code', { phoneNumber });
    if (answer.smsCode) this.#showSmsCode(answer.smsCode);
    return toAnswer(answer);
  }

  #showSmsCode(code: string) {
    this.#smsCode = code;
    this.notify();
    this.#hideSmsCode = showNotification(this.screen, {
      title: 'Messages',
      text: `【禾苗册】验证码 ${code}`,
      hint: 'Tap to copy the code',
      onTap: () => void clipboard.write(code),
    });
  }

  async #logIn({ phoneNumber, smsCode, token, loginType = 0 }: Partial<SmsLogin>) {
    const request = { phoneNumber, smsCode, thirdPartyToken: token || undefined };
    return this.#begin(await this.#ask('login', request), loginType);
  }

  /** The phone has a chat account of its own, which its owner lets the app see. */
  async #logInByChat(loginType: ZQAcntLoginType) {
    const isAllowed = await ask(this.screen, {
      title: 'Log in with WeChat?',
      content: '禾苗册 will see your name there.',
      answers: { Cancel: false, Allow: true },
    });
    if (!isAllowed) return toAnswer({ result: ZQAcntResult.Cancel });
    const openId = storage.read<string>('chat') ?? crypto.randomUUID();
    storage.write('chat', openId);
    const answer = await this.#ask('third_party_login', {
      loginType,
      openId,
      nickName: '微信用户',
    });
    return { ...this.#begin(answer, loginType), openId };
  }

  async #updateProfile({ nickName, avatar }: Partial<Profile>) {
    return toAnswer(await this.#askAsUser('profile', { nickName, avatar }));
  }

  /** Takes the account that the server gives, if it does, and passes the answer on. */
  #begin(answer: Answer, loginType: ZQAcntLoginType) {
    const { account, credentials, newRegister = false, thirdPartyToken = '' } = answer;
    if (!account || !credentials) return { ...toAnswer(answer), loginType, thirdPartyToken };
    const login = { loginType, loginTimeStamp: Date.now(), profile: account, credentials };
    this.#smsCode = '';
    this.#hideSmsCode();
    this.#change(login, newRegister);
    return { ...toAnswer(answer), ...identify(login), newRegister };
  }

  #change(login: Login | undefined, newRegister?: boolean) {
    storage.write('login', login);
    this.#take(login, newRegister);
  }

  /** Takes a login from here or from another tab, and tells the app who has come or gone. */
  #take(login: Login | undefined, newRegister = false) {
    const { ticket, profile } = this;
    this.#login = login;
    this.notify();
    if (ticket === this.ticket) {
      const isChanged = JSON.stringify(profile) !== JSON.stringify(login?.profile);
      if (isChanged) this.#tellLater('onUserInfoRefresh', {});
      return;
    }
    if (login) this.#tellLater('onAccountLoginSuccess', { ...identify(login), newRegister });
    else this.#tellLater('onAccountLogoutSuccess', {});
  }

  /** Events go out after the answer of the call that has led to them. */
  #tellLater<Event extends keyof Events>(event: Event, ...data: Args<Events[Event]>) {
    setTimeout(() => this.app.tell(channel, event, ...data));
  }

  async #askAsUser(path: string, body = {}) {
    const { ticket } = this;
    const answer = await this.#ask(path, { ...body, ticket });
    // Somebody else may have logged in meanwhile.
    if (!this.#login || ticket !== this.ticket) return answer;
    if (answer.result === ZQAcntResult.AuthFail) this.#change(undefined);
    else if (answer.account) this.#change({ ...this.#login, profile: answer.account });
    return answer;
  }

  /** Never fails: whoever asks waits for an answer. */
  async #ask(path: string, body: object): Promise<Answer> {
    try {
      return await this.server.ask<Answer>(path, body);
    } catch (error) {
      return { result: ZQAcntResult.Failed, message: (error as Error).message };
    }
  }
}

/** What the app hears of an account when it logs in. */
function identify({ loginType, profile, credentials }: Login) {
  const { uid, nickName, avatar } = profile;
  return { loginType, uid, nickName, avatar, serviceTicket: credentials.ticket };
}

function describe(login: Login) {
  const { phoneNumber: securityMobile, updateTime } = login.profile;
  const { loginTimeStamp } = login;
  return { ...identify(login), loginTimeStamp, avatarState: 0, securityMobile, updateTime };
}

/** The part that all answers of the component have. */
function toAnswer({ result = ZQAcntResult.Success, statusCode, message = '' }: Answer) {
  return { result, statusCode, message, tip: message, permitType: 0 };
}
