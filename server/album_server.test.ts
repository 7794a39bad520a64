import { expect, test } from 'vitest';
import { getTestPath, openAlbum } from './test_album';

test.each([
  ['same-origin', 200],
  ['none', 200],
  ['same-site', 403],
  ['cross-site', 403],
])('a browser asks for a page that is %s, and the server answers %i', async (site, status) => {
  const { app } = await openAlbum();
  const headers = { 'sec-fetch-site': site };
  const answer = await app.inject({ method: 'POST', url: '/phone/register', headers });
  expect(answer.statusCode).toBe(status);
});

test('a link has a head for chats, and a video none, for which it would be read', async () => {
  const { app } = await openAlbum();
  const ask = async (url: string) => (await app.inject({ method: 'HEAD', url })).statusCode;
  expect([await ask('/invitation'), await ask('/files/1')]).toEqual([200, 404]);
});

test('two servers on the same data know the same, and so does the next one', async () => {
  const path = getTestPath('album.db');
  const [first, second] = [await openAlbum({}, path), await openAlbum({}, path)];
  const mama = await first.openPhone('13800000001');
  const atSecond = second.signCalls(mama.credentials);
  const kids = [{ nickname: '小米', borned_date: 1_500_000_000_000 }];
  await atSecond('POST family/info', {}, { role_type: 'mother', kids });
  const found = await mama.call('GET families');
  expect(found).toMatchObject({ data: [{ kids }] });
  expect(await second.logIn('13800000001')).toMatchObject({ account: mama.account });

  await Promise.all([first.app.close(), second.app.close()]);
  const next = await openAlbum({}, path);
  expect(await next.signCalls(mama.credentials)('GET families')).toMatchObject({
    data: found.data,
  });
});
