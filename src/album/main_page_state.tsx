import { notiPermissionManager } from '../backup/noti_permission_manager';
import { UserActiveDateRecorder } from '../backup/user_active_date_recorder';
import { FamilyModel } from '../family/family_model';
import { messageCenter } from '../interactions/message_center';
import { afterFrame } from '../platform/after_frame';
import { ChangeNotifier } from '../platform/change_notifier';
import { lifecycle } from '../platform/lifecycle';
import { InvitedJoinedHandler } from '../relatives/invited_joined_handler';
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
import { useChanges } from '../toolkit/use_changes';
import { NetworkErrorPage } from '../ui/page_states/network_error_page';
import { PermissionHelper } from '../ui/permission_helper/permission_helper';
import { FamilyOverview } from './family_overview';
import { followLaunchLinks } from './follow_launch_links';

/** After them the user's families are no longer what they were. */
const familyEvents = [
  'EVENT_VOG_ACCEPT_INVITE_SUCCESS',
  'EVENT_VOG_QUIT_FAMILY_SUCCESS',
  'EVENT_VOG_BABY_INFO_UPDATED',
  'EVENT_VOG_INVITATION_ROLE_TYPE_CHANGE',
] as const;

/** In every container: what lies there was for a user who has gone, or had no family. */
function closeAllPages() {
  for (const route of appNavigator.layers.toReversed()) if (route.name !== '/') route.close();
}

/** Opens the moments of all families that are shown, and has their backups go on. */
async function loadMoments() {
  if (!FamilyModel.lastFamilies?.data?.length) return;
  // The first screen comes before their code.
  await afterFrame();
  const { MomentManager } = await loadCode(() => import('../moments/engine/moment_manager'));
  const families = FamilyModel.lastFamilies?.data ?? [];
  await MomentManager.loadAllFamilyData(families.flatMap((family) => family ?? []));
}

/** Has the daily scan look for new photos of the children. */
async function scanNewPhotos(login: AbortSignal) {
  await afterFrame();
  const { ScanIncreaseManager } = await loadCode(
    () => import('../scan/increase/scan_increase_manager'),
  );
  if (!login.aborted) await ScanIncreaseManager.check();
}

/** Looks through the gallery for the children of the family that the user has just created. */
async function scanForNewFamily(login: AbortSignal) {
  const family = await FamilyModel.getMyCreatedFamily();
  if (!family) return;
  const { ScanDetectManager } = await loadCode(() => import('../scan/engine/scan_detect_manager'));
  if (!login.aborted) await ScanDetectManager.startScanDetect(family);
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
  #isFirstLoad = true;
  /** Whether the family that the user has created is to be scanned for, once it is loaded. */
  #needsFirstScan = false;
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
    zqAccountPlugin.onAccounLoginSuccess(this.#handleLogin);
    zqAccountPlugin.onAccountLogoutSuccess(this.#handleLogout);
    this.#unsubscribe = [
      () => zqAccountPlugin.offEvent(this.#handleLogin),
      () => zqAccountPlugin.offEvent(this.#handleLogout),
      lifecycle.subscribe((state) => {
        if (state === 'resumed') UserActiveDateRecorder.recordToday();
      }),
      FamilyModel.subscribe(() => {
        // Others ask the server too.
        const isOver = this.#gate === this.#networkError && FamilyModel.lastFamilies;
        if (isOver) void this.checkFamilyInfo();
        void loadMoments();
      }),
      eventBus.on('EVENT_VOG_CHECK_CREATE_FAMILY', () => this.checkFamilyInfo()),
      eventBus.on('EVENT_VOG_FAMILY_CREATED', () => this.#handleFamilyCreated()),
      ...familyEvents.map((event) => eventBus.on(event, () => this.#reload())),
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
    console.info(`checkFamilyInfo() hasFamily:${hasFamily}`);
    if (hasFamily) {
      if (onLogin) appRouter.popUntil('/');
      await this.#onFamilyInit(invitations, run);
      if (run.aborted) return;
      const scan = this.#needsFirstScan ? scanForNewFamily : scanNewPhotos;
      void scan(this.#login.signal);
      this.#needsFirstScan = false;
      return;
    }
    const isInvited = await invitations.checkInvitedWithoutFamily();
    if (run.aborted) return;
    if (!isInvited) void appRouter.navigateTo('/flarn/createFamilyPage', { removeUtil: '/' });
    this.#change(undefined, { needsFamily: true });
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

  async #reload() {
    const families = await FamilyModel.getFamilies({ force: true });
    if (!families?.data?.length) void this.checkFamilyInfo();
  }

  #change(gate?: RouteSettings, { needsFamily = false } = {}) {
    this.#gate = gate;
    this.#needsFamily = needsFamily;
    this.notify();
  }

  /** The view, whose code comes with this one. */
  build() {
    return <AlbumHome state={this} />;
  }
}

/** Also there while nobody is logged in: the pages of the way in come and go above it. */
function AlbumHome({ state }: { state: MainPageState }) {
  const families = useChanges(FamilyModel, () => FamilyModel.lastFamilies);
  const needsFamily = useChanges(state, () => state.needsFamily);
  const create = () => state.checkFamilyInfo();
  return <FamilyOverview families={families} onCreate={needsFamily ? create : undefined} />;
}
