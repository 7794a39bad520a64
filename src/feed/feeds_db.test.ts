/*
 * Checks how `FeedsDB` keeps memory and file in step when calls overlap, and what is left after a
 * failed read or write. All tests share the one `FeedsDB`, which remembers the lists it has read,
 * so each test uses a list id of its own.
 */
import { expect, test, vi } from 'vitest';
import { files } from '../platform/files';
import { folders } from '../platform/folders';
import { takeErrors } from '../platform/test_errors';
import { BaseItem } from './base_item';
import { FeedsDB } from './feeds_db';

const path = (listId: string) => `${folders.documents}/feed/${listId}.json`;
/**
 * One item per letter: 'abc' gives the ids a, b and c.
 */
const create = (ids: string) => [...ids].map((id) => BaseItem.of({ id }));
const show = (items: readonly BaseItem[]) => items.map(({ id }) => id).join('');

async function readFile(listId: string) {
  const text = await files.readText(path(listId));
  return text && show(JSON.parse(text).items);
}

test('items of a list that is not open change in memory and in the file, which is read once', async () => {
  await files.write(path('1'), JSON.stringify({ items: create('abc') }));
  const read = vi.spyOn(files, 'readText');
  // Both calls start before the file is read and share that read. The second change gets the first
  // one's result: abc, abcd, acd.
  await Promise.all([
    FeedsDB.changeItems('1', (items) => [...items, ...create('d')]),
    FeedsDB.changeItems('1', (items) => items.filter(({ id }) => id !== 'b')),
  ]);
  // Has to come before `readFile`, which calls `readText` itself.
  expect(read).toHaveBeenCalledOnce();
  expect(show(await FeedsDB.findBaseItemsById('1'))).toBe('acd');
  expect(await readFile('1')).toBe('acd');

  await FeedsDB.deleteAllById('1');
  expect(await FeedsDB.findBaseItemsById('1')).toEqual([]);
  expect(await readFile('1')).toBeUndefined();
});

test('of what is saved during a write only the last is written', async () => {
  const write = vi.spyOn(files, 'write');
  await Promise.all(['a', 'b', '', 'c'].map((ids) => FeedsDB.saveToLocalData('2', create(ids))));
  expect(await readFile('2')).toBe('c');
  // 'a' is already being written when the others arrive; 'b' and '' are passed over for 'c'.
  expect(write).toHaveBeenCalledTimes(2);
  // Saving an empty list last leaves no file.
  await Promise.all(['a', ''].map((ids) => FeedsDB.saveToLocalData('2', create(ids))));
  expect(await readFile('2')).toBeUndefined();
});

test('a failed write leaves no old list, and one that can not be read is empty', async () => {
  // Valid JSON, but the id is a number.
  await files.write(path('3'), '{"items":[{"id":1}]}');
  expect(await FeedsDB.findBaseItemsById('3')).toEqual([]);
  expect(takeErrors()).toHaveLength(1);

  const failure = new Error('The disk is full');
  vi.spyOn(files, 'write').mockRejectedValue(failure);
  await FeedsDB.saveToLocalData('3', create('a'));
  expect(takeErrors()).toEqual([failure]);
  // The file written at the start of the test is gone as well, so the next start can't show
  // outdated items.
  expect(await readFile('3')).toBeUndefined();
});
