import type { TrackedEvent } from '../../src/platform/host_api/report_channels';
import type { App } from '../app';
import type { EventLog } from '../event_log';

/** Takes what the app logs, tracks and measures. It ends in the phone's list of events. */
export function serveReports(app: App, log: EventLog) {
  const track = (event: TrackedEvent) =>
    log.add('track', `${event.type} ${event.comName || event.pageName}`, event);

  app.serve('jux_ulog_plugin', {
    printLog: ({ tag, message }) => log.add('log', tag, message),
    triggerUpload: () => log.add('log', 'upload'),
  });
  app.serve('zq.flarn.io/userTrack', {
    commitut: track,
    customAdvance: track,
    pageAppear: () => log.add('track', 'page appears'),
    pageDisAppear: () => log.add('track', 'page disappears'),
  });
  app.serve('zq.flarn.io/appMonitor', {
    // Its arguments hold a secret.
    init: () => log.add('monitor', 'init'),
    dlvReport: ({ logType, data }) => log.add('monitor', logType, data),
  });
}
