/*
 * Sends four reports through the test host and compares the fields that arrive. The page name is
 * kept in the module, so the display report must come first: the other three aren't given "editmo"
 * and still carry it.
 */
import { expect, test } from 'vitest';
import { FamilyItem } from '../../family/family_item';
import { MediaType } from '../../platform/host_api/gallery_channel';
import { connectTestHost } from '../../platform/test_host';
import { ShowBigImageStat } from './show_big_image_stat';

test('all reports of the viewer carry the page that it was opened from', async () => {
  const events: unknown[] = [];
  connectTestHost().handle('zq.flarn.io/userTrack', (_, args) => {
    const { comName, params } = args as { comName: string; params: Record<string, string> };
    const { spm, ev_ct, photo_type, familyid, result } = params;
    events.push([comName, spm, ev_ct, photo_type, familyid, result]);
  });
  const family = FamilyItem.of({ familyId: 'f1' });
  ShowBigImageStat.statPicViewDisplay('editmo', MediaType.video, family);
  ShowBigImageStat.statGalleryPickClick(family);
  ShowBigImageStat.statDownloadResult(false, 20, MediaType.photo, family);
  // The second record wins over the first, so result is '1', and the report's own ev_ct replaces
  // 'player' with 'album'.
  ShowBigImageStat.statVideoPlay({ result: '0', ev_ct: 'player' }, { result: '1' });

  // The reports return nothing to wait for, so the test polls until all four have reached the
  // host.
  await expect.poll(() => events).toHaveLength(4);
  expect(events).toEqual([
    ['picview_display', 'kirn.editmo.picview.picview', 'album', 'video', 'f1', undefined],
    ['pick_click', 'kirn.editmo.picview.pick', 'album', undefined, 'f1', undefined],
    ['download_result', 'kirn.editmo.picview.download', 'album', 'pic', 'f1', '0'],
    ['video_play', 'kirn.editmo.picview.video', 'album', undefined, undefined, '1'],
  ]);
});
