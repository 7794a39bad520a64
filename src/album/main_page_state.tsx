import { notiPermissionManager } from '../backup/noti_permission_manager';
import { UserActiveDateRecorder } from '../backup/user_active_date_recorder';
import type { FamilyData } from '../family/family_item';
import { FamilyModel } from '../family/family_model';
import { messageCenter } from '../interactions/message_center';
import { ChangeNotifier } from '../platform/change_notifier';
import { lifecycle } from '../platform/lifecycle';
import { InvitedJoinedHandler } from '../relatives/invited_joined_handler';
import { eventBus } from '../shell/events/event_bus';
import { LoginNotify } from '../shell/network/login_notify';
import { zqAccountPlugin } from '../shell/plugins/zq_account_plugin';
import { appRouter } from '../shell/router/router';
import { UserTrack } from '../telemetry/user_track';
import { appNavigator } from '../toolkit/navigator/app_navigator';
import type { Route } from '../toolkit/navigator/route';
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

interface CheckOptions {
  /** Whether somebody has just logged in: the pages for that are still open. */
  onLogin?: boolean;
}

/** A page that has to lie above the home page for now. Another gate opens the page anew. */
export interface Gate {
  readonly path: string;
}

/** What the home pages do from the login on: the user gets a family, and sees it. */
export class MainPageState extends ChangeNotifier<void> {
  /** There is one for each login. */
  #invitations: InvitedJoinedHandler | undefined;
  #families: FamilyData | undefined;
  #gate: Gate | undefined;
  #isFirstLoad = true;
  #errorPage: Route | undefined;
  #isDisposed = false;
  readonly #unsubscribe = lifecycle.subscribe((state) => {
    if (state === 'resumed') UserActiveDateRecorder.recordToday();
  });

  /** Where the way in begins. It ends when the families are known, and a logout begins it anew. */
  get gate() {
    return this.#gate;
  }

  /** Nothing until they have been loaded for the first time. */
  get families() {
    return this.#families;
  }

  async checkLogin() {
    UserActiveDateRecorder.recordToday();
    const isLogin = await zqAccountPlugin.isLogin();
    if (this.#isDisposed) return;
    zqAccountPlugin.onAccounLoginSuccess(this.#handleLogin);
    zqAccountPlugin.onAccountLogoutSuccess(this.#handleLogout);
    eventBus.on('EVENT_VOG_CHECK_CREATE_FAMILY', this.checkFamilyInfo);
    eventBus.on('EVENT_VOG_FAMILY_CREATED', this.#handleFamilyCreated);
    for (const event of familyEvents) eventBus.on(event, this.#reload);
    if (isLogin) await this.#onLoginSuccess();
    else this.#needLogin(true);
  }

  dispose() {
    this.#isDisposed = true;
    this.#leaveAccount();
    this.#unsubscribe();
    zqAccountPlugin.offEvent(this.#handleLogin);
    zqAccountPlugin.offEvent(this.#handleLogout);
    eventBus.off('EVENT_VOG_CHECK_CREATE_FAMILY', this.checkFamilyInfo);
    eventBus.off('EVENT_VOG_FAMILY_CREATED', this.#handleFamilyCreated);
    for (const event of familyEvents) eventBus.off(event, this.#reload);
  }

  /** Sees to it that the user has a family: one to join, or one of their own. */
  readonly checkFamilyInfo = async (args?: unknown, { onLogin = false }: CheckOptions = {}) => {
    const invitations = this.#invitations;
    if (!invitations) return;
    // That there was none may be over.
    if (!this.#families?.data?.length) this.#show(undefined);
    const canLoadFromLocal = this.#isFirstLoad && !onLogin;
    this.#isFirstLoad = false;
    const families = await this.#loadFamilies({ canLoadFromLocal });
    // Somebody else may use the app by now, or nobody.
    if (invitations !== this.#invitations) return;
    if (!families) {
      this.#showNetworkErrorPage(() => this.checkFamilyInfo(args, { onLogin }));
      return;
    }
    const hasFamily = Boolean(families.data?.length);
    console.info(`checkFamilyInfo() hasFamily:${hasFamily}, ${args}`);
    if (hasFamily) {
      await this.#onFamilyInit(invitations, { onLogin });
      return;
    }
    const isInvited = await invitations.checkInvitedWithoutFamily();
    if (invitations !== this.#invitations) return;
    if (!isInvited) void appRouter.navigateTo('/flarn/createFamilyPage', { removeUtil: '/' });
    this.#needLogin(false);
  };

  readonly #handleLogin = () => void this.#onLoginSuccess({ onLogin: true });

  readonly #handleLogout = () => {
    this.#leaveAccount();
    followLaunchLinks();
    this.#needLogin(true);
  };

  #needLogin(isNeeded: boolean) {
    this.#gate = isNeeded ? { path: '/flarn/loginIndexPage' } : undefined;
    this.notify();
  }

  async #onLoginSuccess({ onLogin = false }: CheckOptions = {}) {
    this.#leaveAccount();
    const invitations = new InvitedJoinedHandler();
    invitations.onInitState();
    this.#invitations = invitations;
    this.notify();
    await FamilyModel.initUid();
    if (invitations !== this.#invitations) return;
    void this.checkFamilyInfo(undefined, { onLogin });
    void LoginNotify.notify2ServiceLogin();
    const { uid = '' } = await FamilyModel.quickGetCurrAccountInfo();
    await messageCenter.online(uid);
  }

  #leaveAccount() {
    this.#invitations?.onDispose();
    this.#invitations = undefined;
    this.#show(undefined);
  }

  #show(families: FamilyData | undefined) {
    this.#families = families;
    this.notify();
  }

  /** Loads and shows them. The last known list will do at first, if there is one. */
  async #loadFamilies({ canLoadFromLocal = false } = {}): Promise<FamilyData | undefined> {
    const invitations = this.#invitations;
    const families = await FamilyModel.getFamilies({
      force: true,
      canLoadFromLocal,
      asyncCallBack: (fresh) => {
        if (invitations !== this.#invitations) return;
        if (fresh.data?.length) this.#show(fresh);
        // Without known ones the check that is under way finds out by itself.
        else if (this.#families?.data?.length) void this.checkFamilyInfo();
      },
    });
    // That there is none, only the server can tell.
    if (canLoadFromLocal && families?.data?.length === 0) return this.#loadFamilies();
    if (families && invitations === this.#invitations) this.#show(families);
    return families;
  }

  readonly #reload = async () => {
    if (!(await this.#loadFamilies())) void this.checkFamilyInfo();
  };

  #showNetworkErrorPage(retry: () => void) {
    if (this.#errorPage?.isOpen) return;
    const page = appNavigator.push({
      view: () => (
        <NetworkErrorPage
          onTap={() => {
            page.close();
            retry();
          }}
        />
      ),
      transition: slideFromBelow,
    });
    this.#errorPage = page;
  }

  async #onFamilyInit(invitations: InvitedJoinedHandler, { onLogin }: CheckOptions) {
    console.info('homepage onFamilyInit');
    if (onLogin) appRouter.popUntil('/');
    this.#needLogin(false);
    const isInvited = await invitations.checkInviteWithFamily();
    if (invitations !== this.#invitations) return;
    if (!isInvited) void notiPermissionManager.checkPermissionAfterCreatorEnter();
    console.info('homepage onFamilyInit normal');
    eventBus.emit('family_init_finish', isInvited);
  }

  readonly #handleFamilyCreated = () => {
    const invitations = this.#invitations;
    if (!invitations) return;
    // They are there by the time the user has answered.
    void this.#loadFamilies();
    PermissionHelper.requestImagePermissionWithDialog(
      (granted) => {
        const params = { ev_ct: 'storageauth', success: String(granted) };
        void new UserTrack('kirn', { pageName: 'any' }).custom('storageauth', params);
        if (invitations !== this.#invitations) return;
        appRouter.popUntil('/');
        void this.checkFamilyInfo();
      },
      { cancelConfirm: true },
    );
  };

  /** The view, whose code comes with this one. */
  build() {
    return <AlbumHome state={this} />;
  }
}

/** Also there while nobody is logged in: the pages of the way in come and go above it. */
function AlbumHome({ state }: { state: MainPageState }) {
  const families = useChanges(state, () => state.families);
  return <FamilyOverview families={families} onCreate={() => state.checkFamilyInfo()} />;
}
