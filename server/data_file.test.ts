import { mkdirSync, readdirSync, readFileSync, rmdirSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { DataFile } from './data_file';
import { getTestPath } from './test_album';

afterEach(() => {
  vi.useRealTimers();
});

test('what changes is in the file soon after, and at the latest when it is closed', async () => {
  const path = getTestPath('new/album.json');
  const data = new DataFile(path);
  const kids = data.table<{ name: string }>('kids').set('1', { name: '小米' });
  await vi.waitFor(() => expect(readFileSync(path, 'utf8')).toContain('小米'));
  kids.set('2', { name: '大米' }).delete('1');
  data.close();

  const later = new DataFile(path);
  expect([...later.table('kids')]).toEqual([['2', { name: '大米' }]]);
  later.close();
});

test.each<[string, (data: DataFile) => void]>([
  ['a while later', () => vi.advanceTimersByTime(10_000)],
  ['when the file is closed', (data) => data.close()],
])('what could not be written is tried again %s', (_, tryAgain) => {
  vi.useFakeTimers();
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const path = getTestPath('album.json');
  const data = new DataFile(path);
  onTestFinished(() => data.close());

  mkdirSync(path);
  data.table<string>('kids').set('1', '小米');
  vi.advanceTimersByTime(1000);
  expect(error).toHaveBeenCalledOnce();
  rmdirSync(path);
  tryAgain(data);
  expect(readFileSync(path, 'utf8')).toContain('小米');
});

test('what can not be opened stays where it is, and the server does not start', () => {
  const path = getTestPath('album.json');
  mkdirSync(path);
  expect(() => new DataFile(path)).toThrow(path);
  expect(readdirSync(dirname(path))).toEqual(['album.json']);
});

test.each(['{"kids":[["1"', '{"kids":1}', ''])(
  'a file that can not be read is kept: %s',
  (text) => {
    const error = vi.spyOn(console, 'error').mockImplementation(() => {});
    const path = getTestPath('album.json');
    writeFileSync(path, text);
    const data = new DataFile(path);
    data.table<string>('kids').set('1', '小米');
    data.close();

    const kept = readdirSync(dirname(path)).filter((name) => name !== 'album.json');
    expect(kept).toHaveLength(1);
    expect(readFileSync(`${dirname(path)}/${kept}`, 'utf8')).toBe(text);
    expect(error).toHaveBeenCalledWith(expect.stringContaining(`${kept}`), expect.any(Error));
    expect(readFileSync(path, 'utf8')).toContain('小米');
  },
);
