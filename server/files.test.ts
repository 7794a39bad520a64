import { readdirSync } from 'node:fs';
import { basename, dirname } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { DataFile } from './data_file';
import { Files } from './files';
import { getTestPath } from './test_album';

test('a file is found by the id that was given out, and by no path, until it is deleted', async () => {
  const data = new DataFile(getTestPath('album.json'));
  onTestFinished(() => data.close());
  const folder = dirname(getTestPath('1'));
  const files = new Files(folder, data);

  const id = files.add({ type: 'image/png' }, Buffer.from('a'));
  expect(await files.open(id)?.content.toArray()).toEqual([Buffer.from('a')]);
  const path = `../${basename(folder)}/${id}`;
  expect(files.open(path)).toBeUndefined();
  files.delete(path);
  expect(readdirSync(folder)).toEqual([id]);

  files.delete(id);
  expect(files.open(id)).toBeUndefined();
  expect(readdirSync(folder)).toEqual([id]);
  data.close();
  expect(readdirSync(folder)).toEqual([]);
});
