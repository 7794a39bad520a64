import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { network } from '../network';
import { httpAnswers } from './http_answers';
import { HttpClient, type HttpInterceptor } from './http_client';

const options = { baseUrl: '/test', connectTimeout: 30_000, receiveTimeout: 30_000 };

afterEach(() => {
  vi.useRealTimers();
});

test('a request carries the options of its client and its own', async () => {
  const client = new HttpClient({
    ...options,
    query: { app: 'kirn', page: 1 },
    headers: { 'X-Version': '1' },
  });

  const { data } = await client.request('POST', '/moments?from=link', {
    query: { page: 2, since: undefined, name: '小 +&' },
    headers: { 'x-version': '2' },
    data: { title: '满月' },
  });

  expect(data).toMatchObject({
    method: 'POST',
    query: [
      ['from', 'link'],
      ['app', 'kirn'],
      ['page', '2'],
      ['name', '小 +&'],
    ],
    headers: { 'x-version': '2', 'content-type': 'application/json; charset=utf-8' },
    body: '{"title":"满月"}',
  });
});

test.each([
  ['JSON', { body: '[1]', type: 'application/problem+json' }, [1]],
  ['an empty body', { body: '', type: 'application/json' }, ''],
  ['text', { body: '[1]', type: 'text/plain' }, '[1]'],
])('an answer of %s is read as such', async (_, query, data) => {
  expect(await new HttpClient(options).request('GET', '', { query })).toMatchObject({ data });
});

test('bytes stay as they are', async () => {
  const { data } = await new HttpClient(options).request('GET', '', {
    query: { body: '{}' },
    responseType: 'bytes',
  });
  expect(data).toEqual(new Uint8Array([0x7b, 0x7d]));
});

test.each([
  ['CONNECT_TIMEOUT', 'Connecting timed out [50ms]', { connectTimeout: 50 }, { head: 2000 }],
  ['RECEIVE_TIMEOUT', 'Receiving data timeout[50ms]', { receiveTimeout: 50 }, { pause: 2000 }],
  ['DEFAULT', 'SyntaxError', {}, { body: '{' }],
  ['RESPONSE', '500', {}, { status: 500, body: '<html>' }],
])('a failure tells its kind: %s', async (type, message, limits, query) => {
  const heard: unknown[] = [];
  const client = new HttpClient({ ...options, ...limits }, [
    { error: (error) => void heard.push(error) },
  ]);

  const error = await client.request('GET', '', { query }).catch((error) => error);

  expect(error).toMatchObject({ type, message: expect.stringContaining(message) });
  expect(error.response?.data).toEqual(type === 'RESPONSE' ? '<html>' : undefined);
  expect(heard).toEqual([error]);
});

test('the head of every answer is told, with the time that it took', async () => {
  const heard: unknown[] = [];
  const start = performance.now();
  let [waited, toldAfter] = [0, 0];
  onTestFinished(
    httpAnswers.subscribe(({ url, method, status, statusText, headers, spent }) => {
      heard.push([method, url.pathname, status, statusText, headers.get('Cache-Control')]);
      waited = spent;
      toldAfter = performance.now() - start;
    }),
  );
  const query = { status: 404, head: 50 };
  await new HttpClient(options).request('PATCH', '/a', { query }).catch(() => heard.push('failed'));
  expect(waited).toBeGreaterThan(45);
  expect(waited).toBeLessThanOrEqual(toldAfter);

  const hasty = new HttpClient({ ...options, connectTimeout: 50 });
  await hasty.request('GET', '', { query: { head: 2000 } }).catch(() => heard.push('no answer'));
  expect(heard).toEqual([
    ['PATCH', '/test/a', 404, 'Not Found', 'no-store'],
    'failed',
    'no answer',
  ]);
});

test('what can not be sent fails as any other request does', async () => {
  const heard: string[] = [];
  const client = new HttpClient(options, [{ error: ({ type }) => void heard.push(type) }]);
  const header = client.request('GET', '', { headers: { 'X-Name': '小米' } });
  await expect(header).rejects.toMatchObject({ type: 'DEFAULT' });
  const body = client.request('POST', '', { data: new Map() });
  await expect(body).rejects.toMatchObject({ type: 'DEFAULT' });
  expect(heard).toEqual(['DEFAULT', 'DEFAULT']);
});

test('an answer that goes on coming is never cut off', async () => {
  vi.useFakeTimers();
  const wait = () => new Promise((resolve) => setTimeout(resolve, 900));
  const pieces = ['[1', ',2', ']'].values();
  const fetch = vi.spyOn(window, 'fetch').mockImplementation(async () => {
    await wait();
    const body = new ReadableStream({
      async pull(controller) {
        await wait();
        const { done, value } = pieces.next();
        if (done) controller.close();
        else controller.enqueue(new TextEncoder().encode(value));
      },
    });
    return new Response(body, { headers: { 'Content-Type': 'application/json' } });
  });

  const answer = new HttpClient({ ...options, connectTimeout: 1000, receiveTimeout: 1000 }).request(
    'GET',
    '',
  );
  await vi.advanceTimersByTimeAsync(5000);
  expect(await answer).toMatchObject({ data: [1, 2] });
  expect(fetch.mock.lastCall?.[1]?.signal?.aborted).toBe(false);
});

test('a large body has more time to go out', async () => {
  const client = new HttpClient({ ...options, connectTimeout: 50 });
  const query = { head: 500, body: '[1]' };
  const answer = await client.request('POST', '', { data: 'a'.repeat(100_000), query });
  expect(answer).toMatchObject({ data: [1] });
});

test('a request can be given up before and while it runs', async () => {
  const client = new HttpClient(options);
  const early = client.request('GET', '', { signal: AbortSignal.abort() });
  await expect(early).rejects.toMatchObject({ type: 'CANCEL' });

  const caller = new AbortController();
  onTestFinished(httpAnswers.subscribe(() => caller.abort()));
  const late = client.request('GET', '', { query: { pause: 500 }, signal: caller.signal });
  await expect(late).rejects.toMatchObject({ type: 'CANCEL' });
});

test('without a network only files come that the browser has kept', async () => {
  const client = new HttpClient({ ...options, query: { body: '[1]', cache: 'max-age=60' } });
  const bytes = { responseType: 'bytes' } as const;
  await client.request('GET', '/kept', bytes);
  network.change('none');
  onTestFinished(() => network.change('wifi'));
  expect(await client.request('GET', '/kept', bytes)).toMatchObject({ status: 200 });
  await expect(client.request('GET', '/new', bytes)).rejects.toMatchObject({ type: 'DEFAULT' });
  await expect(client.request('GET', '/kept')).rejects.toMatchObject({ type: 'DEFAULT' });
});

test('interceptors run in order, may change both ways, and fail the request', async () => {
  const steps: string[] = [];
  const signing: HttpInterceptor = {
    async request(request) {
      await Promise.resolve();
      request.headers.set('X-Sign', 'abc');
      steps.push('sign');
    },
    response(response) {
      steps.push('unwrap');
      response.data = (response.data as { headers: Record<string, string> }).headers['x-sign'];
    },
  };
  const checking: HttpInterceptor = {
    request: () => void steps.push('check'),
    response({ data, request }) {
      steps.push('read');
      if (request.extra.refuse) throw new Error(`refused ${data}`);
    },
  };
  const client = new HttpClient(options, [signing, checking]);

  expect(await client.request('GET', '')).toMatchObject({ data: 'abc' });
  expect(steps).toEqual(['sign', 'check', 'unwrap', 'read']);
  await expect(client.request('GET', '', { extra: { refuse: true } })).rejects.toMatchObject({
    type: 'DEFAULT',
    message: 'Error: refused abc',
  });
});
