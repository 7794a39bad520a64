import { ChangeNotifier } from '../../platform/change_notifier';
import { callListeners, removeListener } from '../../platform/listeners';
import {
  ZQAccountLoginSuccessEventData,
  ZQAcntAccountInfo,
  type ZQAcntLoginType,
  type ZQAcntLoginWithSmsCodeReqItem,
  ZQAcntLoginWithSmsCodeRespItem,
  ZQAcntLoginWithThirdPatyRespItem,
  type ZQAcntLoginWithUserNameReqItem,
  type ZQAcntSendSmsCodeReqItem,
  ZQAcntSendSmsCodeRespItem,
  type ZQAcntUpdateProfileReqItem,
  ZQAcntUpdateProfileRespItem,
} from './account_records';
import { BasePlugin, type PluginCallback } from './base_plugin';

type Listener<Data> = (data: Data) => void;

interface AnswerType<Answer> {
  new (): Answer;
  fromJson(this: new () => Answer, json: unknown): Answer;
}

/** There is no account to tell about. */
export class LoggedOutError extends Error {
  override name = 'LoggedOutError';
}

/** The user's account. The host holds it and is asked each time. */
class ZQAccountPlugin extends BasePlugin {
  /**
   * For caches of what belongs to an account. It tells of a login or logout before all others hear,
   * so whoever asks a cache then finds nothing of the old account.
   */
  readonly changes = new ChangeNotifier<void>();
  readonly #loginListeners: Listener<ZQAccountLoginSuccessEventData>[] = [];
  readonly #logoutListeners: Listener<unknown>[] = [];
  readonly #refreshListeners: Listener<unknown>[] = [];

  constructor() {
    super('zq_account_plugin');
    this.setMethodCallHandler((method, args) => this.#tell(method, args));
  }

  isLogin() {
    return this.invokeMethod<boolean>('isLogin');
  }

  /** Fails with a `LoggedOutError` while nobody is logged in. */
  async currentAccountInfo() {
    const account = await this.invokeMethod('currentAccountInfo');
    if (account === null) throw new LoggedOutError('Nobody is logged in');
    return ZQAcntAccountInfo.fromJson(account);
  }

  /** The ticket that goes out with signed requests. */
  qtsWG() {
    return this.invokeMethod<string>('qts');
  }

  signWG(vcode: string) {
    return this.invokeMethod<string>('signWG', { vcode });
  }

  /** The callback itself tells whether it waits for more answers. */
  async logout(callback: PluginCallback, token = '') {
    await this.invokeMethodWithCallback('logout', callback, { token });
    return true;
  }

  loginByMobile(
    request: ZQAcntLoginWithSmsCodeReqItem,
    callback: Listener<ZQAcntLoginWithSmsCodeRespItem>,
  ) {
    return this.#ask('loginByMobile', request.toJson(), ZQAcntLoginWithSmsCodeRespItem, callback);
  }

  loginByUserName(
    request: ZQAcntLoginWithUserNameReqItem,
    callback: Listener<ZQAcntLoginWithSmsCodeRespItem>,
  ) {
    return this.#ask('loginByUserName', request.toJson(), ZQAcntLoginWithSmsCodeRespItem, callback);
  }

  loginByThirdPartyAccount(
    type: ZQAcntLoginType,
    callback: Listener<ZQAcntLoginWithThirdPatyRespItem>,
  ) {
    return this.#ask(
      'loginByThirdPartyAccount',
      { type },
      ZQAcntLoginWithThirdPatyRespItem,
      callback,
    );
  }

  thirdPartyAccountAssociatedPhoneNum(
    request: ZQAcntLoginWithSmsCodeReqItem,
    callback: Listener<ZQAcntLoginWithSmsCodeRespItem>,
  ) {
    return this.#ask(
      'thirdPartyAccountAssociatedPhoneNum',
      request.toJson(),
      ZQAcntLoginWithSmsCodeRespItem,
      callback,
    );
  }

  sendSmsCode(request: ZQAcntSendSmsCodeReqItem, callback: Listener<ZQAcntSendSmsCodeRespItem>) {
    return this.#ask('sendSmsCode', request.toJson(), ZQAcntSendSmsCodeRespItem, callback);
  }

  sendSmsCodeAssociatedThirdParty(
    request: ZQAcntSendSmsCodeReqItem,
    callback: Listener<ZQAcntSendSmsCodeRespItem>,
  ) {
    return this.#ask(
      'sendSmsCodeAssociatedThirdParty',
      request.toJson(),
      ZQAcntSendSmsCodeRespItem,
      callback,
    );
  }

  updateProfile(
    request: ZQAcntUpdateProfileReqItem,
    callback: Listener<ZQAcntUpdateProfileRespItem>,
  ) {
    return this.#ask('updateProfile', request.toJson(), ZQAcntUpdateProfileRespItem, callback);
  }

  onAccounLoginSuccess(listener: Listener<ZQAccountLoginSuccessEventData>) {
    this.#loginListeners.push(listener);
  }

  onAccountLogoutSuccess(listener: Listener<unknown>) {
    this.#logoutListeners.push(listener);
  }

  onAccountUserInfoRefresh(listener: Listener<unknown>) {
    this.#refreshListeners.push(listener);
  }

  /** Takes the listener away from every event, once from each. */
  offEvent(listener: Listener<never>) {
    removeListener<Listener<never>>(this.#loginListeners, listener);
    removeListener<Listener<never>>(this.#logoutListeners, listener);
    removeListener<Listener<never>>(this.#refreshListeners, listener);
  }

  /** Calls with a callback that hears one answer. */
  #ask<Answer>(
    method: string,
    data: Record<string, unknown>,
    type: AnswerType<Answer>,
    callback: Listener<Answer>,
  ) {
    const answer = (json: unknown) => {
      callback(type.fromJson(json));
      return false;
    };
    return this.invokeMethodWithCallback(method, answer, data);
  }

  /** The newest listeners hear an event first. */
  #tell(event: string, args: unknown) {
    if (event === 'onAccountLoginSuccess') {
      const data = ZQAccountLoginSuccessEventData.fromJson(args);
      this.changes.notify();
      callListeners(this.#loginListeners.toReversed(), data);
    } else if (event === 'onAccountLogoutSuccess') {
      this.changes.notify();
      callListeners(this.#logoutListeners.toReversed(), args);
    } else if (event === 'onUserInfoRefresh') {
      callListeners(this.#refreshListeners.toReversed(), args);
    }
  }
}

export const zqAccountPlugin = new ZQAccountPlugin();
