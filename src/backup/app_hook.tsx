import type { ComponentType } from 'react';
import type { FamilyItem } from '../family/family_item';
import { MomentEvent, momentNotifier } from '../moments/engine/moment_notifier';
import type { AppBizBaseHook } from '../shell/router/app_biz_base_hook';
import type { RouteParams } from '../shell/router/route_tree';
import type { Router } from '../shell/router/router';
import { loadCode } from '../toolkit/load_code';

/** What a scan has found, and its way into the backup. */
export class AppHook implements AppBizBaseHook {
  onConfigureRoutes(router: Router) {
    router.definePages('cupertinoFullScreenDialog', {
      '/flarn/scanDetectPage': async () => {
        const { ScanDetectPage } = await import('./scan_page/scan_detect_page');
        return ({ exitType }) => <ScanDetectPage exitType={exitType} />;
      },
      '/flarn/scanConfirmPage': async () =>
        withFamily((await import('./confirm_page/scan_confirm_page')).ScanConfirmPage),
      '/flarn/uploadQueuePage': async () =>
        withFamily((await import('./queue_page/upload_queue_page')).UploadQueuePage),
      '/flarn/filePickerPage': async () => {
        const { FilePickerPage } = await import('./picker/file_picker_page');
        const { FamilyItem } = await import('../family/family_item');
        return ({ family_item = '' }) => (
          <FilePickerPage familyItem={FamilyItem.fromJson(JSON.parse(family_item))} />
        );
      },
    });
    momentNotifier.subscribe(({ code }) => {
      if (code === MomentEvent.ON_INIT_FINISH) void loadCode(() => import('./report_moments'));
    });
  }
}

interface FamilyPageProps {
  familyItem: FamilyItem;
  entry?: string;
  scanCount?: string;
}

/** Gives a page the family that its path holds as JSON. */
async function withFamily(Page: ComponentType<FamilyPageProps>) {
  const { FamilyItem } = await import('../family/family_item');
  return ({ familyItem = '', ...params }: RouteParams) => (
    <Page familyItem={FamilyItem.fromJson(JSON.parse(familyItem))} {...params} />
  );
}
