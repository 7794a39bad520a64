import type { AcceptInviteItem } from '../family/accept_invite_item';
import type { FamilyInviteItem } from '../family/family_invite_response';
import { FamilyModel } from '../family/family_model';
import { invitationService } from '../family/invitation/invitation_service';
import { lifecycle } from '../platform/lifecycle';
import { eventBus } from '../shell/events/event_bus';
import { busyRoute } from '../shell/router/busy_route';
import { pageNavigatorObserver } from '../shell/router/page_navigator_observer';
import { loadCode } from '../toolkit/load_code';
import { appNavigator } from '../toolkit/navigator/app_navigator';
import { showZQDialog } from '../ui/dialog/show_zq_dialog';
import { showInvitation } from './invited/show_invitation';

interface CheckOptions {
  /** Looks anew for invitations to the account, and for a copied code. */
  recheck?: boolean;
}

/** How long a page takes to make way for the one below it, in milliseconds. */
const pageTransition = 300;

/**
 * Brings the invitations that wait to the user, and tells when relatives have joined by the user's
 * own. It lives from a login to the logout.
 */
export class InvitedJoinedHandler {
  /** Whoever is away from the home page hears only of the last ones who have joined. */
  #pendingAcceptList: readonly AcceptInviteItem[] = [];
  /** They wait for the end of a greeting, or for its code. */
  #membersToGreet: readonly AcceptInviteItem[] = [];
  #isGreeting = false;
  #hasCheckedInvitations = false;
  #isDisposed = false;
  /** One check after the other, or two of them would each open an invitation. */
  #lastCheck: Promise<unknown> | undefined;
  #unsubscribe: (() => void)[] = [];

  onInitState() {
    this.#unsubscribe = [
      eventBus.on('EVENT_VOG_INVITATION_ACCEPT_NOTICE_INVITE', this.#onHxmMemberJoined),
      eventBus.on('EVENT_VOG_INVITATION_FROM_INVITE', () => void this.#checkAgain()),
      pageNavigatorObserver.notifier.subscribe(() => {
        setTimeout(() => this.#checkShowMemberJoinedAnim(), pageTransition);
      }),
      lifecycle.subscribe((state) => {
        if (state === 'resumed') void this.#checkAgain({ recheck: true });
      }),
    ];
  }

  onDispose() {
    this.#isDisposed = true;
    this.#pendingAcceptList = [];
    this.#membersToGreet = [];
    for (const unsubscribe of this.#unsubscribe) unsubscribe();
    invitationService.clearInviteModel();
    // It may lie below another home page, where the next user would find it.
    busyRoute.current?.close();
  }

  /** For a user without a family. Tells whether an invitation is shown, on a page of its own. */
  checkInvitedWithoutFamily(options: CheckOptions = {}) {
    return this.#inTurn(async () => {
      const { loginInviteItem } = invitationService;
      if (!loginInviteItem) await this.#search(options);
      // The welcome page has shown that one already.
      const page = loginInviteItem ? 'invitedRoleTypeSelect' : 'babyInvitedPage';
      const show = (invitation: FamilyInviteItem) => showInvitation(`/flarn/${page}`, invitation);
      return this.#showNext(show, loginInviteItem);
    });
  }

  /** For a user with families. Tells whether an invitation is shown, in a dialog. */
  checkInviteWithFamily(options: CheckOptions = {}) {
    return this.#inTurn(async () => {
      // What was found before the login is found again here.
      invitationService.loginInviteItem = undefined;
      await this.#search(options);
      return this.#showNext((invitation) => this.#showDialog(invitation));
    });
  }

  #inTurn(check: () => Promise<boolean>) {
    const result = Promise.resolve(this.#lastCheck).then(check);
    this.#lastCheck = result.catch(() => {});
    return result;
  }

  async #search({ recheck = false }: CheckOptions) {
    try {
      await invitationService.checkHandleInviteInfo({
        checkInviteCode: true,
        checkInviteUid: recheck || !this.#hasCheckedInvitations,
        reCheckClipboard: recheck,
      });
      this.#hasCheckedInvitations = true;
    } catch (error) {
      // Without an answer that can be read the next check looks again, and nobody is kept out.
      console.info(error);
    }
  }

  async #showNext(show: (invitation: FamilyInviteItem) => unknown, first?: FamilyInviteItem) {
    if (this.#isDisposed) return false;
    const busy = busyRoute.current;
    if (busy?.isOpen && busy.container === appNavigator.top?.container) return true;
    const invitation = first ?? (await invitationService.popInviteItem());
    if (!invitation || this.#isDisposed) return false;
    // It would stay below another home page.
    busy?.close();
    invitationService.updateShowingDialogInviteItem(invitation);
    try {
      await show(invitation);
      return true;
    } catch (error) {
      // Without its code the next check shows it.
      reportError(error);
      return false;
    }
  }

  async #showDialog(invitation: FamilyInviteItem) {
    const { InvitedDialog } = await loadCode(() => import('./invited_dialog'));
    if (this.#isDisposed) return;
    const dialog = showZQDialog({ child: <InvitedDialog inviteItem={invitation} /> });
    busyRoute.current = dialog;
    void dialog.result.then(() => this.#checkAgain());
  }

  /** Only after the home page's first check, which finds all that has come before it. */
  async #checkAgain(options?: CheckOptions) {
    if (!this.#lastCheck) return;
    const families = await FamilyModel.getFamilies();
    if (!families || this.#isDisposed) return;
    if (families.data?.length) await this.checkInviteWithFamily(options);
    else await this.checkInvitedWithoutFamily(options);
  }

  readonly #onHxmMemberJoined = ({ accept_list }: { accept_list: readonly AcceptInviteItem[] }) => {
    this.#pendingAcceptList = accept_list;
    void this.#checkShowMemberJoinedAnim();
  };

  /** Greets new members once the home page is on top. */
  async #checkShowMemberJoinedAnim() {
    if (pageNavigatorObserver.getCurrRouterName() !== '/') return;
    this.#membersToGreet = [...this.#membersToGreet, ...this.#pendingAcceptList];
    this.#pendingAcceptList = [];
    if (this.#membersToGreet.length === 0) return;
    const { MemberJoinedGuide } = await loadCode(
      () => import('./member_joined/member_joined_guide'),
    );
    const members = this.#membersToGreet;
    if (members.length === 0 || this.#isGreeting) return;
    this.#membersToGreet = [];
    this.#isGreeting = true;
    MemberJoinedGuide.showGuide(members, {
      onFinish: () => {
        this.#isGreeting = false;
        void this.#checkShowMemberJoinedAnim();
      },
    });
  }
}
