import { expect, onTestFinished, test } from 'vitest';
import { cdp } from 'vitest/browser';
import { device } from './device';
import { files, openFile } from './files';
import type { Draft } from './files_writer';
import { folders } from './folders';
import { HostFile } from './host_file';
import { connectTestHost } from './test_host';
import { openTestPage } from './test_page';
import { connectWorker } from './worker_calls';

const path = `${folders.documents}/feed/1.json`;

const openPage = () => openTestPage<typeof import('./files')>('./files.ts');

async function getDrafts() {
  const root = await navigator.storage.getDirectory();
  const drafts = await root.getDirectoryHandle('.drafts', { create: true });
  const names: string[] = [];
  for await (const name of drafts.keys()) names.push(name);
  return names;
}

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

test('a browser that moves no files writes them too, and one that was never filled is none', async () => {
  const write = connectWorker<Draft, void>(() => {
    const code = `
      FileSystemFileHandle.prototype.move = async () => {
        throw new DOMException('Refused', 'NotAllowedError');
      };
      import('${new URL('./files_writer.ts', import.meta.url)}');`;
    return new Worker(URL.createObjectURL(new Blob([code], { type: 'text/javascript' })));
  });
  const content = new Blob(['小禾']);
  await files.delete(path);
  // The app was killed while the browser wrote.
  const piece = `${path}.crswap`;
  await files.write(piece, '小');
  await write({ path, content });
  expect(await files.readText(path)).toBe('小禾');
  expect(await files.readText(piece)).toBeUndefined();
  expect(await getDrafts()).toEqual([]);

  // The app was killed before that.
  await write({ path, content: new Blob() });
  expect(await files.readText(path)).toBeUndefined();
  await expect(files.open(path)).rejects.toThrow();
});

test('the host has the files of the phone, and the page its own and those that were put there', async () => {
  const asked: string[] = [];
  connectTestHost().handle('host', (_method, args) => {
    const { path } = args as { path: string };
    asked.push(path);
    return path.endsWith('1.jpg') ? `https://host.test${path}` : '';
  });
  const card = '/storage/1A2B-3C4D/DCIM';
  await files.write(`${card}/2.jpg`, 'drawn');
  await files.write(path, 'own');
  expect(await openFile(`${card}/1.jpg`)).toEqual(
    new HostFile(`${card}/1.jpg`, `https://host.test${card}/1.jpg`),
  );
  expect(await openFile(`${card}/2.jpg`)).toBeInstanceOf(File);
  await expect(openFile(`${card}/3.jpg`)).rejects.toThrow();
  expect(await openFile(path)).toBeInstanceOf(File);

  device.change({ os: 'ios' });
  onTestFinished(() => device.change({ os: 'android' }));
  const copy = '/container/Library/Caches/brennTemp/1.jpg';
  expect(await openFile(copy)).toBeInstanceOf(HostFile);
  expect(asked).toEqual([...[1, 2, 3].map((name) => `${card}/${name}.jpg`), copy]);
});
