/*
 * Registers the backup's pages with the router and loads the reporting of moments once their
 * engine says that it is ready. The imports stand inside the route builders, so registering the
 * routes loads no page code yet.
 */
import { MomentEvent, momentNotifier } from '../moments/engine/moment_notifier';
import type { AppBizBaseHook } from '../shell/router/app_biz_base_hook';
import type { Router } from '../shell/router/router';
import { loadCode } from '../toolkit/load_code';
import { withFamily } from './with_family';

/**
 * Adds to the router's own AppPages interface, so that the compiler knows these addresses and
 * their parameters. The picker's key is spelt family_item, unlike that of the other pages, and
 * callers must keep to that.
 */
declare module '../shell/router/app_pages' {
  interface AppPages {
    '/flarn/scanDetectPage': { exitType: string };
    /** A family is the JSON of a `FamilyItem`. */
    '/flarn/scanConfirmPage': { familyItem: string; entry?: string; scanCount?: string };
    '/flarn/uploadQueuePage': { familyItem: string; entry?: string };
    '/flarn/filePickerPage': { family_item: string };
  }
}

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
        // Passes on the family alone, so no other parameter of the route reaches the picker.
        return withFamily(({ familyItem }) => <FilePickerPage familyItem={familyItem} />);
      },
    });
    // Nothing here ends this subscription, so a second call of onConfigureRoutes would add another
    // one.
    momentNotifier.subscribe(({ code }) => {
      if (code === MomentEvent.ON_INIT_FINISH) void loadCode(() => import('./report_moments'));
    });
  }
}
