import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { choose, logIn, openPage, setDetectionTime, setMediaCount } from './panel';
import { load, openPhone, press, pressAndHear, takePageErrors } from './phone';

type BackupSteps = typeof import('./backup_steps');
type FamilySteps = typeof import('./family_steps');
type MediaSteps = typeof import('./media_steps');
type ScanSteps = typeof import('./scan_steps');

const uploads = '**/file/upload/pre?*';
const calls = '**/api/**';

const openQueuePage = (phone: Page, familyId: string) =>
  openPage(phone, '/flarn/uploadQueuePage', {
    familyItem: JSON.stringify({ family_id: familyId }),
  });

/** How many files the phone's list of uploads has in each state. */
async function countUploads(phone: Page) {
  const list = phone
    .locator('details')
    .filter({ has: phone.getByText('Uploads', { exact: true }) });
  const rows = await list.getByRole('listitem').allTextContents();
  const count = (state: string) => rows.filter((row) => row.slice(8).startsWith(state)).length;
  return { done: count('done'), failed: count('failed'), all: rows.length };
}

test('the queue page tells the truth about a backup, whatever becomes of that', async () => {
  const { phone, app } = await openPhone();
  await setMediaCount(phone, 16);
  await setDetectionTime(phone, 100);
  await logIn(phone, '13910000008');
  await choose(phone, 'Photos', 'Allowed');
  await press(app, '同意');
  const families = await load<FamilySteps>(app, 'family_steps.ts');
  const familyId = await families.evaluate((user) => user.createFamily('小米'));
  await phone.reload();
  await phone.getByText('Uploads', { exact: true }).click();
  const backup = await load<BackupSteps>(app, 'backup_steps.ts');
  const scan = await load<ScanSteps>(app, 'scan_steps.ts');
  await expect.poll(() => backup.evaluate((user) => user.getFamilyIds())).toEqual([familyId]);

  const page = app.getByRole('main').last();
  const waitFor = (words: string) => page.getByText(words).first().waitFor();
  const getCount = (words: string) => page.getByText(words, { exact: true }).count();
  const getUploads = () => countUploads(phone);
  const publish = async (medias: readonly object[]) => {
    for (const media of medias) {
      const args = [familyId, [media]] as const;
      await backup.evaluate((user, [id, medias]) => user.publish(id, medias), args);
    }
  };

  // A scan without a network.
  await choose(phone, 'Network', 'None');
  await phone.route(calls, (route) => route.abort());
  await openQueuePage(phone, familyId);
  await app.getByRole('heading', { name: '备份队列' }).waitFor();
  await Promise.all([waitFor('智能扫描中...'), scan.evaluate((user) => user.startScan())]);
  await waitFor('等待网络连接...');
  await expect.poll(() => getCount('等待备份')).toBe(2);
  await expect.poll(getUploads).toEqual({ done: 0, failed: 0, all: 0 });
  await phone.unroute(calls);
  for (const error of takePageErrors()) expect(error).toContain('net::ERR_FAILED');
  await choose(phone, 'Network', 'Wi-Fi');
  await waitFor('2条记录已备份');
  const [photos = 0, videos = 0] =
    (await page.getByText('其中有').innerText()).match(/\d+/g)?.map(Number) ?? [];
  const first = photos + 2 * videos;
  await expect.poll(getUploads).toEqual({ done: first, failed: 0, all: first });

  // The Wi-Fi gets lost, and the user lets the rest use the mobile network.
  await setMediaCount(phone, 60);
  const gallery = await load<MediaSteps>(app, 'media_steps.ts');
  const medias = (await gallery.evaluate((user) => user.findMedias(1, 60))).slice(20);
  await phone.route(uploads, () => {});
  await publish(medias.splice(0, 3));
  await waitFor('正在备份中...');
  await choose(phone, 'Network', 'Mobile');
  await waitFor('等待WiFi...');
  await expect.poll(() => getCount('等待备份')).toBe(3);
  await expect.poll(getUploads).toEqual({ done: first, failed: 0, all: first + 3 });
  await phone.unroute(uploads);
  await press(app, '流量备份');
  await app.getByRole('dialog').getByRole('button', { name: '流量备份' }).click();
  await waitFor('3条记录已备份');
  await expect.poll(getUploads).toEqual({ done: first + 3, failed: 0, all: first + 3 });
  await choose(phone, 'Network', 'Wi-Fi');

  // Files fail. One is tried again, and then all.
  const refuse = () => phone.route(uploads, (route) => route.fulfill({ status: 500 }));
  await refuse();
  await publish(medias.splice(0, 3));
  await waitFor('3条记录备份失败');
  await expect.poll(() => getCount('备份失败，点击重试')).toBe(3);
  await expect.poll(getUploads).toMatchObject({ failed: 3 });
  await phone.unroute(uploads);
  await page.getByRole('button', { name: '备份失败，点击重试' }).first().click();
  await waitFor('2条记录备份失败');
  await expect.poll(() => getCount('备份失败，点击重试')).toBe(2);
  await expect.poll(() => page.getByRole('progressbar').getAttribute('aria-valuenow')).toBe('33');
  await expect.poll(getUploads).toMatchObject({ done: first + 4, failed: 2 });
  await press(app, '重试');
  await waitFor('3条记录已备份');
  await waitFor('没有等待备份的记录啦');
  await expect.poll(getUploads).toMatchObject({ done: first + 6, failed: 0 });

  // A failed backup is stopped, at first without the server.
  await refuse();
  await publish(medias.splice(0, 2));
  await waitFor('2条记录备份失败');
  await phone.route(calls, (route) => route.abort());
  await press(app, '停止备份');
  await pressAndHear(app, '确定', '暂时无法停止备份');
  expect(await getCount('备份失败，点击重试')).toBe(2);
  await expect.poll(getUploads).toMatchObject({ failed: 2 });
  await phone.unroute(calls);
  await press(app, '停止备份');
  await press(app, '确定');
  await waitFor('没有等待备份的记录啦');
  await expect.poll(getUploads).toMatchObject({ done: first + 6, failed: 0 });
  for (const error of takePageErrors()) expect(error).toMatch(/500|net::ERR_FAILED/);
});
