import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { expect, test, vi } from 'vitest';
import { DataFile } from './data_file';
import { getTestPath } from './test_album';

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
