import type { Later } from './patterns';

export interface AccountChannel {
  toHost: {
    isLogin(): boolean;
    /** Null while nobody is logged in. */
    currentAccountInfo(): AccountInfo | null;

    // What signed requests to the server carry. While nobody is logged in, it is a guest's.

    /** The ticket, "X-U-QTS-WG". */
    qts(): string;
    /** The signature "X-U-SIGN-WG" for "X-U-VCODE", which is the time in seconds. */
    signWG(request: { vcode: string }): string;

    sendSmsCode(request: SmsCodeRequest): Later<AccountAnswer>;
    loginByMobile(request: SmsLogin): Later<LoginAnswer>;
    loginByUserName(request: { userName: string; password: string }): Later<LoginAnswer>;
    /**
     * Logs in with the account of another service. After the result `MobileAuth` a phone number must be
     * bound to it, which the next two do: they get the token and the open id that come with the answer.
     */
    loginByThirdPartyAccount(service: { type: ZQAcntLoginType }): Later<ServiceLoginAnswer>;
    sendSmsCodeAssociatedThirdParty(request: SmsCodeRequest): Later<AccountAnswer>;
    thirdPartyAccountAssociatedPhoneNum(request: SmsLogin): Later<LoginAnswer>;

    /** What is empty stays as it is. The picture comes in Base64. */
    updateProfile(profile: { nickName: string; avatar: string }): Later<AccountAnswer>;
    logout(request: { token: string }): Later<AccountAnswer>;
  };
  /** The host answers a call that leads to one of these first. */
  toApp: {
    onAccountLoginSuccess(login: Login): void;
    onAccountLogoutSuccess(reason: object): void;
    /** Name or picture have changed. */
    onUserInfoRefresh(change: object): void;
  };
}

/** The "result" of an account answer. One without a result is no success. */
export const ZQAcntResult = {
  Success: 0,
  Failed: 1,
  NotAllowed: 2,
  InvalidSmsCode: 3,
  AuthFail: 4,
  Cancel: 5,
  /** The account of another service must be bound to a phone number first. */
  MobileAuth: 6,
} as const;
export type ZQAcntResult = (typeof ZQAcntResult)[keyof typeof ZQAcntResult];

export const ZQAcntLoginType = {
  /** Also a plain login by phone number. */
  Unknow: 0,
  ZQ: 1,
  Weibo: 2,
  WeChat: 3,
  QQ: 4,
  Shopora: 5,
  Mobile: 6,
  Paywise: 7,
} as const;
export type ZQAcntLoginType = (typeof ZQAcntLoginType)[keyof typeof ZQAcntLoginType];

export interface SmsCodeRequest {
  readonly phoneNumber: string;
  /** Always empty. */
  readonly authCode: string;
  /** These three bind the number to an account elsewhere. Otherwise they are empty, and `Unknow`. */
  readonly thirdPartyToken: string;
  readonly openId: string;
  readonly loginType: ZQAcntLoginType;
}

export interface SmsLogin {
  readonly phoneNumber: string;
  readonly smsCode: string;
  /** These three as in a `SmsCodeRequest`. */
  readonly token: string;
  readonly openId: string;
  readonly loginType: ZQAcntLoginType;
}

export interface AccountAnswer {
  readonly result: ZQAcntResult;
  /**
   * Why it has failed. The app has words for 40024 and 50073 (too many SMS codes), 51007 and 50001 (no
   * phone number), 54001 (not verified), 50061 (only a phone number logs in) and 50407 (too many new
   * pictures).
   */
  readonly statusCode?: number;
  /** The reason in words, which the user may see. */
  readonly tip: string;
  /** The same for the log. */
  readonly message: string;
  readonly permitType: number;
}

/** Who it is stands there only after a success. */
export interface LoginAnswer extends AccountAnswer, Partial<Login> {}

export interface ServiceLoginAnswer extends LoginAnswer {
  readonly thirdPartyToken?: string;
  readonly openId?: string;
  /** The phone number that the service knows. */
  readonly thirdPartyMobile?: string;
}

export interface Login extends Identity {
  readonly newRegister: boolean;
}

export interface AccountInfo extends Identity {
  readonly securityMobile: string;
  readonly avatarState: number;
  /** Both in epoch milliseconds. */
  readonly loginTimeStamp: number;
  readonly updateTime: number;
}

interface Identity {
  readonly loginType: ZQAcntLoginType;
  readonly uid: string;
  readonly nickName: string;
  /** The address of the picture, empty without one. */
  readonly avatar: string;
  readonly serviceTicket: string;
}
