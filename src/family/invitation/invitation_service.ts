import { network } from '../../platform/network';
import { eventBus } from '../../shell/events/event_bus';
import { ULog } from '../../shell/plugins/ulog';
import { zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';
import { record, text } from '../../toolkit/record';
import { Toast } from '../../ui/toast/toast';
import type { FamilyInviteItem } from '../family_invite_response';
import { FamilyModel } from '../family_model';
import { AcceptNotices } from './accept_notices';
import {
  getFamilyInviteList,
  getFamilyInviteListByCode,
  refuseFamilyInvite,
} from './find_invitations';
import { InvitationModel } from './invitation_model';
import { InviteCode } from './invite_code';
import { sendInvitation, sendInvitationByCode } from './send_invitation';
import { invitationShare } from './share_invitation';
import { TabGuideTrigger } from './tab_guide_trigger';

class InviteLink extends record({ code: text('biz_invite_code') }) {}

/**
 * All that the app does about invitations. Those to the user are found by a link, by a code in the
 * clipboard or by the account's phone number, and wait here until a page asks the user.
 */
export class InvitationService {
  static readonly sendInvitation = sendInvitation;
  static readonly sendInvitationByCode = sendInvitationByCode;

  readonly refuseFamilyInvite = refuseFamilyInvite;
  readonly invitationShare = invitationShare;
  /** Found before the login. The pages around that keep it here. */
  loginInviteItem: FamilyInviteItem | undefined;
  #model = new InvitationModel();
  readonly #code = new InviteCode();
  readonly #acceptNotices = new AcceptNotices();
  readonly #tabGuide = new TabGuideTrigger();

  /** Where the invite code comes from: "scheme" for a link, "pasted", "none" or empty. */
  get inviteCodeSource() {
    return this.#code.source;
  }

  /** Takes the link of an invitation that has opened the app. */
  readonly inviteLinkHandler = (payload: Record<string, unknown>) => {
    const { code } = InviteLink.fromJson(payload);
    if (!code) return;
    this.#code.takeLink(code);
    tellLink();
  };

  /** Drops an invitation and its code once the user has decided, by default that they are asked about. */
  clearInvitation(invitation?: FamilyInviteItem) {
    this.loginInviteItem = undefined;
    const { inviteCode = '' } = this.#model.endInvitation(invitation) ?? {};
    void this.#code.clear(inviteCode);
  }

  /** The invitation with the invite code, which stays. Fails if nobody knows whether there is one. */
  async currentInviteInfoByCode({ reCheckClipboard = false } = {}) {
    const { code, answer } = await this.#lookUpCode(reCheckClipboard);
    if (code && !answer) throw new Error('The server tells nothing about the invite code');
    return answer?.data;
  }

  /**
   * Looks for invitations, and gives all that wait for the user. Fails if the server doesn't tell those
   * to the account.
   */
  async checkHandleInviteInfo({
    checkInviteCode = false,
    checkInviteUid = false,
    reCheckClipboard = false,
  } = {}) {
    log(
      `checkHandleInviteInfo() checkInviteCode: ${checkInviteCode} checkInviteUid: ${checkInviteUid} reCheckClipboard: ${reCheckClipboard}`,
    );
    if (checkInviteCode) {
      const { code, answer } = await this.#lookUpCode(reCheckClipboard);
      log(`currentInviteInfoByCode() familyInviteItem: ${describe(answer?.data)}`);
      // Without an answer the next check asks again.
      if (answer) void this.#code.clear(code);
      this.#model.addInviteItem(answer?.data);
    }
    if (checkInviteUid) {
      // After a logout there is another one, and the old account's invitations don't get into it.
      const model = this.#model;
      const invitations = await findInvitationsOfAccount();
      log(`currentInviteInfoByUid() familyInviteList: ${invitations.length}`);
      model.addInviteList(invitations);
    }
    return this.#model.inviteList;
  }

  /** Takes out the next invitation, by default without those that the user has no use for. */
  async popInviteItem({ checkHasJoined = true } = {}) {
    let invitation = this.#model.popInviteItem();
    while (invitation && checkHasJoined && (await hasJoinedFamily(invitation))) {
      invitation = this.#model.popInviteItem();
    }
    if (invitation) {
      log(`popInviteItem() checkHasJoined: ${checkHasJoined} invitedItem: ${describe(invitation)}`);
    }
    return invitation;
  }

  /** Tells which invitation the user is asked about. It comes again unless they decide. */
  updateShowingDialogInviteItem(invitation: FamilyInviteItem) {
    this.loginInviteItem = undefined;
    this.#model.showingDialogInviteItem = invitation;
  }

  /** Forgets the invitations that wait. They belong to the account that has logged out. */
  clearInviteModel() {
    this.#model = new InvitationModel();
  }

  /** Takes a notice that somebody has joined by an invitation of the user. */
  acceptInviteNotice(notice: { readonly body?: unknown }) {
    this.#acceptNotices.add(notice);
  }

  /** To be called for each moment that the server has taken. */
  onMomentPreCreated() {
    this.#tabGuide.countMoment();
  }

  /** To be called when the user has scrolled the album by more than two screens. */
  hasSlidingTwoScreens() {
    this.#tabGuide.countScroll();
  }

  async #lookUpCode(reCheckClipboard: boolean) {
    const { text: inviteCode, source, isNewLink } = await this.#code.get(reCheckClipboard);
    const answer = inviteCode ? await getFamilyInviteListByCode(inviteCode) : undefined;
    if (answer?.data) Object.assign(answer.data, { inviteCode, inviteCodeType: source });
    if (!answer && isNewLink) tellLinkLater();
    return { code: inviteCode, answer };
  }
}

export const invitationService = new InvitationService();

function tellLink() {
  eventBus.emit('EVENT_VOG_INVITATION_FROM_INVITE', { src: 'deeplink' });
}

/** The user has tapped a link, and the server doesn't answer. */
function tellLinkLater() {
  Toast.show('邀请加载失败，请检查网络情况', { duration: Toast.LENGTH_LONG });
  const unsubscribe = network.subscribe((state) => {
    if (state === 'none') return;
    unsubscribe();
    tellLink();
  });
}

async function findInvitationsOfAccount() {
  if (!(await zqAccountPlugin.isLogin())) return [];
  const answer = await getFamilyInviteList();
  if (!answer) throw new Error('The server tells no invitations to the account');
  const invitations = answer.data ?? [];
  for (const invitation of invitations) if (invitation) invitation.inviteCodeType = 'contact';
  return invitations;
}

/** Whether the user is in the family already, or has sent the invitation. */
async function hasJoinedFamily({ familyId, inviteBy }: FamilyInviteItem) {
  const families = await FamilyModel.getFamilies();
  if (families?.data?.some((family) => family?.familyId === familyId)) return true;
  const account = await zqAccountPlugin.currentAccountInfo().catch(() => undefined);
  return account?.uid !== undefined && account.uid === inviteBy;
}

function log(message: string) {
  ULog.i('InvitationService', message);
}

/** Not by its code or number: whoever reads them in a log could join. */
function describe(invitation?: FamilyInviteItem) {
  return invitation?.familyId ?? null;
}
