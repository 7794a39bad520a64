/*
 * Two phones share one family while the test switches the mother's network and breaks her upload
 * calls. The first part publishes moments in families a and b and follows each queue through
 * waitFor. The last part lets both phones change one unfinished moment and compares the stored
 * files with hashes taken at the start. Photos come from one shared list that take shortens, so
 * the order of the calls decides which photo lands where.
 */
import type { JSHandle } from 'playwright';
import { expect, test } from 'vitest';
import { MomentQueueActiveState, SwitchCode } from '../src/moments/queue/queue_state';
import { listMoments } from '../tools/soak_backup/list_moments';
import { choose, openReadyPhone } from './panel';
import { load, takePageErrors } from './phone';

type Steps = typeof import('./backup_steps');
type MediaSteps = typeof import('./media_steps');
type FamilySteps = typeof import('./family_steps');

const { waitFailConfirm: failed, finished } = MomentQueueActiveState;
const { mobileNetwork: waitsForWifi } = SwitchCode;

test('backups wait, fail, go on and stop, and two phones change a moment that is still uploading', async () => {
  async function openPhoneOf(phoneNumber: string) {
    const { phone, app } = await openReadyPhone(phoneNumber);
    return { phone, app, user: await load<FamilySteps>(app, 'family_steps.ts') };
  }
  const [mother, father] = await Promise.all([
    openPhoneOf('13700000031'),
    openPhoneOf('13700000032'),
  ]);
  const [a = '', b = ''] = await mother.user.evaluate(async (user) => [
    await user.createFamily('小米'),
    await user.createFamily('豆豆'),
  ]);
  const code = await mother.user.evaluate((user, id) => user.inviteByCode(id), a);
  await father.user.evaluate((user, [id, code]) => user.joinAsFather(id, code), [a, code] as const);
  const gallery = await load<MediaSteps>(mother.app, 'media_steps.ts');
  const photos = await gallery.evaluate((user) => user.findMedias(1, 20));
  const videos = await gallery.evaluate((user) => user.findMedias(3, 1));
  const hashes = await gallery.evaluate((user, medias) => user.hashFiles(medias), photos);
  // Removes what it returns, so no photo is handed out twice. The steps below use 2+1, 1+1, 1+1+1,
  // 2, 3, 1 and 1 of the photos.
  const take = (count: number) => photos.splice(0, count);

  // Handles into a page die when it reloads. Photos and hashes are therefore fetched before this,
  // and the backup steps are loaded after it.
  await Promise.all([mother.phone.reload(), father.phone.reload()]);
  const [mama, papa] = await Promise.all([
    load<Steps>(mother.app, 'backup_steps.ts'),
    load<Steps>(father.app, 'backup_steps.ts'),
  ]);
  const publish = (familyId: string, medias: object[]) =>
    mama.evaluate((user, [id, medias]) => user.publish(id, medias), [familyId, medias] as const);
  // Polls the pair that getState gives. Its second value must be 0 once the queue has finished; in
  // other states any number will do.
  const waitFor = (familyId: string, state: number) =>
    expect
      .poll(() => mama.evaluate((user, id) => user.getState(id), familyId))
      .toEqual([state, state === finished ? 0 : expect.any(Number)]);
  await expect.poll(() => mama.evaluate((user) => user.getFamilyIds())).toHaveLength(2);
  await expect.poll(() => papa.evaluate((user) => user.getFamilyIds())).toHaveLength(1);

  // Over Wi-Fi all go out at once, over the mobile network only where the user allows it.
  await Promise.all([publish(a, take(2)), publish(b, [...take(1), ...videos])]);
  await Promise.all([waitFor(a, finished), waitFor(b, finished)]);
  await choose(mother.phone, 'Network', 'Mobile');
  await Promise.all([publish(a, take(1)), publish(b, take(1))]);
  await Promise.all([waitFor(a, waitsForWifi), waitFor(b, waitsForWifi)]);
  // The permission holds for one family: b finishes over the mobile network while a must still be
  // waiting.
  await mama.evaluate((user, id) => user.allowMobile(id), b);
  await waitFor(b, finished);
  await waitFor(a, waitsForWifi);
  await choose(mother.phone, 'Network', 'Wi-Fi');
  await waitFor(a, finished);

  // Reads what is stored under ALBUM_DATA rather than what a phone shows.
  const getStatuses = () =>
    listMoments(String(process.env.ALBUM_DATA), a).map(({ status }) => status);
  const uploads = '**/file/upload/pre?*';
  const refuseUploads = () =>
    mother.phone.route(uploads, (route) => route.fulfill({ status: 500 }));
  await refuseUploads();
  for (let i = 0; i < 3; i++) await publish(a, take(1));
  await waitFor(a, failed);
  await mother.phone.unroute(uploads);
  await mama.evaluate((user, id) => user.retryFirst(id), a);
  // Family a has five moments by now: one sent over Wi-Fi, one that waited for it and three
  // refused. Retrying the first of those turns only the third status into 1.
  await expect.poll(getStatuses).toEqual([1, 1, 1, 2, 2]);
  await waitFor(a, failed);
  await mama.evaluate((user, id) => user.retryAll(id), a);
  await waitFor(a, finished);
  await refuseUploads();
  await publish(a, take(2));
  await waitFor(a, failed);
  await mother.phone.unroute(uploads);
  await mama.evaluate((user, id) => user.stopAll(id), a);
  await waitFor(a, finished);
  // The sixth moment was stopped before its upload succeeded, so five remain and none of them is
  // left at 2.
  expect(getStatuses()).toEqual([1, 1, 1, 1, 1]);
  for (const error of takePageErrors()) expect(error).toContain('500');

  // Each phone's files wait while the other one changes the moment.
  await choose(mother.phone, 'Network', 'Mobile');
  await choose(father.phone, 'Network', 'Mobile');
  const getCards = () => papa.evaluate((user, id) => user.getCards(id), a);
  // Ten photos are left here, so these are the last ten hashes in the same order. With no photos
  // left, slice(-0) would give the whole list.
  const expectedFiles = hashes.slice(-photos.length);
  await publish(a, take(3));
  await father.app.getByRole('tab', { name: '禾苗册' }).dblclick();
  await expect.poll(getCards).toHaveLength(6);
  const [card] = await getCards();
  expect(card).toMatchObject({ status: 2, count: 3 });
  // Each call takes the next photo: the father's change gets index 3 of expectedFiles and the
  // mother's gets index 4.
  const change = (user: JSHandle<Steps>) =>
    user.evaluate((user, [id, momentId, medias]) => user.changeMedias(id, momentId, medias), [
      a,
      card?.id ?? '',
      take(1),
    ] as const);
  expect(await change(papa)).toBe(true);
  await choose(mother.phone, 'Network', 'Wi-Fi');
  await waitFor(a, finished);
  const getLast = () => listMoments(String(process.env.ALBUM_DATA), a).at(-1);
  // The mother's own files are through, yet the moment stays at 2 because the father's photo still
  // waits for his Wi-Fi.
  expect(getLast()?.status).toBe(2);
  expect(await change(mama)).toBe(true);
  await waitFor(a, finished);
  await choose(father.phone, 'Network', 'Wi-Fi');
  // The moment began with files 0, 1 and 2. After both changes it must hold 2, 3 and 4, so neither
  // phone may undo what the other did.
  await expect.poll(getLast).toEqual({
    familyId: a,
    status: 1,
    files: expectedFiles.slice(2, 5),
  });
  const statuses = async () => (await getCards()).map(({ status }) => status);
  await expect.poll(statuses).toEqual([1, 1, 1, 1, 1, 1]);
});
