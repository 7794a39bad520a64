import { randomUUID } from 'node:crypto';
import { basename } from 'node:path';
import type { FastifyInstance } from 'fastify';
import { ZQAcntResult } from '../src/platform/host_api/account_channel';
import { HxmMessage } from '../src/shell/plugins/hxm_message';
import { integer, record, text } from '../src/toolkit/record';
import { isPhoneNumber } from './accounts';
import type { Album } from './album';
import { addAvatar } from './avatar_routes';
import type { Account, LoginAnswer, PhoneKeys } from './phone_api';
import { expectPictures } from './pictures';
import { checkId, checkName, checkNumber, getStorageUrl, Refusal, read } from './requests';
import { SmsCodes } from './sms_codes';

class SmsCodeRequest extends record({ phoneNumber: text('phoneNumber') }) {}

class LoginRequest extends record({
  phoneNumber: text('phoneNumber'),
  smsCode: text('smsCode'),
  thirdPartyToken: text('thirdPartyToken'),
}) {}

/** How many newcomers may be on their way. */
const maxNewcomers = 1000;

class ThirdPartyRequest extends record({
  loginType: integer('loginType'),
  openId: text('openId'),
  nickName: text('nickName'),
}) {}

class TicketRequest extends record({ ticket: text('ticket') }) {}

class StreamRequest extends record({ pos: text('pos') }, TicketRequest) {}

class ProfileRequest extends record(
  { nickName: text('nickName'), avatar: text('avatar') },
  TicketRequest,
) {}

class PushRequest extends record({ ticket: text('ticket') }, HxmMessage) {}

const unknownTicket: LoginAnswer = { result: ZQAcntResult.AuthFail, message: '请重新登录' };

/** What phones ask for their account and push components, as `phone_api.ts` tells it. */
export function addPhoneRoutes(app: FastifyInstance, album: Album) {
  const { accounts, commands, database, files, phones } = album;
  const smsCodes = new SmsCodes();
  /**
   * Accounts of other services whose owners have yet to name a phone number, the latest last. As with
   * the codes, whoever has come no further when the server ends begins anew.
   */
  const newcomers = new Map<string, { otherId: string; nickName?: string }>();

  app.post('/phone/register', async (): Promise<PhoneKeys> => {
    const { guest } = accounts;
    return { guest };
  });

  app.post('/phone/sms_code', async ({ body }) => {
    const { phoneNumber } = read(SmsCodeRequest, body, 'phoneNumber');
    if (!isPhoneNumber(phoneNumber)) {
      return { result: ZQAcntResult.Failed, statusCode: 51007, message: '手机号码不正确' };
    }
    const smsCode = smsCodes.send(phoneNumber);
    return smsCode
      ? { smsCode }
      : { result: ZQAcntResult.Failed, statusCode: 40024, message: '发送太频繁' };
  });

  app.post('/phone/login', async (request): Promise<LoginAnswer> => {
    const sent = read(LoginRequest, request.body, 'phoneNumber', 'smsCode');
    const { phoneNumber, smsCode, thirdPartyToken = '' } = sent;
    const newcomer = newcomers.get(thirdPartyToken);
    if (thirdPartyToken && !newcomer) return unknownTicket;
    if (!smsCodes.redeem(phoneNumber, smsCode)) {
      return { result: ZQAcntResult.InvalidSmsCode, message: '验证码错误或已失效' };
    }
    return database.transaction(() => {
      const known = accounts.findByPhoneNumber(phoneNumber);
      // On a full disk only those log in whom the server knows.
      if (!known || newcomer) files.checkRoomForText();
      const nickName = newcomer?.nickName || `用户${phoneNumber.slice(-4)}`;
      const account = known ?? accounts.register(phoneNumber, nickName);
      if (newcomer) accounts.link(account, newcomer.otherId);
      database.afterCommit(() => newcomers.delete(thirdPartyToken));
      return { ...logIn(account), newRegister: !known };
    });
  });

  app.post('/phone/third_party_login', async (request): Promise<LoginAnswer> => {
    const sent = read(ThirdPartyRequest, request.body, 'loginType', 'openId');
    checkId(sent.openId);
    const otherId = `${sent.loginType}:${sent.openId}`;
    const account = accounts.findByLink(otherId);
    if (account) return logIn(account);
    checkName(sent.nickName);
    const thirdPartyToken = randomUUID();
    newcomers.set(thirdPartyToken, { otherId, nickName: sent.nickName });
    const [oldest = ''] = newcomers.keys();
    if (newcomers.size > maxNewcomers) newcomers.delete(oldest);
    return { result: ZQAcntResult.MobileAuth, thirdPartyToken };
  });

  app.post('/phone/account', async (request): Promise<LoginAnswer> => {
    const { ticket } = read(TicketRequest, request.body, 'ticket');
    const account = accounts.findByTicket(ticket)?.account;
    return account ? show(account) : unknownTicket;
  });

  app.post('/phone/profile', { bodyLimit: 10e6 }, async (request): Promise<LoginAnswer> => {
    const { ticket, nickName, avatar } = read(ProfileRequest, request.body, 'ticket');
    checkName(nickName);
    return database.transaction(() => {
      const account = accounts.findByTicket(ticket)?.account;
      if (!account) return unknownTicket;
      // Phones send an empty text for what stays as it is.
      const changed = accounts.update(account, {
        nickName: nickName?.trim() || account.nickName,
        avatar: avatar ? `/avatars/${addAvatar(files, avatar)}` : account.avatar,
      });
      if (avatar) files.delete(basename(account.avatar));
      return show(changed);
    });
  });

  app.post('/phone/logout', async ({ body }) => {
    const { ticket } = read(TicketRequest, body, 'ticket');
    accounts.logOut(ticket);
    phones.disconnect(ticket);
    return {};
  });

  app.post('/phone/push', { bodyLimit: 10e3 }, async ({ body }) => {
    const keys = ['ticket', 'channelId', 'pushId', 'appId', 'data', 'isSorted', 'seq'] as const;
    const { ticket, ...message } = read(PushRequest, body, ...keys);
    return { phones: phones.push(getAccount(ticket).uid, message) };
  });

  app.get('/phone/push', async ({ query }, reply) => {
    const { ticket, pos } = read(StreamRequest, query, 'ticket');
    const { uid } = getAccount(ticket);
    const start = commands.listMissed(uid, checkNumber(pos));
    reply.hijack();
    expectPictures();
    phones.connect({ uid, ticket, stream: reply.raw }, start);
  });

  function getAccount(ticket: string) {
    const account = accounts.findByTicket(ticket)?.account;
    if (!account) throw new Refusal(401, 'Only phones with an account send and get messages');
    return account;
  }

  function logIn(account: Account) {
    return { ...show(account), credentials: accounts.logIn(account) };
  }
}

/** The account as phones see it: with the whole address of its picture, for they take no other. */
function show(account: Account): LoginAnswer {
  const avatar = account.avatar && getStorageUrl(account.avatar);
  return { result: ZQAcntResult.Success, account: { ...account, avatar } };
}
