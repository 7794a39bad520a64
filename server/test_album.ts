import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { onTestFinished } from 'vitest';
import type { Settings } from './album';
import { createAlbumServer } from './album_server';
import type { LoginAnswer } from './phone_api';

/** A file in a folder that is there for the running test. */
export function getTestPath(name: string) {
  const folder = mkdtempSync(join(tmpdir(), 'album-test-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  return join(folder, name);
}

/** A server of the running test's own. */
export async function openAlbum(settings: Partial<Settings> = {}) {
  const app = await createAlbumServer(getTestPath('album.json'), {
    VITE_API_URL: '/api',
    VITE_TEST_API_URL: '/api',
    VITE_PRE_RELEASE_API_URL: '/api',
    VITE_STORAGE_HOSTS: 'storage.localhost',
    VITE_STORAGE_REFERER: 'http://album.localhost/',
    VITE_ANDROID_APP_KEY: '10000001',
    VITE_IOS_APP_KEY: '10000002',
    ...settings,
  });
  onTestFinished(() => app.close());

  const post = async (url: string, payload: object) =>
    (await app.inject({ method: 'POST', url, payload })).json();

  async function logIn(phoneNumber: string, thirdPartyToken?: string): Promise<LoginAnswer> {
    const { smsCode } = await post('/phone/sms_code', { phoneNumber });
    return post('/phone/login', { phoneNumber, smsCode, thirdPartyToken });
  }
  return { app, post, logIn };
}
