import { readdirSync, writeFileSync } from 'node:fs';
import { expect, onTestFinished, test, vi } from 'vitest';
import { Database } from './database';
import { Files } from './files';
import { getTestPath } from './test_album';

function openFiles(folder = getTestPath('files')) {
  const database = new Database(getTestPath('album.db'));
  onTestFinished(() => database.close());
  return { folder, database, files: new Files(folder, database) };
}

test('what is in a file is on the disk before anything names it, and goes once nothing does', async () => {
  const { folder, database, files } = openFiles();
  const add = (familyId?: string) => files.add({ type: 'image/png', familyId }, Buffer.from('a'));
  const [mine, others] = [add('1'), add('2')];

  expect(() =>
    database.transaction(() => {
      files.deleteOfFamily('1');
      throw new Error('This family stays');
    }),
  ).toThrow();
  expect(files.get(mine)).toMatchObject({ type: 'image/png', size: 1 });

  files.deleteOfFamily('1');
  expect(files.get(mine)).toBeUndefined();
  await expect.poll(() => readdirSync(folder)).toEqual([others]);

  vi.spyOn(database, 'run').mockImplementation(() => {
    throw new Error('The disk is full');
  });
  expect(() => add()).toThrow('The disk is full');
  expect(readdirSync(folder)).toEqual([others]);
});

test('what a crash has left goes at the next start', () => {
  const { folder, database, files } = openFiles();
  const kept = files.add({ type: 'image/png' }, Buffer.from('a'));
  writeFileSync(files.getPath('left'), 'a');
  new Files(folder, database);
  expect(readdirSync(folder)).toEqual([kept]);
});
