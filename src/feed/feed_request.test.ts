import { expect, test, vi } from 'vitest';
import { ConfigManger } from './config_manger';
import { requestPage } from './feed_request';
import type { RequestConfig } from './request_config';

const { signal } = new AbortController();

const answer = (body: unknown, status?: number) =>
  vi.spyOn(window, 'fetch').mockImplementation(async () => Response.json(body, { status }));

const get = (config?: RequestConfig) =>
  requestPage({ path: '/items', ...config }, 'up', false, signal);

test('a page is asked for with all parameters, and its items know where they are from', async () => {
  const expandZQParam = vi.fn(async (url: string) => url.replace('zq_param_str=ab', 'a=1&b=%26'));
  ConfigManger.init({ bizApi: { expandZQParam, openUrl() {}, commitStat() {} } });
  const data = { items: [{ id: '1' }], tops: [{ id: '2' }], reco_id: 'r', reco_time: 5 };
  const fetch = answer({ status: 0, data });

  const page = await get({
    baseUrl: 'https://feed.test',
    appName: 'vog',
    zqparamStr: 'ab',
    headers: { Signed: 'yes' },
    customParameters: { auto: 2, none: undefined },
    customParametersBuilder: () => ({ late: 3 }),
  });

  const [url, options = {}] = fetch.mock.lastCall ?? [];
  expect(String(url)).toBe(
    'https://feed.test/items?jux_appid=vog&a=1&b=%26&method=up&auto=2&late=3',
  );
  expect((options.headers as Headers).get('Signed')).toBe('yes');
  expect(page).toMatchObject({
    recoId: 'r',
    removeIds: [],
    items: [{ id: '1', recoId: 'r', recoTime: 5 }],
    tops: [{ id: '2', recoId: 'r', recoTime: 5 }],
  });
});

test.each([
  [{ status: 1, message: 'full' }, 200, 'Status Error: Code full'],
  [{}, 200, 'Status Error: Code -1'],
  [null, 200, 'Status Error: Code null'],
  [{ status: 0, data: {} }, 201, 'StatusCode error: 201'],
  [{ status: 0 }, 200, 'A record is read from a JSON object'],
  [{ status: 0, data: { items: [{ id: '1' }, null] } }, 200, 'A record is read from a JSON object'],
])('%j with the status %i fails', async (body, status, message) => {
  answer(body, status);
  await expect(get()).rejects.toThrow(message);
});

test('a list that judges its answers itself does so alone', async () => {
  answer({ code: 0, data: { items: [] } });
  const interceptorsWrapper = {
    response: vi.fn((response) => Object.assign(response, { data: {} })),
  };
  expect((await get({ interceptorsWrapper })).items).toEqual([]);
});
