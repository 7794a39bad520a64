import { useEffect } from 'react';
import { PageAlbumStat } from '../../album_state/page_album_stat';
import type { FamilyItem } from '../../family/family_item';
import { encodeJson } from '../../platform/encode_json';
import { appRouter } from '../../shell/router/router';
import { loadCode } from '../../toolkit/load_code';
import { useSingleRun } from '../../toolkit/use_single_run';
import { PermissionHelper } from '../../ui/permission_helper/permission_helper';
import { EmptyMoment } from './empty_moment';
import { canScanMore, scanMore } from './scan_more';
import { useCanScan } from './use_can_scan';
import { findFamily, useFamily } from './use_family';
import { whenOpened } from './when_opened';

/** A family without moments. Its relatives can back up the first ones, a friend can't. */
export function EmptyTimeline({ familyId }: { familyId: string }) {
  const hasButton = (useFamily(familyId)?.getRoleType().level ?? 0) > 0;
  const canScan = useCanScan(hasButton ? familyId : '');
  const [backUp] = useSingleRun(async () => {
    const family = findFamily(familyId);
    if (!family) return;
    PageAlbumStat.statEmptyUploadMediaBtnClick(family);
    if (await canScanMore(family)) await scanMore(family, 'blank', 'blank');
    else
      PermissionHelper.requestImagePermissionWithDialog((isGranted) => {
        if (isGranted) void pickFiles(family);
      });
  });

  useEffect(
    () => PageAlbumStat.checkEmptyUploadMediaBtnExpose(findFamily(familyId), hasButton),
    [familyId, hasButton],
  );

  return (
    <EmptyMoment
      buttonText={canScan ? '智能备份更多照片' : '备份第一张照片'}
      onTap={hasButton && canScan !== undefined ? backUp : undefined}
    />
  );
}

async function pickFiles(family: FamilyItem) {
  await whenOpened(family);
  const { ScanIncreaseManager } = await loadCode(
    () => import('../../scan/increase/scan_increase_manager'),
  );
  ScanIncreaseManager.interrupt();
  appRouter.pushWithParams('/flarn/filePickerPage', { family_item: encodeJson(family) });
}
