import { expect, test } from 'vitest';
import { openAlbum } from './test_album';

const png =
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==';

test('a phone number gets an account the first time, and the same one ever after', async () => {
  const { post, logIn } = await openAlbum();
  const first = await logIn('13800001234');
  expect(first).toMatchObject({ result: 0, newRegister: true, account: { nickName: '用户1234' } });
  const second = await logIn('13800001234');
  expect(second).toMatchObject({ result: 0, newRegister: false, account: first.account });

  const wrong = { phoneNumber: '13800001234', smsCode: 'wrong' };
  expect(await post('/phone/login', wrong)).toMatchObject({ result: 3 });
  expect(await post('/phone/sms_code', { phoneNumber: '12' })).toMatchObject({ statusCode: 51007 });
});

test('an account of another service opens the one whose phone number it was bound to', async () => {
  const { post, logIn } = await openAlbum();
  const weChat = { loginType: 3, openId: 'o1', nickName: '米妈' };
  const { result, thirdPartyToken } = await post('/phone/third_party_login', weChat);
  expect(result).toBe(6);

  const { account } = await logIn('13800001234', thirdPartyToken);
  expect(account).toMatchObject({ nickName: '米妈' });
  expect(await post('/phone/third_party_login', weChat)).toMatchObject({ result: 0, account });
  expect(await logIn('13900001234', thirdPartyToken)).toMatchObject({ result: 4 });
});

test('of those who log in by another service, the server remembers the latest', async () => {
  const { post, logIn } = await openAlbum();
  const begin = (openId: string) => post('/phone/third_party_login', { loginType: 3, openId });
  expect(await begin('o'.repeat(201))).toMatchObject({ status: 400 });
  const { thirdPartyToken: first } = await begin('first');
  let last = '';
  for (let i = 0; i < 1000; i += 1) last = (await begin(`${i}`)).thirdPartyToken;
  expect(await logIn('13800001234', first)).toMatchObject({ result: 4 });
  expect(await logIn('13800001234', last)).toMatchObject({ result: 0 });
});

test('a profile changes by what is not empty, and its picture has an address', async () => {
  const { app, post, logIn } = await openAlbum();
  const { credentials } = await logIn('13800001234');
  const change = (values: object) =>
    post('/phone/profile', { ticket: credentials?.ticket, ...values });

  expect(await change({ avatar: btoa('<svg>'), nickName: '' })).toMatchObject({ status: 400 });
  await change({ avatar: png, nickName: '' });
  const { account } = await change({ avatar: '', nickName: '米妈' });
  expect(account).toMatchObject({
    nickName: '米妈',
    avatar: expect.stringMatching(/^http:\/\/storage/),
  });
  const picture = await app.inject(account.avatar);
  expect(picture.headers['content-type']).toBe('image/png');
  expect(picture.rawPayload.toString('base64')).toBe(png);

  const { account: sameName } = await change({ avatar: png, nickName: '  ' });
  expect(sameName.nickName).toBe('米妈');
  expect(await app.inject(account.avatar)).toMatchObject({ statusCode: 404 });
});

test('messages reach the phones of the account that sends them, until they log out', async () => {
  const { app, post, logIn } = await openAlbum();
  const url = await app.listen();
  const { credentials } = await logIn('13800001234');
  const other = await logIn('13900001234');
  const message = {
    channelId: 'vog_im',
    pushId: '1',
    appId: '',
    data: '{}',
    isSorted: false,
    seq: 1,
  };
  const push = (ticket?: string, more = {}) => post('/phone/push', { ...message, ...more, ticket });

  const stream = await fetch(`${url}/phone/push?ticket=${credentials?.ticket}`);
  expect(await push(credentials?.ticket)).toEqual({ phones: 1 });
  expect(await push(other.credentials?.ticket)).toEqual({ phones: 0 });
  expect(await push('guest')).toMatchObject({ status: 401 });
  const long = { data: 'x'.repeat(10_000) };
  expect(await push(credentials?.ticket, long)).toMatchObject({ status: 413 });
  await post('/phone/logout', { ticket: credentials?.ticket });
  const heard = await stream.text();
  expect(heard.split('\n\n').filter((event) => event !== ':' && event)).toEqual([
    'event: place\ndata: 0',
    `data: ${JSON.stringify(message)}`,
  ]);
  expect(await push(credentials?.ticket)).toMatchObject({ status: 401 });
  const { status } = await fetch(`${url}/phone/push?ticket=${credentials?.ticket}`);
  expect(status).toBe(401);
});

test('an account is logged in on fifty phones, those that came last', async () => {
  const { post, logIn } = await openAlbum();
  const tickets: (string | undefined)[] = [];
  for (let i = 0; i < 51; i += 1) tickets.push((await logIn('13800001234')).credentials?.ticket);
  const open = async (ticket?: string) => (await post('/phone/account', { ticket })).result;
  expect(await Promise.all(tickets.slice(0, 2).map(open))).toEqual([4, 0]);
});

test('nobody logs out all guests', async () => {
  const { post, signCalls } = await openAlbum();
  await post('/phone/logout', { ticket: 'guest' });
  const { guest } = await post('/phone/register', {});
  const found = await signCalls(guest)('GET family/invitations/by_invite_code', {
    invite_code: 'unknown',
  });
  expect(found).toMatchObject({ code: 404 });
});
