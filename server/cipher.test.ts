import { expect, test } from 'vitest';
import { decrypt, encrypt } from './cipher';

const key = btoa('0123456789abcdef0123456789abcdef');

test('only the key opens an encrypted text, which is another each time', async () => {
  const text = 'zqid=1&time=2 小米';
  const secret = await encrypt(key, text);
  expect(await decrypt(key, secret)).toBe(text);
  expect(await encrypt(key, text)).not.toBe(secret);
  await expect(decrypt(btoa('f'.repeat(32)), secret)).rejects.toThrow();
});
