import { expect, test, vi } from 'vitest';
import { loadCode } from './load_code';

test('a module that could not be preloaded is fetched before it is imported again', async () => {
  const preload = document.createElement('link');
  preload.rel = 'modulepreload';
  preload.href = '/page.js';
  document.head.append(preload);
  const fetched: unknown[] = [];
  vi.spyOn(window, 'fetch').mockImplementation(async (url) => {
    fetched.push(url);
    return new Response();
  });
  // As WebKit does.
  const load = async () => {
    if (!fetched.includes(preload.href)) throw new TypeError('Importing a module script failed.');
    return 'page';
  };
  expect(await loadCode(load)).toBe('page');
  preload.remove();
});
