import { awaitHomePage } from '../album_state/await_home_page';
import { FeedsStoreInstance } from '../album_state/feeds_store_instance';
import { FamilyModel } from '../family/family_model';
import { getFamilies } from '../family/get_families';
import { messageCenter } from '../interactions/messages/message_center';
import { notiPermissionManager } from '../interactions/notifications/noti_permission_manager';
import { UserActiveDateRecorder } from '../interactions/notifications/user_active_date_recorder';
import { afterFrame } from '../platform/after_frame';
import { ChangeNotifier } from '../platform/change_notifier';
import { lifecycle } from '../platform/lifecycle';
import { InvitedJoinedHandler } from '../relatives/invited_joined_handler';
import { scanState } from '../scan/engine/scan_state';
import { eventBus } from '../shell/events/event_bus';
import { LoginNotify } from '../shell/network/login_notify';
import { zqAccountPlugin } from '../shell/plugins/zq_account_plugin';
import { appRouter } from '../shell/router/router';
import { UserTrack } from '../telemetry/user_track';
import { LatestRun } from '../toolkit/latest_run';
import { loadCode } from '../toolkit/load_code';
import { appNavigator } from '../toolkit/navigator/app_navigator';
import type { RouteSettings } from '../toolkit/navigator/route';
import { slideFromBelow } from '../toolkit/navigator/transitions';
import type { PageController } from '../toolkit/page_controller';
import { useChanges } from '../toolkit/use_changes';
import { NetworkErrorPage } from '../ui/page_states/network_error_page';
import { PermissionHelper } from '../ui/permission_helper/permission_helper';
import { EmptyAlbum } from './empty_album';
import { followLaunchLinks } from './follow_launch_links';
import { MultiTabChannel } from './tabs/multi_tab_channel';

/** Each look for new photos may go through the whole gallery. Returns repeat it only after an hour. */
const scanInterval = 3_600_000;

/** In every container: what lies there was for a user who has gone, or had no family. */
function closeAllPages() {
  for (const route of appNavigator.layers.toReversed()) if (route.name !== '/') route.close();
}

/** Goes on with scans that were cut short, or else has the daily one look for new photos. */
async function scanNewPhotos(login: AbortSignal) {
  await afterFrame();
  const [{ ScanDetectManager }, { ScanIncreaseManager }] = await Promise.all([
    loadCode(() => import('../scan/engine/scan_detect_manager')),
    loadCode(() => import('../scan/increase/scan_increase_manager')),
  ]);
  if (!login.aborted) await ScanDetectManager.finishScans();
  if (!login.aborted) await ScanIncreaseManager.check();
}

/** Looks through the gallery for the children of the family that the user has just created. */
async function scanForNewFamily(login: AbortSignal) {
  const family = await FamilyModel.getMyCreatedFamily();
  if (!family) return;
  const familyCount = await FamilyModel.getFamilyCount();
  // Both come first: the page is to see all of the scan.
  const [{ ScanDetectManager }, { openFirstScanPage }] = await Promise.all([
    loadCode(() => import('../scan/engine/scan_detect_manager')),
    loadCode(() => import('../backup/scan_page/open_first_scan_page')),
  ]);
  if (login.aborted) return;
  await ScanDetectManager.startScanDetect(family);
  // Another family's scan may have been running.
  if (!login.aborted && scanState.familyItem === family) openFirstScanPage(family, familyCount);
}

/** What the home pages do from the login on: the user gets a family, and sees it. */
export class MainPageState extends ChangeNotifier<void> {
  /** From a login to the logout. */
  readonly #login = new LatestRun();
  /** Within it, the way to a family. */
  readonly #check = new LatestRun();
  /** There is one for each login. */
  #invitations: InvitedJoinedHandler | undefined;
  #gate: RouteSettings | undefined;
  #needsFamily = false;
  /** Whether the last check has found one. Whoever has lost it since may have been invited anew. */
  #hadFamily = false;
  #isFirstLoad = true;
  /** Whether the family that the user has created is to be scanned for, once it is loaded. */
  #needsFirstScan = false;
  #scanTime = 0;
  #unsubscribe: (() => void)[] = [];

  readonly #networkError: RouteSettings = {
    view: () => <NetworkErrorPage onTap={() => this.checkFamilyInfo()} />,
    transition: slideFromBelow,
  };

  /** What has to lie above the home page for now: the welcome page, or that of a network error. */
  get gate() {
    return this.#gate;
  }

  /** Whether the last check has found no family, and none is under way. */
  get needsFamily() {
    return this.#needsFamily;
  }

  async checkLogin() {
    UserActiveDateRecorder.recordToday();
    this.#subscribe();
    const run = this.#check.start();
    const isLogin = await zqAccountPlugin.isLogin();
    if (run.aborted) return;
    if (isLogin) await this.#onLoginSuccess();
    else this.#needLogin();
  }

  dispose() {
    this.#leaveAccount();
    for (const unsubscribe of this.#unsubscribe) unsubscribe();
  }

  #subscribe() {
    // The store hears of new families before all others.
    FeedsStoreInstance.start();
    zqAccountPlugin.onAccounLoginSuccess(this.#handleLogin);
    zqAccountPlugin.onAccountLogoutSuccess(this.#handleLogout);
    this.#unsubscribe = [
      () => zqAccountPlugin.offEvent(this.#handleLogin),
      () => zqAccountPlugin.offEvent(this.#handleLogout),
      lifecycle.subscribe((state) => {
        if (state !== 'resumed') return;
        UserActiveDateRecorder.recordToday();
        // The user may have joined a family on another phone.
        if (this.#needsFamily) void FamilyModel.refresh();
        // Phones keep an app open for weeks.
        const isTime = Date.now() - this.#scanTime >= scanInterval;
        if (this.#hadFamily && isTime) this.#scan(scanNewPhotos);
      }),
      FamilyModel.subscribe(() => {
        // Others ask the server too.
        const isOver = this.#gate === this.#networkError && FamilyModel.lastFamilies;
        if (isOver) void this.checkFamilyInfo();
        const isFound = this.#needsFamily && getFamilies(FamilyModel.lastFamilies).length > 0;
        if (isFound) void this.#enterFamily();
      }),
      eventBus.on('EVENT_VOG_CHECK_CREATE_FAMILY', () => this.checkFamilyInfo()),
      eventBus.on('EVENT_VOG_FAMILY_CREATED', () => this.#handleFamilyCreated()),
    ];
  }

  readonly #handleLogin = () => void this.#onLoginSuccess({ onLogin: true });

  readonly #handleLogout = () => {
    this.#leaveAccount();
    closeAllPages();
    followLaunchLinks();
    this.#needLogin();
  };

  #needLogin() {
    this.#change(appRouter.matchRoute(undefined, '/flarn/loginIndexPage').route);
  }

  async #onLoginSuccess({ onLogin = false } = {}) {
    this.#leaveAccount();
    const login = this.#login.start();
    this.#invitations = new InvitedJoinedHandler();
    this.#invitations.onInitState();
    await FamilyModel.initUid();
    if (login.aborted) return;
    void this.checkFamilyInfo({ onLogin });
    void LoginNotify.notify2ServiceLogin();
    const { uid = '' } = await FamilyModel.quickGetCurrAccountInfo();
    await messageCenter.online(uid);
  }

  #leaveAccount() {
    this.#login.end();
    this.#check.end();
    this.#hadFamily = false;
    this.#needsFirstScan = false;
    this.#invitations?.onDispose();
    this.#invitations = undefined;
  }

  /** Sees to it that the user has a family: one to join, or one of their own. */
  async checkFamilyInfo({ onLogin = false } = {}) {
    const invitations = this.#invitations;
    if (!invitations) return;
    const run = this.#check.start();
    // The pages of a login stay open until it is known what comes after them.
    if (!onLogin) this.#change();
    const canLoadFromLocal = this.#isFirstLoad && !onLogin;
    this.#isFirstLoad = false;
    const families = await FamilyModel.getFamilies({
      force: true,
      canLoadFromLocal,
      asyncCallBack: (fresh) => {
        if (!run.aborted && !fresh.data?.length) void this.checkFamilyInfo();
      },
    });
    if (run.aborted) return;
    if (!families) {
      this.#change(this.#networkError);
      return;
    }
    const hasFamily = Boolean(families.data?.length);
    const recheck = this.#hadFamily;
    this.#hadFamily = hasFamily;
    console.info(`checkFamilyInfo() hasFamily:${hasFamily}`);
    if (hasFamily) {
      if (onLogin) appRouter.popUntil('/');
      await this.#onFamilyInit(invitations, run);
      if (run.aborted) return;
      this.#scan(this.#needsFirstScan ? scanForNewFamily : scanNewPhotos);
      this.#needsFirstScan = false;
      return;
    }
    const isInvited = await invitations.checkInvitedWithoutFamily({ recheck });
    if (run.aborted) return;
    if (!isInvited) void appRouter.navigateTo('/flarn/createFamilyPage', { removeUtil: '/' });
    this.#change(undefined, { needsFamily: true });
  }

  /** For a family that the user has joined elsewhere. What lies above the album is finished first. */
  async #enterFamily() {
    await awaitHomePage();
    if (this.#needsFamily) await this.checkFamilyInfo();
  }

  #scan(scan: typeof scanNewPhotos) {
    this.#scanTime = Date.now();
    void scan(this.#login.signal);
  }

  async #onFamilyInit(invitations: InvitedJoinedHandler, run: AbortSignal) {
    console.info('homepage onFamilyInit');
    this.#change();
    const isInvited = await invitations.checkInviteWithFamily();
    if (run.aborted) return;
    if (!isInvited) void notiPermissionManager.checkPermissionAfterCreatorEnter();
    console.info('homepage onFamilyInit normal');
    eventBus.emit('family_init_finish', isInvited);
  }

  #handleFamilyCreated() {
    const login = this.#login.signal;
    if (login.aborted) return;
    // They are there by the time the user has answered.
    void FamilyModel.getFamilies({ force: true });
    PermissionHelper.requestImagePermissionWithDialog(
      (granted) => {
        const params = { ev_ct: 'storageauth', success: String(granted) };
        void new UserTrack('kirn', { pageName: 'any' }).custom('storageauth', params);
        if (login.aborted) return;
        closeAllPages();
        this.#needsFirstScan = granted;
        void this.checkFamilyInfo();
      },
      { cancelConfirm: true },
    );
  }

  #change(gate?: RouteSettings, { needsFamily = false } = {}) {
    this.#gate = gate;
    this.#needsFamily = needsFamily;
    this.notify();
  }

  /** The view, whose code comes with this one. */
  build(pageController: PageController) {
    return <AlbumHome state={this} pageController={pageController} />;
  }
}

interface AlbumHomeProps {
  state: MainPageState;
  pageController: PageController;
}

/** Also there while nobody is logged in: the pages of the way in come and go above it. */
function AlbumHome({ state, pageController }: AlbumHomeProps) {
  const store = FeedsStoreInstance.getStore();
  const hasFamily = useChanges(store, () => getFamilies(store.state.familyData).length > 0);
  const needsFamily = useChanges(state, () => state.needsFamily);
  if (hasFamily) return <MultiTabChannel pageController={pageController} />;
  return <EmptyAlbum onCreate={needsFamily ? () => state.checkFamilyInfo() : undefined} />;
}
