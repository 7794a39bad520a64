import { expect, test } from 'vitest';
import { openAlbum } from './test_album';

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
