import type { App } from '../app';
import type { EventLog } from '../event_log';

interface TrackedEvent {
  readonly type: string;
  readonly comName: string;
  readonly pageName: string;
}

/** Takes what the app logs, tracks and measures. It ends in the phone's list of events. */
export function serveReports(app: App, log: EventLog) {
  const track = (event: TrackedEvent) =>
    log.add('track', `${event.type} ${event.comName || event.pageName}`, event);

  app.serve('jux_ulog_plugin', {
    printLog: ({ tag, message }: { tag: string; message: unknown }) => log.add('log', tag, message),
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
    dlvReport: ({ logType, data }: { logType: string; data: unknown }) =>
      log.add('monitor', logType, data),
  });
}
