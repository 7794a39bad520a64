/*
 * Checks how addresses of stored files are rewritten to "/media", how the cookie for that path
 * follows the account, and how AuthFileFetcher loads the bytes. The test host answers from the
 * variable "account", which tests change to log out or switch users, and counts each question in
 * "lookups". Its encryption is plain base64, so readCookie can turn the cookie back into text.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Messenger } from '../../platform/channels/messenger';
import { connectTestHost } from '../../platform/test_host';
import { AuthFileFetcher } from './auth_file_fetcher';
import { getStoredFileUrl } from './stored_file';

const picture = 'https://photos.example.org/1.jpg?width=120&name=小米';
const loadedFrom = `/media?url=${encodeURIComponent(picture)}`;

let phone: Messenger;
let account: object | null;
let lookups: number;

beforeEach(() => {
  vi.stubEnv('VITE_STORAGE_HOSTS', 'videos.example.org photos.example.org');
  account = { uid: '7' };
  lookups = 0;
  phone = connectTestHost();
  phone.handle('zq_account_plugin', () => {
    lookups++;
    return account;
  });
  phone.handle('jux_baseframework_plugin', (_, args) => btoa((args as { data: string }).data));
});

afterEach(() => {
  vi.unstubAllEnvs();
});

/** What goes out with the requests for stored files, as a document among them sees it. */
async function readCookie() {
  // The cookie is bound to the path "/media", so the test's own page can't read it. A frame under
  // that path can. The sandbox keeps its scripts from running, and "allow-same-origin" leaves its
  // document readable from here.
  const frame = document.createElement('iframe');
  frame.sandbox.add('allow-same-origin');
  frame.src = '/media/';
  const isLoaded = new Promise((resolve) => frame.addEventListener('load', resolve));
  document.body.append(frame);
  await isLoaded;
  const [, token] = frame.contentDocument?.cookie.match(/__uus=([^;]*)/) ?? [];
  frame.remove();
  return token && atob(token);
}

// The 300 calls start together and share one pending authorization, hence one lookup. It is
// forgotten when it settles, so the later call asks again and makes two.
test('the files of a list are opened by one pair of calls, and by the cookie of their path', async () => {
  const urls = await Promise.all(Array.from({ length: 300 }, () => getStoredFileUrl(picture)));
  expect(new Set(urls)).toEqual(new Set([loadedFrom]));
  expect(lookups).toBe(1);
  expect(await readCookie()).toMatch(/^zqid=7&time=\d{10}$/);
  expect(document.cookie).not.toContain('__uus');

  await getStoredFileUrl(picture);
  expect(lookups).toBe(2);
});

// The whole hostname must match a storage host. A storage name in the path, as the start of a
// longer hostname or before an "@" doesn't count, and addresses without http or https are returned
// as they came.
test.each([
  'https://example.org/photos.example.org/1.jpg',
  'https://photos.example.org.evil.org/1.jpg',
  'https://photos.example.org@evil.org/1.jpg',
  'data:image/png;base64,',
  'assets/avatar.png',
  '',
])('no account is asked for "%s"', async (url) => {
  expect(await getStoredFileUrl(url)).toBe(url);
  expect(lookups).toBe(0);
});

test('the cookie goes with the account, also while files are asked for', async () => {
  const tell = (event: string) => phone.call('zq_account_plugin', event, {});
  const logOut = () => {
    account = null;
    return tell('onAccountLogoutSuccess');
  };
  // Both login and logout must clear the cookie, as it belongs to the account before. The login
  // runs first because logOut also removes the account.
  for (const change of [() => tell('onAccountLoginSuccess'), logOut]) {
    await getStoredFileUrl(picture);
    await change();
    expect(await readCookie()).toBeUndefined();
  }

  // Here the account logs out while the host is still encrypting. The caller gets its address all
  // the same, but the cookie made from "late" must not outlive the logout.
  account = { uid: '8' };
  phone.handle('jux_baseframework_plugin', () => {
    void logOut();
    return btoa('late');
  });
  expect(await getStoredFileUrl(picture)).toBe(loadedFrom);
  expect(await readCookie()).toBeUndefined();
});

test('a host that fails to encrypt fails the file, and the next one tries again', async () => {
  phone.handle('jux_baseframework_plugin', () => null);
  await expect(getStoredFileUrl(picture)).rejects.toThrow('encrypted nothing');
  // The host still encrypts nothing, but without an account there is nothing to encrypt, so this
  // call succeeds. It also shows that the failed authorization was not kept.
  account = null;
  expect(await getStoredFileUrl(picture)).toBe(loadedFrom);
});

test('the bytes of a file are fetched, an empty one has none', async () => {
  const fetch = vi.spyOn(window, 'fetch');
  fetch.mockResolvedValueOnce(new Response(new Uint8Array([1, 2])));
  expect(await AuthFileFetcher.loadAsync(picture)).toEqual(new Uint8Array([1, 2]));
  expect(String(fetch.mock.lastCall?.[0])).toBe(new URL(loadedFrom, location.origin).href);

  fetch.mockResolvedValueOnce(new Response(''));
  expect(await AuthFileFetcher.loadAsync(picture)).toBeUndefined();

  fetch.mockResolvedValueOnce(new Response('Gone', { status: 404 }));
  await expect(AuthFileFetcher.loadAsync(picture)).rejects.toThrow('404');
});
