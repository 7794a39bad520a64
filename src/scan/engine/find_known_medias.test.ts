/*
 * Checks which photos findKnownMedias takes for known after moments have been published, edited,
 * deleted or discarded. Moments go through the real MomentManager and its queue to a TestBackup,
 * which can be told to fail single paths. Each test first brings a family into some state, then
 * asks the returned function about freshly built photos, so that a match can't come from sharing
 * an object. The publishing helper waits for the queue to settle, and later steps rely on that.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { FamilyItem } from '../../family/family_item';
import { MomentFetcher } from '../../moments/engine/moment_fetcher';
import { MomentManager } from '../../moments/engine/moment_manager';
import { TestBackup } from '../../moments/engine/test_backup';
import { FeedItem } from '../../moments/feed_item';
import type { MediaItem } from '../../moments/media/media_item';
import { MomentItem } from '../../moments/media/moment_item';
import { FeedItemWrapper } from '../../moments/published/feed_item_wrapper';
import { MomentQueueActiveState } from '../../moments/queue/queue_state';
import { MomentModel } from '../../moments/stores/moment_model';
import { buildPhoto } from '../../moments/stores/test_moments';
import { UploadSwitchConfig } from '../../moments/upload/upload_switch_config';
import { device } from '../../platform/device';
import { UploadState } from '../../platform/host_api/upload_channel';
import { ULog } from '../../shell/plugins/ulog';
import { findKnownMedias } from './find_known_medias';

const { momentQueueModel: momentQueue } = MomentManager;
const { waitFailConfirm, finished } = MomentQueueActiveState;

let backup: TestBackup;

beforeEach(async () => {
  vi.spyOn(console, 'info').mockReturnValue();
  vi.spyOn(ULog, 'i').mockReturnValue();
  vi.spyOn(UploadSwitchConfig, 'appStart').mockReturnValue();
  backup = new TestBackup();
  await MomentManager.loadAllFamilyData([FamilyItem.of({ familyId: backup.familyId })]);
});

/** Publishes photos as one moment, and gives its card once the backup has got that far. */
async function publish(paths: string[], state: number = finished) {
  const { familyId } = backup;
  const moment = MomentItem.buildMoment(1000);
  // Upload info is cleared so that each photo starts out as one that has not been uploaded.
  moment.medias = paths.map((path) => Object.assign(buildPhoto(path), { uploadInfo: undefined }));
  await MomentManager.addMomentList(familyId, [moment]);
  await expect.poll(() => momentQueue.currentActiveState(familyId)).toBe(state);
  // A finished moment is no longer open, while one that waits for the user to confirm a failure
  // is. The poll below wants exactly this number, so an earlier failed moment has to be gone
  // before the next one is published.
  const openCount = state === finished ? 0 : 1;
  const model = MomentManager.findMomentModel(familyId);
  await expect.poll(() => model?.getOpenMomentItems()).toHaveLength(openCount);
  // The newest moment is taken from the end of the backup's list, so calls of this helper have to
  // run one after another.
  const card = await MomentFetcher.getMoment(familyId, backup.moments.at(-1)?.id ?? '');
  return card ?? new FeedItem();
}

test('what somebody has deleted from the album is not new, but what a stopped backup leaves is', async () => {
  const { familyId } = backup;
  const edited = await publish(['/a', '/b']);
  // Only the first photo, '/a', leaves the card. '/b' stays published, and both have to come out
  // as known.
  await MomentManager.deleteFeedItemMedia(edited, 0);
  const deleted = await publish(['/c']);
  await MomentManager.deleteFeedItem(familyId, deleted.id ?? '');
  backup.failures.set('/f', { state: UploadState.Failed, fail_code: 500 });
  const unsent = await publish(['/f'], waitFailConfirm);
  await MomentManager.deleteFeedItem(familyId, unsent.id ?? '');
  // The uploads hear of it first.
  backup.failures.set('/g', { state: UploadState.Failed, fail_code: 500 });
  // This moment fails like the one with '/f', but its deletion runs while the backup loses its
  // answers, and the upload is reported as failed afterwards.
  const unheard = await publish(['/g'], waitFailConfirm);
  backup.loses = 'answers';
  await MomentManager.deleteFeedItem(familyId, unheard.id ?? '');
  backup.loses = undefined;
  // The report needs the record id of the upload, which is read from the local copy that is looked
  // up after the deletion.
  const copy = MomentManager.findMomentModel(familyId)?.getMomentItem(unheard.id ?? '');
  const recordId = copy?.medias[0]?.uploadInfo?.recordId ?? '';
  await backup.report(recordId, { state: UploadState.Failed, fail_code: 410 });
  // The first of them is uploaded, but the family has never seen it.
  backup.failures.set('/e', { state: UploadState.Failed, fail_code: 500 });
  await publish(['/d', '/e'], waitFailConfirm);
  // Discarding the queue differs from deleting a moment: '/d' and '/e' are to be found again by a
  // scan, so they are missing from the expected paths.
  expect(await MomentManager.discardCurrentMomentQueue(familyId)).toBe(true);

  const isKnown = await findKnownMedias(familyId);
  const photos = ['/a', '/b', '/c', '/d', '/e', '/f', '/g'].map((path) => buildPhoto(path));
  const getPaths = (medias: MediaItem[]) => medias.map(({ path }) => path);
  expect(getPaths(photos.filter(isKnown))).toEqual(['/a', '/b', '/c', '/f', '/g']);
  // A newly built model has to give the same answer, so the knowledge can't rest on what the model
  // in use holds in memory.
  const isKnownLater = await new MomentModel(familyId).findKnown();
  expect(getPaths(photos.filter(isKnownLater))).toEqual(['/a', '/b', '/c', '/f', '/g']);
});

test('a photo that makes room for another one is not new either', async () => {
  const { familyId } = backup;
  const card = await publish(['/a', '/b']);
  const copy = MomentManager.findMomentModel(familyId)?.getMomentItem(card.id ?? '');
  const wrapper = new FeedItemWrapper(familyId, card, copy);
  // The order matters: '/a' at index 0 goes first, and '/c' comes in after that. The card then no
  // longer has '/a', yet the photo must stay known.
  wrapper.removeByDragDelete(0);
  wrapper.addOrReplaceLocalMedia([Object.assign(buildPhoto('/c'), { uploadInfo: undefined })]);
  await MomentManager.editFeedMoment(wrapper);
  const isKnown = await findKnownMedias(familyId);
  expect(isKnown(buildPhoto('/a'))).toBe(true);
});

test.each([
  ['of the same second with its name', { dateAdded: 1_600_000_000_000, displayName: 'a' }, true],
  ['of the same second', { dateAdded: 1_600_000_000_000, displayName: 'b' }, false],
])('on the next iPhone a photo %s is known: %o %s', async (_, photo, expected) => {
  device.change({ os: 'ios' });
  // The device is shared by all tests here, and the others expect Android.
  onTestFinished(() => device.change({ os: 'android' }));
  const { dateAdded } = photo;
  // The identifiers 'old/a' and 'new/a' never match, so time and name have to decide. The time is
  // the same in both cases, and only the name 'b' makes the second photo a new one.
  const published = { clientId: 'old/a', localIdentifier: 'old/a', displayName: 'a', dateAdded };
  const moment = MomentItem.buildMoment(1000);
  moment.medias = [Object.assign(buildPhoto('/a'), published)];
  // The moment goes straight into the family's model, without the manager's queue and an upload.
  await MomentManager.findMomentModel(backup.familyId)?.addMomentList([moment]);
  const isKnown = await findKnownMedias(backup.familyId);
  expect(isKnown(Object.assign(buildPhoto(''), { localIdentifier: 'new/a' }, photo))).toBe(
    expected,
  );
});
