import type { HostPort } from '../src/platform/channels/host_port';
import { Navigator } from '../src/toolkit/navigator/navigator';
import { App } from './app';
import { Account } from './components/account';
import { serveBaseFramework } from './components/base_framework';
import { Broadcasts } from './components/broadcasts';
import { clipboard } from './components/clipboard';
import { serveContacts } from './components/contacts';
import { serveDetection } from './components/detection';
import { Display } from './components/display';
import { Launcher } from './components/launcher';
import { serveMedia } from './components/media';
import { openNativePage } from './components/native_page';
import { Pages } from './components/pages';
import { Permissions } from './components/permissions';
import { Platform } from './components/platform';
import { Push } from './components/push';
import { serveRemoteConfiguration } from './components/remote_configuration';
import { serveReports } from './components/reports';
import { serveShare } from './components/share';
import { SystemBars } from './components/system_bars';
import { serveWebView } from './components/web_view';
import { EventLog } from './event_log';
import { Gallery } from './gallery/gallery';
import { listFolder } from './gallery/list_folder';
import { showToast } from './screen/toast';
import { Server } from './server';
import { Settings } from './settings';
import { Uploader } from './uploader/uploader';

/** A phone with the album's native host on it: all components, put together. */
export class Phone {
  /** Of several phones in one browser: "mama" of mama.localhost, or nothing. */
  readonly name = /^(.+)\.localhost$/.exec(location.hostname)?.[1] ?? '';
  readonly log = new EventLog();
  readonly settings = new Settings();
  readonly gallery = new Gallery();
  /** What the phone shows, from the app up to its own pages and dialogs. */
  readonly screen = new Navigator();
  readonly app = new App(this.log);
  readonly bars = new SystemBars(this.app);
  readonly launcher = new Launcher(this.app, this.screen, (port) => this.start(port));
  readonly display = new Display(this.app, this.launcher);
  readonly pages = new Pages(this.app, this.launcher);
  readonly broadcasts = new Broadcasts(this.app, this.launcher);
  readonly account: Account;
  readonly push: Push;
  readonly uploader: Uploader;
  readonly #platform = new Platform(this.app, this.settings, this.launcher, this.bars);

  constructor() {
    const { app, screen, settings, gallery, launcher, bars, display, log } = this;
    const server = new Server(settings);
    this.account = new Account(app, server, screen);
    this.push = new Push(app, server, settings, this.account);
    this.uploader = new Uploader(app, log, settings, this.account, gallery);
    serveBaseFramework(app, this.account, settings, launcher);
    serveRemoteConfiguration(app);
    serveReports(app, log);
    serveShare(app, screen, settings);
    serveContacts(app, settings);
    serveWebView(app, screen);
    serveMedia(app, gallery, settings);
    serveDetection(app, gallery);

    const permissions = new Permissions(settings, screen);
    app.serve('jux_start_up_process', { jobsFinished: () => {} });
    app.serve('host', {
      openPage: ({ url, params }) => openNativePage(screen, url, params),
      permission: ({ code }) => permissions.get(code),
      requestPermission: ({ code }) => permissions.request(code),
      openSettings: () => permissions.openSettings(),
      readClipboard: () => clipboard.read(),
      writeClipboard: ({ text }) => clipboard.write(text),
      openFile: async ({ path }) => {
        await gallery.provide(path);
        return '';
      },
      listFolder: ({ path }) => listFolder(gallery.medias, path),
      toast: ({ message }) => showToast(screen, message),
      exit: () => launcher.end(),
      systemBars: (look) => bars.change(look),
      turnScreen: ({ to }) => display.turn(to),
      getBrightness: () => display.look.brightness,
      setBrightness: ({ percent }) => display.setBrightness(percent),
      getVolume: () => settings.values.volume,
      setVolume: ({ percent }) => settings.change({ volume: percent }),
    });
  }

  /** A new app is there: it hears where it runs, does its jobs and shows its first screen. */
  start(port: HostPort) {
    this.app.connect(port);
    this.#platform.tellAll();
    this.app.tell('jux_start_up_process', 'doJobs');
    this.pages.openFirst();
  }
}
