import type { ZQAcntResult } from '../src/platform/host_api/account_channel';
import type { PushMessage } from '../src/platform/host_api/host_api';

/**
 * What the phone in the browser asks of the server for its account, push and cipher components.
 * The app never calls these. All but the event stream are POST requests with a JSON object. What goes
 * on to the app as it is, such as a `PushMessage`, stands in the host's contract (`host_api.ts`).
 *
 * | path                      | body                                     | answer                  |
 * |---------------------------|------------------------------------------|-------------------------|
 * | /phone/register           | {}                                       | PhoneKeys               |
 * | /phone/sms_code           | {phoneNumber}                            | {smsCode}, LoginAnswer  |
 * | /phone/login              | {phoneNumber, smsCode, thirdPartyToken?} | LoginAnswer             |
 * | /phone/third_party_login  | {loginType, openId, nickName}            | LoginAnswer             |
 * | /phone/account            | {ticket}                                 | LoginAnswer             |
 * | /phone/profile            | {ticket, nickName?, avatar?}             | LoginAnswer             |
 * | /phone/logout             | {ticket}                                 | {}                      |
 * | /phone/push               | PushMessage with "ticket"                | {phones: how many heard}|
 * | GET /phone/push?ticket=   |                                          | stream of PhoneMessage  |
 */

/**
 * A message on its way to a phone. News of moments have their place among all such news. A phone that
 * names the last one as "pos" in the stream's address first gets what it has missed since then. One that
 * names none, or one that the server doesn't know yet, is told where it begins, by an event "place".
 */
export interface PhoneMessage extends PushMessage {
  readonly pos?: number;
}

/**
 * Signs the requests of one user: "X-U-SIGN-WG" is `sign(secret, vcode)` of `signature.ts`. What only
 * the server is to read is the ticket, a dot, and `encrypt(secret, text)` of `cipher.ts`.
 */
export interface Credentials {
  /** Goes out as "X-U-QTS-WG". */
  readonly ticket: string;
  readonly secret: string;
}

export interface PhoneKeys {
  /** Signs while nobody is logged in. */
  readonly guest: Credentials;
}

export interface Account {
  readonly uid: string;
  readonly nickName: string;
  /** The address of the picture, empty without one. */
  readonly avatar: string;
  readonly phoneNumber: string;
  /** Epoch milliseconds. */
  readonly updateTime: number;
}

export interface LoginAnswer {
  readonly result: ZQAcntResult;
  /** Why it has failed, for the app's texts. */
  readonly statusCode?: number;
  readonly message?: string;
  readonly account?: Account;
  /** Only after a login. */
  readonly credentials?: Credentials;
  readonly newRegister?: boolean;
  /** With the result `MobileAuth`: to be sent with the login that binds the phone number. */
  readonly thirdPartyToken?: string;
}
