import { afterEach, expect, test, vi } from 'vitest';
import { setting } from './setting';

afterEach(() => vi.unstubAllEnvs());

test('a setting that no .env file has fails by its name', () => {
  vi.stubEnv('VITE_REFERER', 'https://example.org/');
  expect(setting('VITE_REFERER')).toBe('https://example.org/');
  expect(() => setting('VITE_MISSING')).toThrow('VITE_MISSING');
});
