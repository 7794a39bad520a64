import { flag, integer, number, record, text } from '../../toolkit/record';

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

/** The last three bind the phone number to the account of another service. */
export class ZQAcntLoginWithSmsCodeReqItem extends record({
  phoneNumber: text('phoneNumber'),
  smsCode: text('smsCode'),
  token: text('token'),
  openId: text('openId'),
  loginType: integer('loginType'),
}) {
  override token = '';
  override openId = '';
  override loginType: number = ZQAcntLoginType.Unknow;
}

export class ZQAcntLoginWithUserNameReqItem extends record({
  userName: text('userName'),
  password: text('password'),
}) {}

/** The last three bind the phone number to the account of another service. */
export class ZQAcntSendSmsCodeReqItem extends record({
  phoneNumber: text('phoneNumber'),
  authCode: text('authCode'),
  thirdPartyToken: text('thirdPartyToken'),
  openId: text('openId'),
  loginType: integer('loginType'),
}) {
  override authCode = '';
  override thirdPartyToken = '';
  override openId = '';
  override loginType: number = ZQAcntLoginType.Unknow;
}

/** What is empty stays as it is. */
export class ZQAcntUpdateProfileReqItem extends record({
  nickName: text('nickName'),
  avatar: text('avatar'), // an image in Base64
}) {
  override nickName = '';
  override avatar = '';
}

const loginAnswer = {
  loginType: integer('loginType'),
  result: integer('result'),
  statusCode: integer('statusCode'),
  message: text('message'),
  tip: text('tip'),
  permitType: integer('permitType'),
  newRegister: flag('newRegister'),
  uid: text('uid'),
  serviceTicket: text('serviceTicket'),
  avatar: text('avatar'),
  nickName: text('nickName'),
};

export class ZQAcntLoginWithSmsCodeRespItem extends record(loginAnswer) {}

/** With the result `MobileAuth`, token and open id go back with the phone number. */
export class ZQAcntLoginWithThirdPatyRespItem extends record({
  ...loginAnswer,
  thirdPartyToken: text('thirdPartyToken'),
  openId: text('openId'),
  thirdPartyMobile: text('thirdPartyMobile'),
}) {}

const answer = {
  result: integer('result'),
  statusCode: integer('statusCode'),
  message: text('message'),
  tip: text('tip'),
  permitType: integer('permitType'),
};

export class ZQAcntSendSmsCodeRespItem extends record(answer) {}

export class ZQAcntUpdateProfileRespItem extends record(answer) {}

export class ZQAccountLoginSuccessEventData extends record({
  loginType: integer('loginType'),
  uid: text('uid'),
  serviceTicket: text('serviceTicket'),
  avatar: text('avatar'),
  nickName: text('nickName'),
  newRegister: flag('newRegister'),
}) {}

export class ZQAcntAccountInfo extends record({
  uid: text('uid'),
  nickName: text('nickName'),
  serviceTicket: text('serviceTicket'),
  avatar: text('avatar'),
  loginTimeStamp: number('loginTimeStamp'),
  avatarState: integer('avatarState'),
  securityMobile: text('securityMobile'),
  loginType: integer('loginType'),
  updateTime: number('updateTime'),
}) {}
