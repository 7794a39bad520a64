import { expect, onTestFinished, test } from 'vitest';
import { cdp } from 'vitest/browser';
import { files } from './files';
import { folders } from './folders';
import { connectTestHost } from './test_host';
import { openTestPage } from './test_page';

const path = `${folders.documents}/feed/1.json`;

const openPage = () => openTestPage<typeof import('./files')>('./files.ts');

test('steps on one file run in the order in which they were asked for', async () => {
  const steps = [
    files.delete(path),
    files.readText(path),
    files.write(path, '禾苗'),
    files.write(path, new Blob(['小禾'])),
    files.readText(path),
    files.write(path, new Uint8Array([0x61])),
    files.readText(path),
    files.delete(path),
    files.delete(path),
    files.readText(path),
  ];
  const results = await Promise.all(steps);
  expect([1, 4, 6, 9].map((index) => results[index])).toEqual([undefined, '小禾', 'a', undefined]);
  await expect(files.open(path)).rejects.toThrow();
});

test('a page that ends while it writes leaves the old content, and nothing else for long', async () => {
  const getDrafts = async () => {
    const root = await navigator.storage.getDirectory();
    const drafts = await root.getDirectoryHandle('.drafts', { create: true });
    const names: string[] = [];
    for await (const name of drafts.keys()) names.push(name);
    return names;
  };
  await files.write(path, 'old');
  const { page, close } = await openPage();
  void page.files.write(path, new Blob(Array(64).fill(new Uint8Array(1024 * 1024))));
  await expect.poll(getDrafts, { interval: 1 }).toHaveLength(1);
  close();
  expect(await files.readText(path)).toBe('old');

  await expect
    .poll(async () => {
      const next = await openPage();
      await next.page.files.write(path, 'new');
      next.close();
      return getDrafts();
    })
    .toEqual([]);
});

test('a write on a full disk fails and leaves the old content', async () => {
  await files.write(path, 'old');
  const { origin } = location;
  const { usage = 0 } = await navigator.storage.estimate();
  const setQuota = async (quotaSize?: number) => {
    await cdp().send('Storage.overrideQuotaForOrigin', { origin, quotaSize });
  };
  await setQuota(usage + 1_000_000);
  onTestFinished(() => setQuota());
  await expect(files.write(path, new Uint8Array(8_000_000))).rejects.toThrow(path);
  expect(await files.readText(path)).toBe('old');
});

test('the phone brings the files of its gallery', async () => {
  const photo = `${folders.external}/DCIM/Camera/1.jpg`;
  await files.delete(photo);
  connectTestHost().handle('host', async (_method, args) => {
    const isThere = (args as { path: string }).path === photo;
    if (isThere) await files.write(photo, 'drawn');
    return isThere;
  });
  expect(await (await files.open(photo)).text()).toBe('drawn');
  await expect(files.open(`${photo}.gone`)).rejects.toThrow();
});
