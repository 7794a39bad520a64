import { ZQAcntLoginType } from '../../platform/host_api/account_channel';
import { flag, integer, number, record, text } from '../../toolkit/record';

/** The last three bind the phone number to the account of another service. */
export class ZQAcntLoginWithSmsCodeReqItem extends record({
  phoneNumber: text('phoneNumber'),
  smsCode: text('smsCode'),
  token: text('token'),
  openId: text('openId'),
  loginType: integer('loginType'),
}) {
  declare phoneNumber: string;
  declare smsCode: string;
  override token = '';
  override openId = '';
  override loginType: ZQAcntLoginType = ZQAcntLoginType.Unknow;
}

export class ZQAcntLoginWithUserNameReqItem extends record({
  userName: text('userName'),
  password: text('password'),
}) {
  declare userName: string;
  declare password: string;
}

/** The last three bind the phone number to the account of another service. */
export class ZQAcntSendSmsCodeReqItem extends record({
  phoneNumber: text('phoneNumber'),
  authCode: text('authCode'),
  thirdPartyToken: text('thirdPartyToken'),
  openId: text('openId'),
  loginType: integer('loginType'),
}) {
  declare phoneNumber: string;
  override authCode = '';
  override thirdPartyToken = '';
  override openId = '';
  override loginType: ZQAcntLoginType = ZQAcntLoginType.Unknow;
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
