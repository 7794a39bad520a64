/*
 * Runs the picker page in a browser as an editor would open it, with the phone's gallery replaced
 * by five medias and a stored moment that knows two of them. The tests press buttons by their
 * spoken names, then check the marks, the toasts, and the list that the editor gets back. Two of
 * them replace the gallery's answers before the page opens, since it starts to load at once.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { FamilyItem } from '../../family/family_item';
import { MediaItem } from '../../moments/media/media_item';
import { MomentModel } from '../../moments/stores/moment_model';
import { buildMoment, buildPhoto } from '../../moments/stores/test_moments';
import { device } from '../../platform/device';
import { MediaType } from '../../platform/host_api/gallery_channel';
import { UploadState } from '../../platform/host_api/upload_channel';
import { connectTestHost } from '../../platform/test_host';
import { JuxBaseframeworkPlugin } from '../../shell/plugins/jux_baseframework_plugin';
import { JuxMediaPlugin } from '../../shell/plugins/jux_media_plugin';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import { hearToast } from '../../ui/toast/hear_toast';
import { openFilePicker } from './open_file_picker';

const photo = { path: '/photo', media_type: MediaType.photo };
const stored = { path: '/stored', media_type: MediaType.photo };
const waiting = { path: '/waiting', media_type: MediaType.photo };
/**
 * The longest duration that can still be selected. The next video is one millisecond over it.
 */
const video = { path: '/video', media_type: MediaType.video, duration: 300_000 };
const longVideo = { path: '/long', media_type: MediaType.video, duration: 300_001 };
/**
 * The order matters: the buttons are named by kind and place, so the fourth is 选择视频4 although it
 * is the first video.
 */
const medias = [photo, stored, waiting, video, longVideo];

/**
 * New for each test, so that moments stored by one test do not put marks on the photos of another.
 */
let familyId: string;

beforeEach(async () => {
  vi.spyOn(console, 'info').mockReturnValue();
  const host = connectTestHost();
  for (const name of ['zq.flarn.io/userTrack', 'host', 'jux_media_plugin', 'zq_account_plugin']) {
    host.handle(name, () => null);
  }
  vi.spyOn(JuxMediaPlugin, 'getMediasCount').mockResolvedValue({
    result: 'success',
    count: medias.length,
  });
  // This answer ignores the index and gives all five each time. That works because the count is
  // five too, so the gallery is done after one batch.
  vi.spyOn(JuxMediaPlugin, 'loadRecentMedias').mockResolvedValue({
    result: 'success',
    medias: medias.map((media) => ({ ...media, date_added: 0 })),
  });
  // As the last run of the app has left it: nobody has read it yet.
  familyId = crypto.randomUUID();
  const known = [
    buildPhoto(stored.path, UploadState.Uploaded),
    buildPhoto(waiting.path, UploadState.Created),
  ];
  await new MomentModel(familyId).addMomentList([buildMoment(familyId, '1', known)]);
});

const press = (name: string) => screen.getByRole('button', { name, exact: true }).click();

/** Those on the photos that the backup knows. */
const getMarks = () => document.querySelectorAll('[class*="_mark_"]');

/** Opens the page as an editor does whose moment has the first photo. */
async function openFromEditor() {
  await showTestPage(() => 'Editor');
  const own = [MediaItem.fromJson(photo)];
  const result = openFilePicker(FamilyItem.of({ familyId }), own);
  await expect.element(screen.getByRole('button', { name: '完成(1)' })).toBeVisible();
  // The stored moments are read after the page has opened, so the marks come late. A test that
  // selected a photo before then might hear no note.
  await expect.poll(getMarks).toHaveLength(2);
  // Returns a function, not the promise itself: an async function that returned the promise would
  // wait for it, and the page closes only after the test has gone on.
  return async () => (await result)?.map(({ path }) => path);
}

test('an editor gets what is selected then, without a second copy of what it had', async () => {
  const getResult = await openFromEditor();
  // The first press drops the editor's photo and the second takes it back, this time as the object
  // read from the gallery. Equal paths make the two the same, so the count goes 1, 0, 1, and the
  // video makes it 2.
  await press('选择照片1');
  await press('选择照片1');
  await press('选择视频4');
  await press('完成(2)');
  expect(await getResult()).toEqual([photo.path, video.path]);
});

test.each([
  ['取消', () => press('取消')],
  ['the back key', () => appNavigator.back()],
])('an editor gets back what it had after %s', async (_, leave) => {
  const getResult = await openFromEditor();
  // These presses change the list that the editor handed over: the first photo goes and the second
  // comes. The expected result must therefore come from the copy made at the start.
  await press('选择照片1');
  await press('选择照片2');
  await leave();
  expect(await getResult()).toEqual([photo.path]);
});

// The last value is the count afterwards, with the editor's own photo in it. A note about the
// backup does not hinder the selection, so it rises to 2, while the long video is refused and
// leaves 1.
test.each([
  ['选择照片2', '当前选中文件已备份', 2],
  ['选择照片3', '当前选中文件正在备份', 2],
  ['选择视频5', '视频超过5分钟，暂不支持备份', 1],
])('the user hears what is special: %s, %s', async (name, words, count) => {
  await openFromEditor();
  await hearToast(words, () => press(name));
  await expect.element(screen.getByRole('button', { name: `完成(${count})` })).toBeVisible();
});

test('the user of a new iPhone sees what the last one has backed up', async () => {
  device.change({ os: 'ios' });
  onTestFinished(() => device.change({ os: 'android' }));
  vi.spyOn(JuxBaseframeworkPlugin, 'getXdvid').mockResolvedValue('new');
  const moved = buildPhoto('/moved', UploadState.Uploaded);
  // The identifier differs from those the phone will list, and both listed photos share the name.
  // The date of 1000 fits just the first, so exactly one mark is expected.
  Object.assign(moved, {
    clientId: 'old/1',
    localIdentifier: 'old',
    displayName: 'a',
    dateAdded: 1000,
  });
  await new MomentModel(familyId).addMomentList([buildMoment(familyId, '2', [moved])]);
  vi.mocked(JuxMediaPlugin.getMediasCount).mockResolvedValue({ result: 'success', count: 2 });
  vi.mocked(JuxMediaPlugin.loadRecentMedias).mockResolvedValue({
    result: 'success',
    medias: [1000, 2000].map((date_added) => ({
      media_type: MediaType.photo,
      localIdentifier: `new ${date_added}`,
      display_name: 'a',
      date_added,
    })),
  });
  await showTestPage(() => 'Editor');
  // Nobody waits for the result, as the test ends with the page still open.
  void openFilePicker(FamilyItem.of({ familyId }), []);
  await expect.poll(getMarks).toHaveLength(1);
  await hearToast('当前选中文件已备份', () => press('选择照片1'));
});

test('the viewer hears when the phone has fewer photos than it had', async () => {
  vi.mocked(JuxMediaPlugin.getMediasCount).mockResolvedValue({ result: 'success', count: 9 });
  // Taken while the answer from beforeEach still stands, because the next statement replaces it.
  const first = await JuxMediaPlugin.loadRecentMedias();
  let end = () => {};
  vi.mocked(JuxMediaPlugin.loadRecentMedias).mockImplementation(async ({ index = 0 } = {}) =>
    index === 0
      ? first
      : new Promise((resolve) => {
          // Holds the second batch back until the test calls end(). With five of nine medias here
          // and fewer than 60 ahead, the gallery asks for that batch right after the first.
          end = () => resolve({ result: 'success', medias: [] });
        }),
  );
  await openFromEditor();
  await press('照片2');
  await expect.element(screen.getByText('2/9')).toBeVisible();
  // The empty batch tells the gallery that the list has ended, so its total falls from 9 to the 5
  // it holds, and the open viewer must follow.
  end();
  await expect.element(screen.getByText('2/5')).toBeVisible();
});
