import { expect, test } from 'vitest';
import { Turns } from './turns';

test('one account keeps nobody else waiting, however much it asks for', async () => {
  const turns = new Turns(3);
  const begun: string[] = [];
  const ends: (() => void)[] = [];
  for (const who of ['a', 'a', 'a', 'a', 'b', 'b', 'c']) {
    void turns.take(who, async () => {
      begun.push(who);
      await new Promise<void>((end) => ends.push(end));
    });
  }
  await expect.poll(() => begun).toEqual(['a', 'a', 'b']);
  ends[0]?.();
  await expect.poll(() => begun).toEqual(['a', 'a', 'b', 'c']);
  ends[1]?.();
  await expect.poll(() => begun).toEqual(['a', 'a', 'b', 'c', 'a']);
});

test('work that fails leaves its place to others', async () => {
  const turns = new Turns(3);
  for (let i = 0; i < 3; i += 1) {
    await expect(turns.take('a', () => Promise.reject('broken'))).rejects.toBe('broken');
  }
  expect(await turns.take('a', async () => 'done')).toBe('done');
});
