/*
 * Sends a large picture, photos and videos through the app's uploader and breaks in with a reload,
 * a lost network, a full disk and another login, resuming the same record ids afterwards. The
 * uploader runs in the page, and a handle to its steps drives it, which has to be loaded anew
 * after a reload. Progress comes from the reports gathered in the page, while the end is judged by
 * hashes of what the server has in its folder.
 */
import { createHash } from 'node:crypto';
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { JSHandle } from 'playwright';
import { expect, inject, onTestFinished, test } from 'vitest';
import { serveBuild } from '../tools/serve_app.js';
import { choose, logIn } from './panel';
import { load, openPhone, press } from './phone';

type FamilySteps = typeof import('./family_steps');
type MediaSteps = typeof import('./media_steps');
type Steps = typeof import('./upload_steps');

/** The SHA-256 of everything that the server keeps. */
function hashStored() {
  const folder = `${process.env.ALBUM_DATA}-files`;
  return readdirSync(folder).map((name) =>
    createHash('sha256')
      .update(readFileSync(join(folder, name)))
      .digest('hex'),
  );
}

test('through a reload, a lost network, a full disk and another login each file arrives once', async () => {
  const server = await serveBuild(inject('outDir'));
  onTestFinished(server.close);
  const { phone, app } = await openPhone(undefined, server.url);
  const browser = await phone.context().newCDPSession(phone);
  /** Of all that the phone can keep for the page. */
  const setDiskSize = (quotaSize?: number) =>
    browser.send('Storage.overrideQuotaForOrigin', { origin: server.url, quotaSize });

  let steps = {} as JSHandle<Steps>;
  /** What the app does after each start. */
  async function setUp() {
    steps = await load<Steps>(app, 'upload_steps.ts');
    await steps.evaluate((user) => user.setUp());
  }
  /** The records whose last report has that state. */
  async function find(wanted: number) {
    const reports = await steps.evaluate((user) => user.getReports());
    // A later report of a record overwrites the earlier one, so a record that failed and was then
    // uploaded counts as uploaded.
    const states = new Map(reports.map(({ record_id, state }) => [record_id, state]));
    return [...states].filter(([, state]) => state === wanted).map(([id]) => id);
  }
  const getUploaded = () => find(3);
  const getFailed = () => find(-1);
  // At least, because more records can arrive between two looks.
  const waitFor = (count: number) =>
    expect.poll(async () => (await getUploaded()).length).toBeGreaterThanOrEqual(count);
  const resume = (ids: string[]) => steps.evaluate((user, ids) => user.resume(ids), ids);

  await logIn(phone, '13910000003');
  await choose(phone, 'Photos', 'Allowed');
  await setUp();
  const families = await load<FamilySteps>(app, 'family_steps.ts');
  const familyId = await families.evaluate((user) => user.createFamily('小禾'));
  let gallery = await load<MediaSteps>(app, 'media_steps.ts');
  const [photos, videos] = await Promise.all([
    gallery.evaluate((user) => user.findMedias(1, 30)),
    gallery.evaluate((user) => user.findMedias(3, 2)),
  ]);
  const large = await steps.evaluate((user) => user.makeLargePicture());
  const medias = [large, ...photos, ...videos];
  const args = { familyId, medias, momentId: '' };
  args.momentId = await steps.evaluate(
    (user, { familyId, medias }) => user.createMoment(familyId, medias),
    args,
  );
  const upload = (medias: typeof photos) =>
    steps.evaluate(
      (user, { familyId, momentId, medias }) => user.upload(familyId, momentId, medias),
      { ...args, medias },
    );

  await setDiskSize(1);
  // One entry for all: the Set folds equal answers, so no file may get an id of its own while the
  // disk is full.
  expect(new Set(await upload(medias))).toEqual(new Set(['']));
  await setDiskSize();
  // Awaited before the upload starts, or the request could pass unseen. The large picture has 200
  // × 65,536 = 13,107,200 bytes, so the reload comes when its piece at 4,194,304 is asked for and
  // more is still to go.
  const secondPiece = phone.waitForRequest(/&offset=4194304$/);
  const ids = await upload(medias);
  await secondPiece;
  await phone.reload();
  await setUp();
  await resume(ids);
  // The list of reports began anew with the reload, so these are counted from there.
  await waitFor(8);

  await choose(phone, 'Network', 'None');
  const before = await getUploaded();
  await setDiskSize(1);
  await choose(phone, 'Network', 'Wi-Fi');
  // The phone has no room for the videos that it sends.
  await expect.poll(getFailed).not.toEqual([]);
  await setDiskSize();
  await resume(ids);
  await waitFor(before.length + 5);

  await press(phone, 'Log out');
  await logIn(phone, '13910000005');
  await resume(ids);
  await press(phone, 'Log out');
  await logIn(phone, '13910000003');
  await resume(ids);
  await expect.poll(async () => (await getUploaded()).sort()).toEqual(ids.sort());

  const stored = hashStored();
  // As many files as records: a piece of work done twice would show up here.
  expect(stored).toHaveLength(ids.length);
  // The earlier handle belonged to the page before the reload.
  gallery = await load<MediaSteps>(app, 'media_steps.ts');
  const sent = await gallery.evaluate((user, medias) => user.hashFiles(medias), medias);
  // The server has more than the medias, as a video has a second record for its cover.
  expect(stored).toEqual(expect.arrayContaining(sent));
  expect(new Set(stored).size).toBe(stored.length);
});
