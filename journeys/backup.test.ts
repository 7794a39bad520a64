/*
 * Publishes photos and videos to two families and reloads the app once a first upload finishes,
 * then expects everything to arrive. The steps run as modules on the app's page, and the test
 * holds handles to them. A reload ends those handles, so the steps are loaded again after each
 * one.
 */
import { expect, test } from 'vitest';
import { openReadyPhone } from './panel';
import { load } from './phone';

/**
 * Only types are imported here; the modules themselves run in the browser, where `load` fetches
 * them.
 */
type FamilySteps = typeof import('./family_steps');
type MediaSteps = typeof import('./media_steps');
type Steps = typeof import('./backup_steps');

test('the photos of two families reach the server, though the app is closed meanwhile', async () => {
  const { phone, app } = await openReadyPhone('13700000011');
  const families = await load<FamilySteps>(app, 'family_steps.ts');
  const familyIds = await families.evaluate(async (user) => [
    await user.createFamily('小米'),
    await user.createFamily('豆豆'),
  ]);
  await phone.reload();

  let steps = await load<Steps>(app, 'backup_steps.ts');
  await expect.poll(() => steps.evaluate((user) => user.getFamilyIds())).toHaveLength(2);
  const gallery = await load<MediaSteps>(app, 'media_steps.ts');
  const [photos, videos] = await Promise.all([
    gallery.evaluate((user) => user.findMedias(1, 20)),
    gallery.evaluate((user) => user.findMedias(3, 2)),
  ]);
  // Set up before anything is published, so that an early finish isn't missed.
  const upload = phone.waitForRequest(/file\/upload\/finish/);
  for (const [place, familyId] of familyIds.entries()) {
    // The first family gets photos 0 to 9 and video 0, the second photos 10 to 19 and video 1.
    // That makes 11 for each, the number expected in its timeline below, and nothing is shared.
    const medias = [
      ...photos.slice(place * 10, place * 10 + 10),
      ...videos.slice(place, place + 1),
    ];
    const args = { familyId, medias };
    const isTaken = steps.evaluate((user, args) => user.publish(args.familyId, args.medias), args);
    expect(await isTaken).toBe(true);
  }
  await upload;
  await phone.reload();

  steps = await load<Steps>(app, 'backup_steps.ts');
  for (const familyId of familyIds) {
    const getTimeline = () => steps.evaluate((user, id) => user.getTimeline(id), familyId);
    await expect.poll(getTimeline).toEqual([[1, 11]]);
    const getState = () => steps.evaluate((user, id) => user.getState(id), familyId);
    await expect.poll(getState).toEqual([2, 0]);
  }
});
