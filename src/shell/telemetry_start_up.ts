import { version } from 'react';
import { device } from '../platform/device';
import { setting } from '../platform/setting';
import { AppStatusEvent, ExceptionEvent, RouterEvent } from '../telemetry/monitor/base_event';
import { NavigatorInfoData } from '../telemetry/monitor/page_info_data';
import { performanceMonitor } from '../telemetry/monitor/performance';
import { PerformanceFlarnBinding } from '../telemetry/monitor/performance_flarn_binding';
import { dlvNavigatorObserver } from '../telemetry/uploader/dlv_navigator_observer';
import { DlvUploader } from '../telemetry/uploader/dlv_uploader';
import { appNavigator } from '../toolkit/navigator/app_navigator';
import { JuxBaseframeworkPlugin } from './plugins/jux_baseframework_plugin';
import { pageNavigatorObserver } from './router/page_navigator_observer';
import { statusbarController } from './router/statusbar_controller';

/** How long to wait before the host is asked again, in milliseconds. */
const retryDelay = 60_000;

/** Records an error that nobody has caught. */
export function recordError(error: unknown) {
  const stackTrace = error instanceof Error ? error.stack : undefined;
  performanceMonitor.pushEvent(new ExceptionEvent({ error, stackTrace, type: 'Error' }));
}

/** Starts the monitor, and its reporter once the host answers. */
export function initConfig() {
  const uploader = new DlvUploader();
  PerformanceFlarnBinding.install();
  performanceMonitor.init();
  void initUploader(uploader);
}

async function initUploader(uploader: DlvUploader) {
  try {
    const uid = (await JuxBaseframeworkPlugin.getXdvid()) ?? '';
    // By now the host has told what the app runs on.
    const os = device.isAndroid ? 'ANDROID' : 'IOS';
    await uploader.init({
      appId: setting(`VITE_${os}_MONITOR_ID`),
      appSecret: setting(`VITE_${os}_MONITOR_SECRET`),
      bid: 'vog_flarn',
      flarnVersion: version,
      rel: '',
      uid,
    });
  } catch (error) {
    reportError(error);
    setTimeout(() => initUploader(uploader), retryDelay);
  }
}

/** Lets the monitor, the status bar and the page observer follow the pages, in this order. */
export function initObserver() {
  appNavigator.changes.subscribe((change) => {
    const { id, name } = change.route.container;
    const navigatorInfoData = new NavigatorInfoData(name, id);
    if (change.container === 'opened') {
      // The container that was on stage until now disappears.
      performanceMonitor.pushEvent(new AppStatusEvent('disappear'));
      performanceMonitor.pushEvent(new RouterEvent('pushNavigator', { navigatorInfoData }));
    }
    dlvNavigatorObserver.observe(change);
    if (change.container === 'closed') {
      performanceMonitor.pushEvent(new RouterEvent('popNavigator', { navigatorInfoData }));
    }
  });
  appNavigator.changes.subscribe((change) => statusbarController.observe(change));
  appNavigator.changes.subscribe((change) => pageNavigatorObserver.observe(change));
}
