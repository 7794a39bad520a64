import { beforeEach, expect, test, vi } from 'vitest';
import { FamilyService } from './family_service';
import { TestServer } from './test_server';

let server: TestServer;

beforeEach(() => {
  server = new TestServer();
  vi.spyOn(console, 'info').mockImplementation(() => {});
});

test('a family and its members are read, a refusal gives none and what is no record fails', async () => {
  const [family, members] = ['GET /1/vog/family', 'GET /1/vog/family/members'];
  server.answers[family] = { code: 0, data: { family_id: '5' } };
  server.answers[members] = { code: 0, data: { members: [{ id: 1 }] } };
  expect(await FamilyService.getFamily('5')).toMatchObject({ familyId: '5' });
  expect(await FamilyService.getMembers('5')).toMatchObject({ members: [{ id: 1 }] });
  expect(server.requests.map(({ query }) => query)).toEqual([
    { family_id: '5' },
    { family_id: '5' },
  ]);

  server.answers[family] = { code: 7, data: { family_id: '5' } };
  expect(await FamilyService.getFamily('5')).toBeUndefined();
  server.answers[family] = { code: 0, data: [] };
  await expect(FamilyService.getFamily('5')).rejects.toThrow(TypeError);
});

test('a family is left when the server says so', async () => {
  expect(await FamilyService.quitFamily('5')).toBe(false);
  server.answers['DELETE /1/vog/family/members/quit'] = { code: 0 };
  expect(await FamilyService.quitFamily('5')).toBe(true);
});

test('a picture goes out as text with its checksum, and its address comes back', async () => {
  const path = 'POST /1/vog/avatar';
  const image = new TextEncoder().encode('abc');
  server.answers[path] = { code: 0, data: { avatar_url: 'https://example.org/1' } };
  expect(await FamilyService.uploadBabyAvatar('5', '', image)).toBe('https://example.org/1');
  expect(server.requests[0]).toEqual({
    call: path,
    query: {
      family_id: '5',
      format_type: 'image/png',
      sha1: 'a9993e364706816aba3e25717850c26c9cd0d89d',
    },
    body: 'YWJj',
  });
  server.answers[path] = { code: 0, data: { avatar_url: '' } };
  expect(await FamilyService.uploadBabyAvatar('5', '6', image)).toBeUndefined();
  expect(server.requests[1]?.query).toMatchObject({ kid_id: '6' });
});
