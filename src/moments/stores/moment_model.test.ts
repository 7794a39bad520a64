import { afterEach, expect, test, vi } from 'vitest';
import { openDatabase } from '../../platform/database';
import { device } from '../../platform/device';
import { UploadState } from '../../platform/host_api/upload_channel';
import { takeErrors } from '../../platform/test_errors';
import type { MomentItem } from '../media/moment_item';
import { ThumbnailInfo } from '../media/thumbnail_info';
import { MomentModel } from './moment_model';
import { buildMoment, buildPhoto, refuseRows } from './test_moments';

const { Uploaded } = UploadState;

afterEach(() => device.change({ os: 'android' }));

/** The store as it is when the app starts. */
async function load(familyId: string) {
  const model = new MomentModel(familyId);
  await model.loadFromDatabase();
  return model;
}

const describe = (moments: readonly MomentItem[]) =>
  moments.map(({ momentId, medias }) => `${momentId}: ${medias.map(({ path }) => path)}`);

test('moments come back as they were changed, with what is left to do for them', async () => {
  const familyId = crypto.randomUUID();
  const model = await load(familyId);
  const [a, b, c] = ['/a', '/b', '/c'].map((path) => buildPhoto(path));
  if (!a || !b || !c) throw new Error();
  const first = Object.assign(buildMoment(familyId, '1', [a, b]), { momentContent: '小禾' });
  const second = buildMoment(familyId, '2', [c]);
  await model.addMomentList([first, second], { isOpen: true });

  // The gallery's id of an added photo is that of another one's row.
  const added = Object.assign(buildPhoto('/d'), { id: c.id });
  first.medias = [added, a];
  await model.updateMomentList([first]);
  Object.assign(a.uploadInfo ?? {}, { state: Uploaded, fid: 'file' });
  await model.updateMedia(first, a);
  await model.closeMomentList(['2']);
  expect(model.getMediaItem('/d')).toBe(added);
  expect(model.getMediaItem('/b')).toBeUndefined();

  const next = await load(familyId);
  expect(describe(next.getMomentItems())).toEqual(['1: /d,/a', '2: /c']);
  expect(next.getOpenMomentItems()).toEqual([next.getMomentItem('1')]);
  expect(next.getMomentItem('1')).toMatchObject({
    familyId,
    momentContent: '小禾',
    momentTime: 1000,
  });
  expect(next.getMediaItem('/a')?.uploadInfo).toMatchObject({ state: Uploaded, fid: 'file' });
});

test('an open moment that is only a text comes back, too', async () => {
  const familyId = crypto.randomUUID();
  const moment = Object.assign(buildMoment(familyId, '1', []), { momentContent: '会走路了' });
  await (await load(familyId)).addMomentList([moment], { isOpen: true });
  const next = await load(familyId);
  expect(next.getOpenMomentItems()).toMatchObject([{ momentContent: '会走路了', medias: [] }]);
});

test('a moment with more medias than are read at once comes back whole', async () => {
  const familyId = crypto.randomUUID();
  const paths = Array.from({ length: 1001 }, (_, index) => `/${index}`);
  const moments = [
    buildMoment(
      familyId,
      '1',
      paths.map((path) => buildPhoto(path)),
    ),
  ];
  await (await load(familyId)).addMomentList([...moments, buildMoment(familyId, '2', [])]);
  expect(describe((await load(familyId)).getMomentItems())).toEqual([`1: ${paths}`]);
});

test("the server's ids take the place of the phone's, also those of moments that the phone has", async () => {
  const familyId = crypto.randomUUID();
  const model = await load(familyId);
  const moment = buildMoment(familyId, 'local-1', [buildPhoto('/a')]);
  const twin = buildMoment(familyId, 'local-2', [buildPhoto('/b'), buildPhoto('/c')]);
  const known = buildMoment(familyId, '2', [buildPhoto('/d')]);
  await model.addMomentList([moment, twin], { isOpen: true });
  await model.addMomentList([known]);

  moment.momentId = '1';
  known.medias.push(...twin.medias.slice(1));
  await model.moveMomentList([
    ['local-1', moment],
    ['local-2', known],
  ]);
  for (const store of [model, await load(familyId)]) {
    expect(describe(store.getMomentItems()).sort()).toEqual(['1: /a', '2: /d,/c']);
    expect(store.getOpenMomentItems()).toHaveLength(2);
    expect(store.getMediaItem('/b')).toBeUndefined();
  }
});

test('withdrawn moments are known until they are closed or published again', async () => {
  const familyId = crypto.randomUUID();
  const model = await load(familyId);
  const moments = ['1', '2', '3'].map((id) => buildMoment(familyId, id, [buildPhoto(id)]));
  await model.addMomentList(moments, { isOpen: true });
  const withdrawal = model.deleteMomentList(moments, { isWithdrawn: true });
  while (model.hasMomentItems()) await Promise.resolve();
  // The file may still refuse it.
  expect(model.getWithdrawnMomentIds()).toEqual([]);
  await withdrawal;
  await model.closeMomentList(['1']);
  await model.addMomentList(moments.slice(1, 2), { isOpen: true });

  const next = await load(familyId);
  expect(next.getWithdrawnMomentIds()).toEqual(['3']);
  expect(describe(next.getOpenMomentItems())).toEqual(['2: 2']);
});

test('a full disk refuses new moments as a whole, and gets the changes of others later', async () => {
  const familyId = crypto.randomUUID();
  const model = await load(familyId);
  const moment = buildMoment(familyId, 'local-1', [buildPhoto('/a')]);
  const other = buildMoment(familyId, '2', [buildPhoto('/b')]);
  await model.addMomentList([moment, other], { isOpen: true });

  const makeRoom = await refuseRows(`moment_${familyId}`, 'moment');
  const refused = buildMoment(familyId, '3', [buildPhoto('/c')]);
  await expect(model.addMomentList([refused])).rejects.toThrow('full');
  expect(model.getMediaItem('/c')).toBeUndefined();
  moment.momentId = '1';
  await expect(model.moveMomentList([['local-1', moment]])).rejects.toThrow('full');
  expect(model.getMomentItem('1')).toBe(moment);

  await makeRoom();
  await model.updateMedia(other, buildPhoto('/b'));
  expect(describe((await load(familyId)).getMomentItems())).toEqual(['1: /a', '2: /b']);
});

test('a photo that is in two moments stays known until both are gone', async () => {
  const familyId = crypto.randomUUID();
  const moments = ['1', '2'].map((id) => buildMoment(familyId, id, [buildPhoto('/a')]));
  const model = await load(familyId);
  await model.addMomentList(moments);
  await model.deleteMomentList(moments.slice(1));
  expect(model.getMediaItem('/a')).toBe(moments[0]?.medias[0]);
  await model.deleteMomentList(moments.slice(0, 1));
  expect(model.getMediaItem('/a')).toBeUndefined();
});

test('a photo is known in whatever folder it lies, also if an older app has settled it', async () => {
  const familyId = crypto.randomUUID();
  const model = await load(familyId);
  const lie = (path: string, dateAdded: number) => Object.assign(buildPhoto(path), { dateAdded });
  await model.addMomentList([buildMoment(familyId, '1', [lie('/DCIM/a.jpg', 1)])]);
  await model.settle([lie('/DCIM/b.jpg', 1)]);
  const database = await model.loadFromDatabase();
  await database.run("INSERT INTO past_media (media_key) VALUES ('/DCIM/c.jpg')");
  const photos = [
    ...[lie('/Family/a.jpg', 1), lie('/Family/b.jpg', 1), lie('/DCIM/c.jpg', 1)],
    ...[lie('/DCIM/a.jpg', 2), lie('/DCIM/d.jpg', 1)],
  ];
  const isKnown = await (await load(familyId)).findKnown();
  expect(photos.map(isKnown)).toEqual([true, true, true, false, false]);
});

test('an iPhone knows a photo whose date the user has corrected', async () => {
  const model = await load(crypto.randomUUID());
  const date = (dateAdded: number) =>
    Object.assign(buildPhoto(''), { localIdentifier: 'a', displayName: 'a', dateAdded });
  await model.addMomentList([buildMoment(model.familyId, '1', [date(1)])]);
  const isKnown = await model.findKnown();
  expect(isKnown(date(2))).toBe(true);
});

test('the next iPhone knows what was settled, also if an older app has done that', async () => {
  const familyId = crypto.randomUUID();
  const model = await load(familyId);
  const list = (phone: string) =>
    ['a', 'b', 'c'].map((displayName) =>
      Object.assign(buildPhoto(''), {
        localIdentifier: `${phone}/${displayName}`,
        displayName,
        dateAdded: 1,
      }),
    );
  const database = await model.loadFromDatabase();
  await database.run("INSERT INTO past_media (media_key) VALUES ('old/b')");
  const isKnown = await model.findKnown();
  expect(list('old').map(isKnown)).toEqual([false, true, false]);
  await model.settle(list('old').slice(0, 1));
  const isKnownThere = await (await load(familyId)).findKnown();
  expect(list('new').map(isKnownThere)).toEqual([true, true, false]);
});

test('many medias that change at once take few writes', async () => {
  const familyId = crypto.randomUUID();
  const medias = Array.from({ length: 100 }, (_, i) => buildPhoto(`/${i}`));
  const moment = buildMoment(familyId, '1', medias);
  const model = await load(familyId);
  await model.addMomentList([moment]);
  const write = vi.spyOn(await model.loadFromDatabase(), 'batch');
  for (const { uploadInfo } of medias) if (uploadInfo) uploadInfo.fid = 'file';
  await Promise.all(medias.map((media) => model.updateMedia(moment, media)));
  expect(write.mock.calls.length).toBeLessThan(3);
  const stored = (await load(familyId)).getMomentItem('1')?.medias ?? [];
  expect(stored.filter(({ uploadInfo }) => uploadInfo?.fid === 'file')).toHaveLength(100);
});

test('a change that comes too late brings no deleted moment back', async () => {
  const familyId = crypto.randomUUID();
  const model = await load(familyId);
  const photo = buildPhoto('/a');
  const moment = buildMoment(familyId, '1', [photo]);
  await model.addMomentList([moment]);
  await Promise.all([
    model.deleteMomentList([moment]),
    model.updateMomentList([moment]),
    model.updateMedia(moment, photo),
  ]);
  expect((await load(familyId)).hasMomentItems()).toBe(false);
});

test('a row that can not be read leaves the others', async () => {
  const familyId = crypto.randomUUID();
  const photos = ['/a', '/b', '/c'].map((path) => buildPhoto(path));
  await (await load(familyId)).addMomentList([buildMoment(familyId, '1', photos)]);
  const database = await openDatabase(`moment_${familyId}`, '');
  await database.run(`UPDATE moment SET media = '{"path":' WHERE id = 1`);
  await database.run(`UPDATE moment SET media = '{"path":5}' WHERE id = 2`);
  expect(describe((await load(familyId)).getMomentItems())).toEqual(['1: /c']);
  expect(takeErrors()).toHaveLength(2);
});

test("an iPhone's files are found again after the app's container has moved", async () => {
  device.change({ os: 'ios' });
  const familyId = crypto.randomUUID();
  const photo = Object.assign(buildPhoto('/old/Library/Caches/brennTemp/a.jpg'), {
    localIdentifier: 'A/1',
    originalMediaPath: '/old/Library/Caches/brennTemp/b.jpg',
    thumbnailInfo: ThumbnailInfo.of({ thumbnail: '/old/Library/Caches/brennTemp/c.jpg' }),
  });
  await (await load(familyId)).addMomentList([buildMoment(familyId, '1', [photo])]);
  expect(photo.path).toBe('/old/Library/Caches/brennTemp/a.jpg');
  expect((await load(familyId)).getMediaItem('A/1')).toMatchObject({
    path: '/container/Library/Caches/brennTemp/a.jpg',
    originalMediaPath: '/container/Library/Caches/brennTemp/b.jpg',
    thumbnailInfo: { thumbnail: '/container/Library/Caches/brennTemp/c.jpg' },
  });
});
