import { expect, test } from 'vitest';
import { openAlbum } from './test_album';

test('the link of an invitation opens a page that leads into the app and runs nothing foreign', async () => {
  const { app, openPhone } = await openAlbum();
  const mama = await openPhone('13800000001');
  const kids = [{ nickname: '<script>"米"', borned_date: 1_500_000_000_000 }];
  const { data: family } = await mama.call('POST family/info', {}, { role_type: 'mother', kids });
  const { data } = await mama.call('POST family/invitations/by_invite_code', family, {
    role_type: 'others',
    nickname: '',
  });
  const open = (url: string) => app.inject({ url, headers: { 'sec-fetch-site': 'cross-site' } });

  const page = await open(data.invite_page_url);
  const { invite_code } = data.invitation;
  expect(page.statusCode).toBe(200);
  expect(page.body).toContain(`/?biztype=from_invite&biz_invite_code=${invite_code}"`);
  expect(page.body).toContain(`TQL:${invite_code}`);
  expect(page.body).toContain('妈妈邀请你看&#60;script&#62;');
  expect(page.body).not.toContain('<script');

  await mama.call('GET family/remove', family);
  expect(await open(data.invite_page_url)).toMatchObject({ statusCode: 404 });
  expect(await open('/invitation')).toMatchObject({ statusCode: 200 });
});

test('behind a proxy that brings HTTPS the links lead back through it', async () => {
  const { app } = await openAlbum();
  const headers = { host: 'album.example:8443', 'x-forwarded-proto': 'https' };
  const { body } = await app.inject({ url: '/invitation', headers });
  expect(body).toContain('<a href="https://album.example:8443/">');
});
