import { expect, test } from 'vitest';
import { FamilyItem } from '../../family/family_item';
import { connectTestHost } from '../../platform/test_host';
import { PageDetailStat } from './page_detail_stat';

test('an event tells of the moment whose page is open, and of the family once it is known', async () => {
  const events: unknown[] = [];
  connectTestHost().handle('zq.flarn.io/userTrack', (_, args) => {
    const { comName, params } = args as { comName: string; params: Record<string, string> };
    const { spm, mo_id, familyid, kinship, ev_ct, type } = params;
    events.push([comName, spm, mo_id, familyid, kinship, ev_ct, type]);
  });
  const family = FamilyItem.of({ familyId: 'f', roleType: 'mother' });
  PageDetailStat.updatePublicParams('f', 'm1', family);
  PageDetailStat.statLikeBtnClick(true);
  await expect.poll(() => events).toHaveLength(1);
  PageDetailStat.updatePublicParams('f', 'm2');
  PageDetailStat.statTimelineBtnClick();
  await expect.poll(() => events).toHaveLength(2);
  expect(events).toEqual([
    ['like_btn_click', 'kirn.modetail.toolbar.like', 'm1', 'f', family.statRoleType, 'album', '1'],
    ['wxfriend_click', 'kirn.modetail.more.wx_zone', 'm2', 'f', '', 'album', undefined],
  ]);
});
