/*
 * Checks how callServer turns an HTTP answer into a code and data, and which failed calls are
 * reported to the host. The calls go to a test server under "/test" that answers with the status
 * and body named in the query, while the handler for user tracking collects the reported paths in
 * a list.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { httpAnswers } from '../../platform/http/http_answers';
import { connectTestHost } from '../../platform/test_host';
import { callServer } from './call_server';

/** The paths whose calls were told as failures of the network. */
let failed: string[];

beforeEach(() => {
  vi.stubEnv('VITE_API_URL', '/test');
  failed = [];
  const phone = connectTestHost();
  phone.handle('zq_account_plugin', () => 'any');
  phone.handle('jux_baseframework_plugin', () => null);
  phone.handle('zq.flarn.io/userTrack', (_, args) => {
    const { params } = args as { params: { error_path: string } };
    failed.push(new URL(params.error_path).pathname);
  });
});

afterEach(() => {
  vi.unstubAllEnvs();
});

// A number in "code" decides by itself; without one, the status inside the body does. So 51002 is
// passed on and its data withheld, and a body that is no JSON object ends as -1.
test.each([
  [200, '{"status":200,"code":0,"data":[1]}', 0, [1]],
  [200, '{"code":0,"data":null}', 0, undefined],
  [200, '{"status":200,"data":[1]}', 0, [1]],
  [400, '{"status":400,"code":51002,"data":[1]}', 51002, undefined],
  [404, '{"status":404,"data":[1]}', -1, undefined],
  [502, 'Bad gateway', -1, undefined],
])('the status %i with %s gives the code %i and %j', async (status, body, code, data) => {
  const answer = await callServer('get', '', { query: { status, body } });
  expect(answer).toMatchObject({ code, data });
});

test('a call that its caller has ended is no network failure', async () => {
  const caller = new AbortController();
  onTestFinished(httpAnswers.subscribe(() => caller.abort()));
  const ended = callServer('get', '/ended', { query: { pause: 500 }, signal: caller.signal });
  expect(await ended).toMatchObject({ code: -1 });

  // Reports arrive some time after the answer. Once this real failure is in the list, the absence
  // of the ended call means something.
  await callServer('get', '/failed', { query: { status: 500 } });
  await expect.poll(() => failed).toContain('/test/failed');
  expect(failed).not.toContain('/test/ended');
});
