import { execFile } from 'node:child_process';
import { once } from 'node:events';
import { expect, onTestFinished, test, vi } from 'vitest';
import { Database } from './database';
import { getTestPath } from './test_album';

function openDatabase(path = getTestPath('album.db')) {
  const database = new Database(path);
  onTestFinished(() => database.close());
  const add = (id: string, uid = '') =>
    database.run('INSERT INTO links (other_id, uid) VALUES (?, ?)', id, uid);
  const list = () =>
    database.all<{ id: string }>('SELECT other_id AS id FROM links').map(({ id }) => id);
  return { database, add, list };
}

test.each([
  ['the disk is full', ({ add }: ReturnType<typeof openDatabase>) => add('c', 'c'.repeat(1e6))],
  ['a row is there already', ({ add }) => add('a')],
  ['a text would be cut', ({ add }) => add('c\0d')],
  ['a part of it fails', ({ database }) => database.transaction(() => expect.fail())],
])('nothing of a transaction is kept when %s, even if nobody minds', (_, fail) => {
  const opened = openDatabase();
  const { database, add, list } = opened;
  add('a');
  database.get('PRAGMA max_page_count = 100');
  const change = () =>
    database.transaction(() => {
      add('b');
      expect(() => fail(opened)).toThrow();
      // A full disk has ended the transaction, and this would be kept alone.
      try {
        add('d');
      } catch {}
    });
  expect(change).toThrow();
  expect(list()).toEqual(['a']);
  database.transaction(() => add('e'));
  expect(list()).toEqual(['a', 'e']);
});

test('steps follow only what is kept, and one that fails neither undoes it nor stops the next', async () => {
  const report = vi.spyOn(console, 'error').mockReturnValue();
  const { database, add, list } = openDatabase();
  const heard: string[][] = [];
  const follow = () => heard.push(list());
  expect(() =>
    database.transaction(() => {
      database.afterCommit(follow);
      throw new Error('Refused');
    }),
  ).toThrow('Refused');
  database.transaction(() => {
    database.afterCommit(() => Promise.reject('late'));
    database.afterCommit(() => expect.fail());
    database.afterCommit(follow);
    add('a');
    expect(heard).toEqual([]);
  });
  expect(heard).toEqual([['a']]);
  await expect.poll(() => report).toHaveBeenCalledTimes(2);
});

test('a change waits for that of another server, and both are there', async () => {
  const path = getTestPath('album.db');
  const { add, list } = openDatabase(path);
  const other = execFile(process.execPath, [
    '--eval',
    `const file = new (require('libsql'))(process.argv[1]);
    file.exec("BEGIN IMMEDIATE; INSERT INTO links VALUES ('a', '')");
    console.log('writing');
    setTimeout(() => file.exec('COMMIT'), 300);`,
    path,
  ]);
  await once(other.stdout ?? other, 'data');
  add('b');
  expect(list()).toEqual(['a', 'b']);
});

test('a request that comes after the end fails, and the process lives on', () => {
  const { database, add, list } = openDatabase();
  add('a');
  database.close();
  expect(() => add('b')).toThrow();
  expect(() => database.transaction(list)).toThrow();
});
