import { expect, onTestFinished, test, vi } from 'vitest';
import { openMomentModel } from '../../moments/engine/moment_stores';
import { DateItem } from '../../moments/media/date_item';
import type { MomentItem } from '../../moments/media/moment_item';
import { MomentModel } from '../../moments/stores/moment_model';
import { buildMoment, buildPhoto } from '../../moments/stores/test_moments';
import { device } from '../../platform/device';
import { preferences } from '../../platform/preferences';
import { eventBus } from '../../shell/events/event_bus';
import { JuxBaseframeworkPlugin } from '../../shell/plugins/jux_baseframework_plugin';
import { ScanFlowModel } from './scan_flow_model';
import { TestGallery } from './test_gallery';

/** Ids of the moments that would still wait after a restart. */
async function getStored(familyId: string) {
  const model = new MomentModel(familyId, 'scan_temp_moment_');
  await model.loadFromDatabase();
  return model.getMomentItems().map(({ momentId }) => momentId);
}

async function scan(familyId: string, moments: MomentItem[]) {
  const days = [new DateItem(1, []), new DateItem(2, moments)];
  await ScanFlowModel.scanningStart(familyId, { persistMode: true, clear: true });
  for (const moment of moments) await ScanFlowModel.insertMoment(familyId, moment, days);
}

test('what a scan has found waits until the backup has it', async () => {
  const familyId = crypto.randomUUID();
  const moments = ['1', '2'].map((id) => buildMoment(familyId, id, [buildPhoto(id)]));
  await scan(familyId, moments);
  expect(ScanFlowModel.getScanningDateItems(familyId)).toEqual([new DateItem(2, moments)]);
  let handled = 0;
  onTestFinished(eventBus.on('SDM_EVENT_SCAN_RESULT_HANDLED', () => handled++));

  expect(await ScanFlowModel.startUpload(familyId, async () => false)).toBe(false);
  expect(await getStored(familyId)).toEqual(['1', '2']);

  const sent: MomentItem[] = [];
  const upload = async (_: string, moments: readonly MomentItem[]) => sent.push(...moments) > 0;
  expect(await ScanFlowModel.startUpload(familyId, upload)).toBe(true);
  expect(sent).toEqual(moments);
  expect(await getStored(familyId)).toEqual([]);
  expect(await ScanFlowModel.startUpload(familyId, async () => false)).toBe(true);
  expect(handled).toBe(1);
});

test('the page that follows a scan gets a day anew with each moment, and once that is complete', async () => {
  const familyId = crypto.randomUUID();
  const days = [new DateItem(2), new DateItem(1)];
  const [first, second] = days.map((dateItem) =>
    Object.assign(buildMoment(familyId, String(dateItem.date), []), { dateItem }),
  );
  if (!first || !second) throw new Error();
  const getDays = () => [...ScanFlowModel.getScanningDateItems(familyId)];
  const complete = (moment: MomentItem) => ScanFlowModel.insertMoment(familyId, moment, days);
  days[0]?.moments.push(first);
  days[1]?.moments.push(second);
  await complete(first);
  const before = getDays();
  // It has got more photos since it joined its day.
  await complete(second);
  expect(getDays().map((day, index) => day === before[index])).toEqual([true, false]);
});

test('what is still being written waits already, and no more once the backup has it', async () => {
  const familyId = crypto.randomUUID();
  await ScanFlowModel.scanningStart(familyId, { persistMode: true, clear: true });
  const insert = (id: string) =>
    ScanFlowModel.insertMoment(familyId, buildMoment(familyId, id, [buildPhoto(id)]), []);
  const writes = [insert('1'), insert('2')];
  await ScanFlowModel.startUpload(familyId, async () => true);
  await Promise.all(writes);
  expect(await getStored(familyId)).toEqual([]);

  await ScanFlowModel.scanningStart(familyId, { persistMode: true, clear: true });
  const write = insert('3');
  expect(await ScanFlowModel.hasPersistMomentItems(familyId)).toBe(true);
  await write;
  expect(await getStored(familyId)).toEqual(['3']);
});

test('results of before a restart are there for all who ask, and go with their last media', async () => {
  const familyId = crypto.randomUUID();
  const stored = new MomentModel(familyId, 'scan_temp_moment_');
  await stored.addMomentList([
    buildMoment(familyId, '1', [buildPhoto('/a'), buildPhoto('/b')]),
    buildMoment(familyId, '2', [buildPhoto('/c')]),
  ]);
  const [moments, count, isWaiting] = await Promise.all([
    ScanFlowModel.getMomentItems(familyId),
    ScanFlowModel.getMomentMediasCount(familyId),
    ScanFlowModel.hasPersistMomentItems(familyId),
  ]);
  expect([moments.length, count, isWaiting]).toEqual([2, 3, true]);

  for (const moment of [...moments]) {
    const [media] = moment.medias;
    if (media) await ScanFlowModel.deleteMedia(familyId, moment, media);
  }
  expect(moments.map(({ momentId }) => momentId)).toEqual(['1']);
  expect(await getStored(familyId)).toEqual(['1']);
  expect(await ScanFlowModel.getMomentMediasCount(familyId)).toBe(1);
});

test('on another iPhone the next scan finds anew what has waited', async () => {
  new TestGallery();
  device.change({ os: 'ios' });
  onTestFinished(() => device.change({ os: 'android' }));
  vi.spyOn(JuxBaseframeworkPlugin, 'getXdvid').mockResolvedValue('new');
  const photos = [3000, 2000].map((dateAdded) => Object.assign(buildPhoto('/a'), { dateAdded }));
  const hasResults = async (familyId: string, phone: string) => {
    preferences.set(`${familyId}-ScanResultPhone`, phone);
    const stored = new MomentModel(familyId, 'scan_temp_moment_');
    await stored.addMomentList([buildMoment(familyId, '1', photos)]);
    return ScanFlowModel.hasPersistMomentItems(familyId);
  };
  expect(await hasResults('stays', 'new')).toBe(true);
  expect(await hasResults('moved', 'old')).toBe(false);
  expect(await getStored('moved')).toEqual([]);
});

test('what has been published in another way no longer waits', async () => {
  const familyId = crypto.randomUUID();
  const second = buildPhoto('/b');
  await scan(familyId, [
    buildMoment(familyId, '1', [buildPhoto('/a'), second]),
    buildMoment(familyId, '2', [buildPhoto('/c')]),
  ]);
  const published = await openMomentModel(familyId);
  await published.addMomentList([buildMoment(familyId, '3', [buildPhoto('/a'), buildPhoto('/c')])]);
  const moments = await ScanFlowModel.getMomentItems(familyId);
  expect(moments.map(({ medias }) => medias)).toEqual([[second]]);
  expect(await getStored(familyId)).toEqual(['1']);
});
