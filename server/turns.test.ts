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

test('whoever comes behind several busy accounts waits for one piece of each at most', async () => {
  const turns = new Turns(3);
  const begun: string[] = [];
  const work = [...'aaaabbbbccccd'].map((who) =>
    turns.take(who, async () => {
      begun.push(who);
    }),
  );
  await Promise.all(work);
  expect(begun.indexOf('d')).toBeLessThan(7);
});

test('the next one is found at once, also among thousands that wait', async () => {
  const turns = new Turns(3);
  const start = performance.now();
  const work = Array.from({ length: 20_000 }, (_, i) => turns.take(`${i % 5000}`, async () => {}));
  await Promise.all(work);
  expect(performance.now() - start).toBeLessThan(1000);
});

test('work that fails leaves its place to others', async () => {
  const turns = new Turns(3);
  for (let i = 0; i < 3; i += 1) {
    await expect(turns.take('a', () => Promise.reject('broken'))).rejects.toBe('broken');
  }
  expect(await turns.take('a', async () => 'done')).toBe('done');
});
