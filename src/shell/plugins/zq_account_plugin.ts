/*
 * Carries account requests to the host and account events back from it. Plain questions complete
 * with the host's answer. Requests with a callback complete without that answer, which comes later
 * through the callback, for most of them as a record made by `hearOnce`. Events arrive at the one
 * handler set in the constructor, which tells `changes` first on a login or logout and then the
 * listeners of that event. No account is stored here, only listeners.
 */
import { ChangeNotifier } from '../../platform/change_notifier';
import type { AccountAnswer, ZQAcntLoginType } from '../../platform/host_api/account_channel';
import { callListeners, removeListener } from '../../platform/listeners';
import {
  ZQAccountLoginSuccessEventData,
  ZQAcntAccountInfo,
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

/**
 * A class whose records can be made without arguments and filled from JSON. The `this` parameter
 * requires `fromJson` to be called on the class itself, as `type.fromJson(json)`, and not as a
 * loose function.
 */
interface AnswerType<Answer> {
  new (): Answer;
  fromJson(this: new () => Answer, json: unknown): Answer;
}

/** There is no account to tell about. */
export class LoggedOutError extends Error {
  /**
   * Without this the error would show up in logs under the inherited name "Error".
   */
  override name = 'LoggedOutError';
}

/** The user's account. The host holds it and is asked each time. */
class ZQAccountPlugin extends BasePlugin<'zq_account_plugin'> {
  /**
   * For caches of what belongs to an account. It tells of a login or logout before all others hear,
   * so whoever asks a cache then finds nothing of the old account.
   */
  readonly changes = new ChangeNotifier<void>();
  /**
   * The three lists are in order of registration, and a listener added twice is in them twice.
   */
  readonly #loginListeners: Listener<ZQAccountLoginSuccessEventData>[] = [];
  readonly #logoutListeners: Listener<unknown>[] = [];
  readonly #refreshListeners: Listener<unknown>[] = [];

  constructor() {
    super('zq_account_plugin');
    // The newest listeners hear an event first.
    this.setMethodCallHandler((event, args) => {
      // The data is read before anybody is told. If it can't be read, as with a number for the
      // uid, the error leaves the handler here, and neither the caches nor the listeners hear of
      // the login.
      if (event === 'onAccountLoginSuccess') {
        const data = ZQAccountLoginSuccessEventData.fromJson(args);
        this.changes.notify();
        // `toReversed` makes a new array, so a listener that calls `offEvent` during the event
        // doesn't make another one miss it.
        callListeners(this.#loginListeners.toReversed(), data);
      } else if (event === 'onAccountLogoutSuccess') {
        // The data of a logout is passed on unread, so its form can't keep the caches from being
        // told.
        this.changes.notify();
        callListeners(this.#logoutListeners.toReversed(), args);
      } else if (event === 'onUserInfoRefresh') {
        // `changes` isn't told of a refresh. A cache that depends on the user's profile has to
        // listen for this event itself.
        callListeners(this.#refreshListeners.toReversed(), args);
      }
    });
  }

  isLogin() {
    return this.invokeMethod('isLogin');
  }

  /** Fails with a `LoggedOutError` while nobody is logged in. */
  async currentAccountInfo() {
    const account = await this.invokeMethod('currentAccountInfo');
    // Only null counts as logged out. An account that can't be read fails in `fromJson` with
    // another error, so callers can tell the two apart.
    if (account === null) throw new LoggedOutError('Nobody is logged in');
    return ZQAcntAccountInfo.fromJson(account);
  }

  /** The ticket that goes out with signed requests. */
  qtsWG() {
    return this.invokeMethod('qts');
  }

  signWG(vcode: string) {
    return this.invokeMethod('signWG', { vcode });
  }

  /** The callback itself tells whether it waits for more answers. */
  async logout(callback: PluginCallback<AccountAnswer>, token = '') {
    // The result is never false: if the host doesn't take the request, the promise rejects. That
    // the logout has happened is told by the callback or the event, not by this true.
    await this.invokeMethodWithCallback('logout', callback, { token });
    return true;
  }

  loginByMobile(
    request: ZQAcntLoginWithSmsCodeReqItem,
    callback: Listener<ZQAcntLoginWithSmsCodeRespItem>,
  ) {
    // The promise returned below tells only that the request has gone out. Whether the login
    // worked is in the record that the callback gets, and the same goes for the requests that
    // follow.
    const hear = hearOnce(ZQAcntLoginWithSmsCodeRespItem, callback);
    return this.invokeMethodWithCallback('loginByMobile', hear, request);
  }

  loginByUserName(
    request: ZQAcntLoginWithUserNameReqItem,
    callback: Listener<ZQAcntLoginWithSmsCodeRespItem>,
  ) {
    const hear = hearOnce(ZQAcntLoginWithSmsCodeRespItem, callback);
    return this.invokeMethodWithCallback('loginByUserName', hear, request);
  }

  loginByThirdPartyAccount(
    type: ZQAcntLoginType,
    callback: Listener<ZQAcntLoginWithThirdPatyRespItem>,
  ) {
    const hear = hearOnce(ZQAcntLoginWithThirdPatyRespItem, callback);
    // The bare type is wrapped into an object for the host: WeChat goes out as `{ type: 3 }`.
    return this.invokeMethodWithCallback('loginByThirdPartyAccount', hear, { type });
  }

  thirdPartyAccountAssociatedPhoneNum(
    request: ZQAcntLoginWithSmsCodeReqItem,
    callback: Listener<ZQAcntLoginWithSmsCodeRespItem>,
  ) {
    const hear = hearOnce(ZQAcntLoginWithSmsCodeRespItem, callback);
    return this.invokeMethodWithCallback('thirdPartyAccountAssociatedPhoneNum', hear, request);
  }

  sendSmsCode(request: ZQAcntSendSmsCodeReqItem, callback: Listener<ZQAcntSendSmsCodeRespItem>) {
    const hear = hearOnce(ZQAcntSendSmsCodeRespItem, callback);
    return this.invokeMethodWithCallback('sendSmsCode', hear, request);
  }

  sendSmsCodeAssociatedThirdParty(
    request: ZQAcntSendSmsCodeReqItem,
    callback: Listener<ZQAcntSendSmsCodeRespItem>,
  ) {
    const hear = hearOnce(ZQAcntSendSmsCodeRespItem, callback);
    return this.invokeMethodWithCallback('sendSmsCodeAssociatedThirdParty', hear, request);
  }

  updateProfile(
    request: ZQAcntUpdateProfileReqItem,
    callback: Listener<ZQAcntUpdateProfileRespItem>,
  ) {
    const hear = hearOnce(ZQAcntUpdateProfileRespItem, callback);
    return this.invokeMethodWithCallback('updateProfile', hear, request);
  }

  /**
   * Nothing is returned to end the registration, so the caller has to keep the function and hand
   * the same one to `offEvent`.
   */
  onAccounLoginSuccess(listener: Listener<ZQAccountLoginSuccessEventData>) {
    this.#loginListeners.push(listener);
  }

  onAccountLogoutSuccess(listener: Listener<unknown>) {
    this.#logoutListeners.push(listener);
  }

  /**
   * The host's name for this event is `onUserInfoRefresh`.
   */
  onAccountUserInfoRefresh(listener: Listener<unknown>) {
    this.#refreshListeners.push(listener);
  }

  /** Takes the listener away from every event, once from each. */
  offEvent(listener: Listener<never>) {
    // The lists hold listeners for different data. `never` fits every parameter type, so a
    // listener of any of them can be passed in and looked for in all three. One that was added
    // twice for an event needs a second call.
    removeListener<Listener<never>>(this.#loginListeners, listener);
    removeListener<Listener<never>>(this.#logoutListeners, listener);
    removeListener<Listener<never>>(this.#refreshListeners, listener);
  }
}

/** Passes one answer on, as a record. */
function hearOnce<Answer>(type: AnswerType<Answer>, callback: Listener<Answer>) {
  // The order matters: `fromJson` may throw, and then false isn't returned and the callback goes
  // on waiting. After `{ result: '6' }` fails, a following `{ result: 6 }` is still heard. Once an
  // answer has been passed on, false ends the waiting.
  return (json: unknown) => {
    callback(type.fromJson(json));
    return false;
  };
}

export const zqAccountPlugin = new ZQAccountPlugin();
