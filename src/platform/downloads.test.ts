import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { cdp } from 'vitest/browser';
import { type DownloadReport, downloads } from './downloads';
import { files } from './files';

const path = '/container/tmp/downloader/IMG_1.jpg';

let reports: DownloadReport[];

beforeEach(async () => {
  vi.spyOn(console, 'info').mockImplementation(() => {});
  reports = [];
  await files.write(path, 'old');
  return downloads.subscribe((report) => reports.push(report));
});

const start = (query: Record<string, string>) =>
  downloads.start(`/test?${new URLSearchParams(query)}`, path);
const getLast = () => reports.at(-1)?.state;

test('a file takes its place once it is whole, and goes only if that is asked for', async () => {
  const id = start({ body: '小禾' });
  expect(reports).toEqual([]);
  await expect.poll(getLast).toBe('complete');
  expect(reports[0]).toEqual({ id, state: 'running', progress: 0 });
  expect(await files.readText(path)).toBe('小禾');
  await downloads.stop(id);
  expect(await files.readText(path)).toBe('小禾');

  const next = start({ body: '小豆' });
  await expect.poll(() => reports.filter(({ state }) => state === 'complete')).toHaveLength(2);
  await downloads.stop(next, { deletesFile: true });
  expect(await files.readText(path)).toBeUndefined();
});

test('one that is stopped halfway says no more, and leaves what was there before', async () => {
  // It would not be whole for long.
  const id = start({ body: '小禾', pause: '25000' });
  const waiting = start({ body: '小豆' });
  await expect.poll(getLast).toBe('running');
  await Promise.all([waiting, id].map((each) => downloads.stop(each, { deletesFile: true })));
  expect(await files.readText(path)).toBe('old');
  expect(new Set(reports.map(({ state }) => state))).toEqual(new Set(['running']));
});

test('one fails for which the server has no file, or the phone no room', async () => {
  start({ body: 'gone', status: '404' });
  await expect.poll(getLast).toBe('failed');

  const { origin } = location;
  const { usage = 0 } = await navigator.storage.estimate();
  const setQuota = async (quotaSize?: number) => {
    await cdp().send('Storage.overrideQuotaForOrigin', { origin, quotaSize });
  };
  await setQuota(usage + 100_000);
  onTestFinished(() => setQuota());
  reports = [];
  const large = URL.createObjectURL(new Blob([new Uint8Array(8_000_000)]));
  downloads.start(large, path);
  await expect.poll(getLast).toBe('failed');
  expect(await files.readText(path)).toBe('old');
});

test('one for which nothing arrives any more has failed after 15 seconds', async () => {
  start({ body: '小禾', pause: '25000' });
  await expect.poll(getLast).toBe('failed');
});
