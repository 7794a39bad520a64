import type { FrameLocator } from 'playwright';
import { expect, test } from 'vitest';
import { Owner } from './account';
import { openPhone, press, takePageErrors } from './phone';
import { publishMoments } from './publish_moments';

const day = 86_400_000;

/** A mother's phone with the page of what a grandmother has published long after its date. */
async function openHistory(phoneNumbers: [string, string], photos: number) {
  const [mother, grandma] = await Promise.all(phoneNumbers.map((number) => Owner.logIn(number)));
  if (!mother || !grandma) throw new Error('Two phones are needed');
  const familyId = await mother.createFamily('小禾');
  await grandma.join(familyId, await mother.inviteByLink(familyId));
  const moment = { time: Date.now() - 9 * day, text: '九天前', photos };
  const [momentId = ''] = await publishMoments(grandma, familyId, [moment]);
  const { phone, app } = await openPhone(mother);
  await app.getByRole('tab', { name: '小禾' }).waitFor();
  // Or the app asks for them just when there is something else to tap.
  await phone.getByRole('group', { name: 'Notifications' }).getByText('Allowed').click();
  const path = phone.getByRole('textbox', { name: 'Page', exact: true });
  await path.fill(`/flarn/momentGalleryPage?family_id=${familyId}`);
  await press(phone, 'Open page');
  await app.getByText('没有更多数据了!').waitFor();
  return { grandma, familyId, momentId, phone, app };
}

/** What lies on the page in sight. */
const inSight = ':not([data-offstage] *)';

/** The ids of the photos, as their tiles show them. */
async function readTiles(app: FrameLocator, count: number) {
  const pictures = app.locator(`[data-hero]${inSight} img`);
  await expect.poll(() => pictures.count()).toBe(count);
  const addresses = await pictures.evaluateAll((images) =>
    images.map((image) => image.getAttribute('src') ?? ''),
  );
  return addresses.map((address) => /files\/([\w-]+)/.exec(decodeURIComponent(address))?.[1] ?? '');
}

/** Opens a photo, deletes it in the viewer and waits for what the app shows then. */
async function deletePhoto(app: FrameLocator, place: number, answer: string) {
  await press(app, `照片${place}`);
  await press(app, '更多');
  await press(app, '删除');
  await press(app, '确定');
  await app.getByText(answer, { exact: true }).waitFor();
}

test('exactly what is in sight is deleted, while another phone moves photos', async () => {
  const { grandma, familyId, momentId, app, phone } = await openHistory(
    ['13350000001', '13350000002'],
    6,
  );
  const [a, b, c, d, e, f] = await readTiles(app, 6);
  const moved = [f, a, b, c, d, e].map((fid, place) => ({
    index: (place + 5) % 6,
    src_file_type: 1,
    fid,
    format: 'image/jpeg',
    width: 800,
    height: 600,
  }));
  await grandma.call('PATCH', `/1/vog/moment/edit?family_id=${familyId}&moment_id=${momentId}`, {
    moment_time: Date.now() - 9 * day,
    content: { text: '九天前', files: moved },
  });

  // The mother's phone still shows the old order.
  await deletePhoto(app, 5, '5/5');
  await press(app, '关闭');
  expect(await readTiles(app, 5)).toEqual([f, a, b, c, d]);

  await phone.route('**/api/**', (route) => route.abort());
  await deletePhoto(app, 1, '删除失败，请重试~');
  await press(app, '关闭');
  await phone.unrouteAll();
  for (const error of takePageErrors()) expect(error).toContain('net::ERR_');
  await deletePhoto(app, 1, '1/4');
  await press(app, '关闭');
  await deletePhoto(app, 2, '2/3');
  await press(app, '关闭');
  expect(await readTiles(app, 3)).toEqual([a, c, d]);

  await deletePhoto(app, 3, '2/2');
  await press(app, '关闭');
  await deletePhoto(app, 2, '1/1');
  await press(app, '更多');
  await press(app, '删除');
  await press(app, '确定');
  await app.getByText('记录删除成功').waitFor();
  await expect.poll(() => app.locator(`article${inSight}`).count()).toBe(0);
}, 60_000);
