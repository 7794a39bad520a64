import { rmSync } from 'node:fs';
import sharp from 'sharp';
import { expect, test } from 'vitest';
import { Pictures } from './pictures';
import { getTestPath } from './test_album';

test('a picture is made for those who wait for it, and kept for the others', async () => {
  const path = getTestPath('picture');
  const background = { r: 0, g: 0, b: 0, alpha: 0.5 };
  await sharp({ create: { width: 9, height: 9, channels: 4, background } })
    .png()
    .toFile(path);
  const pictures = new Pictures();
  const here = new AbortController().signal;
  const load = (width: number, signal = here) =>
    pictures.resize(path, { width }, signal, { uid: '' });

  const phones = [load(5), load(5), load(6), load(5), load(6, AbortSignal.abort())];
  const made = await Promise.allSettled(phones);
  const isMade = made.map(({ status }) => status === 'fulfilled');
  expect(isMade).toEqual([true, true, true, true, false]);
  rmSync(path);
  expect(await load(5)).toMatchObject({ type: 'image/webp' });
  await expect(load(7)).rejects.toThrow();
});
