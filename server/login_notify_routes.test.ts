import { expect, test } from 'vitest';
import { sign } from './signature';
import { openAlbum } from './test_album';

const android = 'app_key=10000001&device_model=';

interface Signature {
  /** In seconds. */
  age?: number;
  signed?: string;
  ticket?: string;
  isGuest?: boolean;
}

test.each<[string, string, Signature, number]>([
  ['an Android phone', android, {}, 200],
  ['an iPhone', 'app_key=10000002&device_model=&apns=default', {}, 200],
  ['a signature of yesterday', android, { age: 86_400 }, 200],
  ['an unknown app', 'app_key=1&device_model=', {}, 400],
  ['a phone without a model', 'app_key=10000001', {}, 400],
  ['a time in milliseconds', android, { age: -1e12 }, 401],
  ['a signature of another time', android, { signed: '1' }, 401],
  ['an unknown ticket', android, { ticket: 'x' }, 401],
  ['a guest', android, { isGuest: true }, 401],
])('the server hears of a login from %s', async (_, query, signature, status) => {
  const { app, post, logIn } = await openAlbum();
  const { guest } = await post('/phone/register', {});
  const { credentials } = await logIn('13800001234');
  const { ticket, secret } = signature.isGuest ? guest : credentials;
  const vcode = String(Math.trunc(Date.now() / 1000) - (signature.age ?? 0));

  const answer = await app.inject({
    method: 'POST',
    url: `/api/1/member/login/notify?${query}`,
    headers: {
      'X-U-QTS-WG': signature.ticket ?? ticket,
      'X-U-VCODE': vcode,
      'X-U-SIGN-WG': await sign(secret, signature.signed ?? vcode),
    },
  });

  expect(answer.statusCode).toBe(status);
  expect(answer.json()).toMatchObject({ status });
  // A guest is known, but has no account.
  if (signature.isGuest) expect(answer.json().message).toContain('logged in');
});
