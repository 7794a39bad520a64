import { expect, onTestFinished, test } from 'vitest';
import { cdp } from 'vitest/browser';
import { openTestPage } from './test_page';

const create = 'CREATE TABLE moment (id INTEGER PRIMARY KEY AUTOINCREMENT, time DOUBLE, text TEXT)';
const insert = 'INSERT INTO moment (text) VALUES (?)';

/** A page of its own, since only one at a time has the databases. */
const openPage = () => openTestPage<typeof import('./database')>('./database.ts');

/** The name of a database that nobody has opened yet. */
const getNewName = () => crypto.randomUUID();

test('a batch gives the ids of its new rows, which are there when the app starts again', async () => {
  const name = getNewName();
  const first = await openPage();
  const database = await first.page.openDatabase(name, create);
  const statements = [
    { sql: 'INSERT INTO moment (time, text) VALUES (?, ?)', values: [1.5, '小禾'] },
    { sql: 'UPDATE moment SET time = ?', values: [2.5] },
    { sql: insert, values: [null] },
    { sql: 'DELETE FROM moment WHERE id = 2' },
    { sql: insert, values: ['小苗'] },
  ];
  expect(await database.batch(statements)).toEqual([1, 2, 3]);
  expect(await database.run('UPDATE moment SET time = 3 WHERE text = ?', ['小苗'])).toBeUndefined();
  expect(await database.run(insert, ['小禾苗'])).toBe(4);
  first.close();

  const next = await openPage();
  const reopened = await next.page.openDatabase(name, create);
  expect(await reopened.all('SELECT * FROM moment WHERE id < ?', [4])).toEqual([
    { id: 1, time: 2.5, text: '小禾' },
    { id: 3, time: 3, text: '小苗' },
  ]);
});

test('what an older app has stored is changed once', async () => {
  const name = getNewName();
  const schema = [create, 'ALTER TABLE moment ADD COLUMN uid TEXT'];
  for (const steps of [schema.slice(0, 1), schema, schema]) {
    const { page, close } = await openPage();
    const database = await page.openDatabase(name, ...steps);
    await database.run(insert, ['小禾']);
    close();
  }
  const { page } = await openPage();
  const database = await page.openDatabase(name, ...schema);
  expect(await database.all('SELECT uid FROM moment')).toEqual(Array(3).fill({ uid: null }));
});

test('no name leads to the database of another one', async () => {
  const name = getNewName();
  const names = ['', '/', '?', '#', '%2F', '/../x', '.db', '-journal', ' '].map(
    (end) => name + end,
  );
  const { page } = await openPage();
  const getRows = async (name: string) => {
    const database = await page.openDatabase(name, create);
    await database.run(insert, [name]);
    return database.all('SELECT text FROM moment');
  };
  const rows = await Promise.all(names.map(getRows));
  expect(rows).toEqual(names.map((text) => [{ text }]));
});

test('a page that is killed in the middle of a batch leaves the old rows', async () => {
  const name = getNewName();
  const { page, close } = await openPage();
  const database = await page.openDatabase(name, create);
  const old = Array(100).fill('old'.repeat(1000));
  await database.batch(old.map((text) => ({ sql: insert, values: [text] })));
  // So small that the changes get into the file before the batch is over, which it never is.
  await database.all('PRAGMA cache_size = 1');
  const getUsage = async () => (await navigator.storage.estimate()).usage ?? 0;
  const usage = await getUsage();
  void database.batch([
    { sql: 'UPDATE moment SET text = ?', values: ['new'.repeat(3000)] },
    {
      sql: 'WITH endless (n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM endless) SELECT max(n) FROM endless',
    },
  ]);
  await expect.poll(getUsage).toBeGreaterThan(usage + 500_000);
  close();

  const next = await openPage();
  const reopened = await next.page.openDatabase(name, create);
  const rows = await reopened.all<{ text: string }>('SELECT text FROM moment');
  expect(rows.map(({ text }) => text)).toEqual(old);
});

test('a write on a full disk fails and leaves the old rows', async () => {
  const { page } = await openPage();
  const database = await page.openDatabase(getNewName(), create);
  await database.run(insert, ['old']);
  const { origin } = location;
  const { usage = 0 } = await navigator.storage.estimate();
  const setQuota = async (quotaSize?: number) => {
    await cdp().send('Storage.overrideQuotaForOrigin', { origin, quotaSize });
  };
  await setQuota(usage + 1_000_000);
  onTestFinished(() => setQuota());
  const big = { sql: insert, values: ['x'.repeat(100_000)] };
  const change = { sql: 'UPDATE moment SET text = ?', values: ['new'] };
  await expect(database.batch([change, ...Array(100).fill(big)])).rejects.toThrow('disk I/O error');
  expect(await database.all('SELECT text FROM moment')).toEqual([{ text: 'old' }]);

  await setQuota();
  await database.batch([change, big]);
  expect(await database.all('SELECT id FROM moment WHERE text = ?', ['new'])).toHaveLength(1);
});

test('what could not be loaded is loaded for the next call', async () => {
  const { page } = await openPage();
  const { Worker } = page;
  page.Worker = class extends Worker {
    constructor() {
      super('/missing.js', { type: 'module' });
      page.Worker = Worker;
    }
  };
  const name = getNewName();
  await expect(page.openDatabase(name, create)).rejects.toThrow('can not be loaded');
  const database = await page.openDatabase(name, create);
  expect(await database.all('SELECT * FROM moment')).toEqual([]);
});
