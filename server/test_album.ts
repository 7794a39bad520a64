/*
 * Starts a whole album server for one test and talks to it through inject, without a network port.
 * openAlbum puts the database into a temporary folder unless it gets a path; logIn asks for a code
 * and spends it, and openPhone turns the answer into an account whose calls are signed by
 * signCalls. Clean-up hangs on onTestFinished, so these have to be called while a test runs.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { Readable } from 'node:stream';
import { onTestFinished } from 'vitest';
import type { Settings } from './album';
import { createAlbumServer } from './album_server';
import type { Credentials, LoginAnswer } from './phone_api';
import { sign } from './signature';

/** A file in a folder that is there for the running test. */
export function getTestPath(name: string) {
  const folder = mkdtempSync(join(tmpdir(), 'album-test-'));
  // Windows deletes no open file, and a closed database lets go of its own only some time later.
  if (process.platform !== 'win32') onTestFinished(() => rmSync(folder, { recursive: true }));
  return join(folder, name);
}

/** A server of the running test's own. */
export async function openAlbum(
  settings: Partial<Settings> = {},
  dataPath = getTestPath('album.db'),
) {
  // The settings of the test are spread last and replace these. Passing the dataPath of an earlier
  // server opens the same data again.
  const app = await createAlbumServer(dataPath, {
    VITE_API_URL: '/api',
    VITE_TEST_API_URL: '/api',
    VITE_PRE_RELEASE_API_URL: '/api',
    VITE_STORAGE_HOSTS: 'storage.localhost',
    VITE_STORAGE_REFERER: 'http://album.localhost/',
    VITE_ANDROID_APP_KEY: '10000001',
    VITE_IOS_APP_KEY: '10000002',
    VITE_CONTACT_TEXT: '请写信给我们',
    VITE_COMMENTS_APP_ID: 'vqw70',
    VITE_COMMENTS_SECRET: '0123456789ab',
    ...settings,
  });
  onTestFinished(() => app.close());

  const post = async (url: string, payload: object) =>
    (await app.inject({ method: 'POST', url, payload })).json();

  async function logIn(phoneNumber: string, thirdPartyToken?: string): Promise<LoginAnswer> {
    // The answer carries the code itself, so a test can log in without any message being
    // delivered.
    const { smsCode } = await post('/phone/sms_code', { phoneNumber });
    return post('/phone/login', { phoneNumber, smsCode, thirdPartyToken });
  }

  /** Somebody's phone as the app's server sees it: each call is signed. */
  async function openPhone(phoneNumber: string) {
    const { account, credentials } = await logIn(phoneNumber);
    if (!account || !credentials) throw new Error(`Nobody can log in as ${phoneNumber}`);
    return { account, credentials, call: signCalls(credentials) };
  }

  function signCalls({ ticket, secret }: Credentials) {
    return async (call: string, query: Record<string, string> = {}, payload?: object | string) => {
      // The cast to 'GET' only satisfies the types of inject: the word may be any method, such as
      // PATCH.
      const [method, path] = call.split(' ') as ['GET', string];
      // The same string is signed and sent, as the signature covers exactly these digits.
      const vcode = String(Math.trunc(Date.now() / 1000));
      const signature = await sign(secret, vcode);
      const headers = {
        'x-u-qts-wg': ticket,
        'x-u-vcode': vcode,
        'x-u-sign-wg': signature,
        ...(typeof payload === 'string' && { 'content-type': 'text/plain' }),
        ...(payload instanceof Readable && { 'content-type': 'application/json' }),
      };
      // "GET moment" goes to /api/1/vog/moment, while a path with a slash keeps its own version:
      // "/2/vog/moment/finish" goes to /api/2/vog/moment/finish.
      const url = path.startsWith('/') ? `/api${path}` : `/api/1/vog/${path}`;
      return (await app.inject({ method, url, query, payload, headers })).json();
    };
  }
  return { app, post, logIn, openPhone, signCalls };
}
