/*
 * Two owners look at the same moment on two phones while one deletes photos in the viewer and the
 * other changes the moment through the server. The tiles of both timelines are compared by photo
 * id after each step, so a deletion that went by place instead of by photo would show. It ends
 * when the last photo takes the moment with it.
 */
import { randomUUID } from 'node:crypto';
import type { FrameLocator } from 'playwright';
import { expect, test } from 'vitest';
import { Owner } from './account';
import { choose } from './panel';
import { openPhone, press, pressAndHear, takePageErrors } from './phone';
import { finishMoment, publishMoments, uploadPhoto } from './publish_moments';

/** The ids of the photos, as the tiles of the timeline show them. */
async function readTiles(app: FrameLocator) {
  const pictures = app.locator('article [data-hero] img');
  const addresses = await pictures.evaluateAll((images) =>
    images.map((image) => image.getAttribute('src') ?? ''),
  );
  // Decoded first, so that an id is also found behind an escaped slash: files%2Fab12 gives ab12.
  return addresses.map((address) => /files\/([\w-]+)/.exec(decodeURIComponent(address))?.[1]);
}

async function openAlbum(owner: Owner, text: string) {
  const { phone, app } = await openPhone(owner);
  await app.getByText(text).waitFor();
  // Or the app asks for them just when there is something else to tap.
  await choose(phone, 'Notifications', 'Allowed');
  return { phone, app };
}

test('exactly what is in sight is deleted on both phones, while another one adds and moves photos', async () => {
  const [mother, grandma] = await Promise.all(
    ['13350000001', '13350000002'].map((number) => Owner.logIn(number)),
  );
  if (!mother || !grandma) throw new Error('Two phones are needed');
  const familyId = await mother.createFamily('小禾');
  await grandma.join(familyId, await mother.inviteByLink(familyId));
  const moment = { time: Date.now(), text: '会走路了', photos: 3 };
  const [momentId = ''] = await publishMoments(grandma, familyId, [moment]);
  const { phone, app } = await openAlbum(mother, moment.text);
  const { app: otherApp } = await openAlbum(grandma, moment.text);

  const expectTiles = async (photos: readonly (string | undefined)[]) => {
    await expect.poll(() => readTiles(app)).toEqual(photos);
    await expect.poll(() => readTiles(otherApp)).toEqual(photos);
  };
  // The card below has a menu, too, and an earlier viewer may be on its way out.
  const place = app.getByRole('heading', { name: /^\d\/\d$/ });
  const viewer = app.locator('[tabindex="-1"]:not([inert])').filter({ has: place });
  /** Deletes the photo in sight. */
  const remove = async (answer: string) => {
    await viewer.getByRole('button', { name: '更多' }).click();
    await press(app, '删除');
    // An answer with a slash is the place of the photo that comes into sight next. Other answers
    // are messages, listened for from the press on.
    if (answer.includes('/')) {
      await press(app, '确定');
      await app.getByRole('heading', { name: answer }).waitFor();
    } else await pressAndHear(app, '确定', answer);
  };
  const close = () => app.getByRole('button', { name: '关闭' }).last().click();

  await expect.poll(async () => (await readTiles(app)).length).toBe(3);
  const [, b, c] = await readTiles(app);
  await press(app, '照片1');
  // The indexes are old places: a, b, c becomes c, a, b, and the entry with a new id is a fourth
  // place still to be filled.
  const files = [{ index: 2 }, { index: 0 }, { index: 1 }, { client_id: randomUUID() }];
  await grandma.call('PATCH', `/1/vog/moment/edit?family_id=${familyId}&moment_id=${momentId}`, {
    content: { text: moment.text, files: files.map((file) => ({ src_file_type: 1, ...file })) },
  });
  const { fid: d } = await uploadPhoto(grandma, familyId, momentId);
  // Index 3 is that fourth place.
  await finishMoment(grandma, familyId, momentId, [{ index: 3, fid: d }]);
  // The viewer still has the old order.
  await remove('1/2');
  await close();
  await expectTiles([c, b, d]);

  await press(app, '照片2');
  await phone.route('**/api/**', (route) => route.abort());
  await remove('删除失败，请重试~');
  await phone.unrouteAll();
  // The aborted calls may leave errors of the network, but no others.
  for (const error of takePageErrors()) expect(error).toContain('net::ERR_');
  await expectTiles([c, b, d]);
  // The same photo again, b: the failure must have left it in sight. From c, b, d it leaves d as
  // 2/2.
  await remove('2/2');
  await close();
  await expectTiles([c, d]);

  await press(app, '照片2');
  await remove('1/1');
  await expectTiles([c]);
  // The viewer is still open on c, the last photo, so its deletion removes the whole moment and
  // gives a message instead of a place.
  await remove('记录删除成功');
  await expectTiles([]);
  await expect.poll(() => otherApp.getByText(moment.text).count()).toBe(0);
  expect(await app.getByText(moment.text).count()).toBe(0);
});
