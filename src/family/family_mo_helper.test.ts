import { beforeEach, expect, test, vi } from 'vitest';
import { preferences } from '../platform/preferences';
import { FamilyMoHelper } from './family_mo_helper';
import { TestServer } from './test_server';

let server: TestServer;

beforeEach(() => {
  server = new TestServer();
  vi.spyOn(console, 'info').mockImplementation(() => {});
});

test('the server is asked for the last moment as long as the phone knows of none', async () => {
  const path = 'GET /1/vog/moment/check';
  const read = () => FamilyMoHelper.getRecentlyPublishNewMoTime('5');
  expect(await read()).toBe(0);
  server.answers[path] = { code: 0, data: {} };
  expect(await read()).toBe(0);

  server.answers[path] = { code: 0, data: { recently_create_time: 1_600_000_000_000 } };
  expect(await read()).toBe(1_600_000_000_000);
  expect(preferences.getInt('7-5-RecentlyPublishNewMoTime')).toBe(1_600_000_000_000);
  expect(await read()).toBe(1_600_000_000_000);
  expect(server.requests).toHaveLength(3);
});
