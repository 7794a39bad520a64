import type { AcceptInviteItem } from '../family/accept_invite_item';
import type { FamilyInviteItem } from '../family/family_invite_response';
import { FamilyModel } from '../family/family_model';
import { invitationService } from '../family/invitation/invitation_service';
import { lifecycle } from '../platform/lifecycle';
import { eventBus } from '../shell/events/event_bus';
import { pageNavigatorObserver } from '../shell/router/page_navigator_observer';
import { appNavigator } from '../toolkit/navigator/app_navigator';
import type { Route } from '../toolkit/navigator/route';
import { showZQDialog } from '../ui/dialog/show_zq_dialog';
import { showInvitation } from './invited/show_invitation';

/** Where to look for invitations anew. The first check after a login looks by code and account. */
interface CheckOptions {
  recheckInviteCode?: boolean;
  recheckInviteUid?: boolean;
  reCheckClipboard?: boolean;
}

const invitedPage = '/flarn/babyInvitedPage';
const roleTypePage = '/flarn/invitedRoleTypeSelect';

/** How long a page takes to make way for the one below it, in milliseconds. */
const pageTransition = 300;

/**
 * Brings the invitations that wait to the user, and tells when relatives have joined by the user's
 * own. It lives from a login to the logout.
 */
export class InvitedJoinedHandler {
  /** Who has joined and hasn't been greeted yet. */
  #pendingAcceptList: readonly AcceptInviteItem[] = [];
  #hasCheckedInvitations = false;
  #isDisposed = false;
  #dialog: Route | undefined;
  /** One check after the other, or two of them would each open an invitation. */
  #lastCheck: Promise<unknown> = Promise.resolve();
  #unsubscribe: (() => void)[] = [];

  onInitState() {
    eventBus.on('EVENT_VOG_INVITATION_ACCEPT_NOTICE_INVITE', this.#onHxmMemberJoined);
    eventBus.on('EVENT_VOG_INVITATION_FROM_INVITE', this.#checkShowInvitedDialogFromEvent);
    this.#unsubscribe = [
      pageNavigatorObserver.notifier.subscribe(() => {
        setTimeout(() => this.#checkShowMemberJoinedAnim(), pageTransition);
      }),
      lifecycle.subscribe((state) => {
        if (state === 'resumed') void this.#onResumeCheckInvited();
      }),
    ];
  }

  onDispose() {
    this.#isDisposed = true;
    this.#pendingAcceptList = [];
    eventBus.off('EVENT_VOG_INVITATION_ACCEPT_NOTICE_INVITE', this.#onHxmMemberJoined);
    eventBus.off('EVENT_VOG_INVITATION_FROM_INVITE', this.#checkShowInvitedDialogFromEvent);
    for (const unsubscribe of this.#unsubscribe) unsubscribe();
    invitationService.clearInviteModel();
  }

  /** For a user without a family. Tells whether an invitation is shown, on a page of its own. */
  checkInvitedWithoutFamily(options: CheckOptions = {}) {
    return this.#inTurn(async () => {
      const { loginInviteItem } = invitationService;
      if (loginInviteItem && !this.#isShowing) {
        showInvitation(roleTypePage, loginInviteItem);
        return true;
      }
      await this.#search(options);
      return (
        this.#isShowing || this.#showNext((invitation) => showInvitation(invitedPage, invitation))
      );
    });
  }

  /** For a user with families. Tells whether an invitation is shown, in a dialog. */
  checkInviteWithFamily(options: CheckOptions = {}) {
    return this.#inTurn(async () => {
      // What was found before the login is found again here.
      invitationService.loginInviteItem = undefined;
      await this.#search(options);
      return this.#isShowing || this.#showNext((invitation) => this.#showDialog(invitation));
    });
  }

  #inTurn(check: () => Promise<boolean>) {
    const result = this.#lastCheck.then(() => {
      // Others of the family that is being shown would only come again after the user's answer.
      if (!this.#isShowing) invitationService.updateShowingDialogInviteItem(undefined);
      return check();
    });
    this.#lastCheck = result.catch(() => {});
    return result;
  }

  get #isShowing() {
    return (this.#dialog?.isOpen ?? false) || isPageOpen();
  }

  async #search({ recheckInviteCode, recheckInviteUid, reCheckClipboard }: CheckOptions) {
    const isFirst = !this.#hasCheckedInvitations;
    this.#hasCheckedInvitations = true;
    const checkInviteCode = isFirst || recheckInviteCode;
    const checkInviteUid = isFirst || recheckInviteUid;
    if (!checkInviteCode && !checkInviteUid) return;
    try {
      await invitationService.checkHandleInviteInfo({
        checkInviteCode,
        checkInviteUid,
        reCheckClipboard,
      });
    } catch (error) {
      // An invitation that can't be read must not keep the user out.
      console.info(error);
    }
  }

  async #showNext(show: (invitation: FamilyInviteItem) => void) {
    const invitation = await invitationService.popInviteItem();
    if (!invitation || this.#isDisposed) return false;
    show(invitation);
    return true;
  }

  async #showDialog(invitation: FamilyInviteItem) {
    invitationService.updateShowingDialogInviteItem(invitation);
    this.#dialog = showZQDialog({
      builder: async () => {
        const { InvitedDialog } = await import('./invited_dialog');
        return <InvitedDialog inviteItem={invitation} />;
      },
    });
    await this.#dialog.result;
    if (!this.#isDisposed) await this.checkInviteWithFamily();
  }

  /** A link has brought an invite code. */
  readonly #checkShowInvitedDialogFromEvent = async () => {
    const families = await FamilyModel.getFamilies();
    // The code stays for the time when the families are known.
    if (!families || this.#isDisposed) return;
    if (families.data?.length) await this.checkInviteWithFamily({ recheckInviteCode: true });
    else await this.checkInvitedWithoutFamily({ recheckInviteCode: true });
  };

  async #onResumeCheckInvited() {
    if ((await FamilyModel.getFamilyCount()) === 0) return;
    await this.checkInviteWithFamily({
      recheckInviteCode: true,
      recheckInviteUid: true,
      reCheckClipboard: true,
    });
  }

  readonly #onHxmMemberJoined = (data: unknown) => {
    const { accept_list } = data as { accept_list: AcceptInviteItem[] };
    this.#pendingAcceptList = accept_list;
    void this.#checkShowMemberJoinedAnim();
  };

  /** Greets new members once the home page is on top. */
  async #checkShowMemberJoinedAnim() {
    const members = this.#pendingAcceptList;
    if (members.length === 0 || pageNavigatorObserver.getCurrRouterName() !== '/') return;
    this.#pendingAcceptList = [];
    const { MemberJoinedGuide } = await import('./member_joined/member_joined_guide');
    MemberJoinedGuide.showGuide(members);
  }
}

/** Whether the user is busy with an invitation on a page, which can have led to the next one. */
function isPageOpen() {
  return appNavigator.layers.some(({ isOpen, name = '' }) => {
    const [path = ''] = name.split('?');
    return isOpen && [invitedPage, roleTypePage].includes(path);
  });
}
