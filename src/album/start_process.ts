import { PrivacyAgreementUtil } from '../login/privacy/privacy_agreement_util';
import { afterFrame } from '../platform/after_frame';
import { ChangeNotifier } from '../platform/change_notifier';
import { addListener } from '../platform/listeners';
import { eventBus } from '../shell/events/event_bus';
import { launchEventDispacher } from '../shell/events/launch_event_dispacher';
import { type LinkPayload, zqLinkEventDispacher } from '../shell/events/zq_link_event_dispacher';
import { appManager } from '../shell/plugins/app_manager';
import { appRouter } from '../shell/router/router';
import { EnvUtil } from '../shell/utils/env_util';
import { loadCode } from '../toolkit/load_code';
import type { Route, RouteSettings } from '../toolkit/navigator/route';
import { followLaunchLinks } from './follow_launch_links';
import type { MainPageState } from './main_page_state';

const confirmEvent = 'EVENT_PRIVACY_AGREEMENT_CONFIRM';
const cancelEvent = 'EVENT_PRIVACY_AGREEMENT_CANCEL';

/** Tells of a scan that has ended with the app. */
async function reportLastScan() {
  await afterFrame();
  const { ScanDetectStats } = await loadCode(() => import('../scan/stats/scan_detect_stats'));
  await ScanDetectStats.tryResendScanDoneInfoOnLaunch();
}

/**
 * The start of the app, one for all home pages that are open. Nothing else begins before the user
 * has agreed to the terms, and a new user sees those before the album's code has loaded.
 */
class StartProcess extends ChangeNotifier<void> {
  /** The one that was opened last can be seen. */
  readonly #homePages: Route[] = [];
  #agreement: RouteSettings | undefined;
  #album: MainPageState | undefined;
  #hasFailed = false;
  /** A link that waits for the code that follows it. */
  #invitation: LinkPayload | undefined;

  /** What the home pages show, once the user has agreed. */
  get album() {
    return this.#album;
  }

  /** Whether the album's code could not be loaded. */
  get hasFailed() {
    return this.#hasFailed;
  }

  /** The page that has to lie above a home page for now. Another one opens in its place. */
  getGate(homePage: Route) {
    if (homePage !== this.#homePages.at(-1)) return undefined;
    return this.#agreement ?? this.#album?.gate;
  }

  /** For a home page, which calls the returned function when it goes. */
  join(homePage: Route) {
    const leave = addListener(this.#homePages, homePage);
    if (this.#homePages.length === 1) this.#initStartProcess();
    this.notify();
    return () => {
      leave();
      if (this.#homePages.length === 0) this.#dispose();
      this.notify();
    };
  }

  #initStartProcess() {
    console.info('mainpage initState');
    void EnvUtil.initEnv();
    void this.#checkPrivacyAgreement();
    zqLinkEventDispacher.register('from_invite', (payload) => {
      this.#invitation = payload;
      void this.#followInvitation();
    });
    zqLinkEventDispacher.init();
    followLaunchLinks();
  }

  async #checkPrivacyAgreement() {
    if (await PrivacyAgreementUtil.checkPrivacyAgreement()) {
      await this.openAlbum();
      return;
    }
    eventBus.on(confirmEvent, () => {
      eventBus.off(confirmEvent);
      this.#agreement = undefined;
      void this.openAlbum();
    });
    eventBus.on(cancelEvent, () => void appManager.exit());
    this.#agreement = appRouter.matchRoute(undefined, '/flarn/privacyAgreementPage').route;
    this.notify();
  }

  async #followInvitation() {
    const { invitationService } = await loadCode(
      () => import('../family/invitation/invitation_service'),
    );
    if (this.#invitation) invitationService.inviteLinkHandler(this.#invitation);
    this.#invitation = undefined;
  }

  async openAlbum() {
    try {
      if (this.#invitation) await this.#followInvitation();
      const { MainPageState } = await loadCode(() => import('./main_page_state'));
      if (this.#homePages.length === 0 || this.#album) return;
      this.#album = new MainPageState();
      void reportLastScan();
    } catch (error) {
      reportError(error);
      this.#hasFailed = true;
      this.notify();
      return;
    }
    this.#album.subscribe(() => this.notify());
    this.notify();
    await this.#album.checkLogin();
  }

  #dispose() {
    console.info('mainpage dispose');
    eventBus.off(confirmEvent);
    eventBus.off(cancelEvent);
    zqLinkEventDispacher.dispose();
    launchEventDispacher.dispose();
    this.#album?.dispose();
    this.#album = undefined;
    this.#agreement = undefined;
  }
}

export const startProcess = new StartProcess();
