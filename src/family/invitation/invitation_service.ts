import { network } from '../../platform/network';
import { eventBus } from '../../shell/events/event_bus';
import { ULog } from '../../shell/plugins/ulog';
import { zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';
import { record, text } from '../../toolkit/record';
import { Toast } from '../../ui/toast/toast';
import type { FamilyInviteItem } from '../family_invite_response';
import { FamilyModel } from '../family_model';
import { getFamily } from '../get_families';
import { AcceptNotices } from './accept_notices';
import {
  getFamilyInviteList,
  getFamilyInviteListByCode,
  refuseFamilyInvite,
} from './find_invitations';
import { InvitationModel } from './invitation_model';
import { InviteCodes } from './invite_codes';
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

  readonly invitationShare = invitationShare;
  /** Found before the login. The pages around that keep it here. */
  loginInviteItem: FamilyInviteItem | undefined;
  #model = new InvitationModel();
  readonly #codes = new InviteCodes();
  /** The family that each code has led to. */
  readonly #codeFamilies = new Map<string, string | undefined>();
  /** Whether a link has come that nobody has looked up yet. */
  #hasNewLink = false;
  readonly #acceptNotices = new AcceptNotices();
  readonly #tabGuide = new TabGuideTrigger();

  /** Where the invite code comes from: "scheme" for a link, "pasted", "none" or empty. */
  get inviteCodeSource() {
    return this.#codes.source;
  }

  /** Takes the link of an invitation that has opened the app. */
  readonly inviteLinkHandler = (payload: Record<string, unknown>) => {
    const { code } = InviteLink.fromJson(payload);
    if (!code) return;
    this.#codes.takeLink(code);
    this.#hasNewLink = true;
    tellLink();
  };

  /** Once the user has decided about an invitation, by default the one that they are asked about. */
  clearInvitation(invitation = this.#model.showingDialogInviteItem) {
    this.loginInviteItem = undefined;
    this.#model.showingDialogInviteItem = undefined;
    if (invitation) this.#clearCodes(invitation);
  }

  /** Refuses an invitation, and what else the family has sent to the account until now. */
  async refuseFamilyInvite(invitation: FamilyInviteItem) {
    const others = this.#model
      .decline(invitation)
      .filter(({ inviteId }) => inviteId !== invitation.inviteId);
    const answers = await Promise.all([invitation, ...others].map(refuseFamilyInvite));
    return answers.includes(true);
  }

  /** The next invitation that has come with a code. Fails if the server tells nothing about it. */
  async currentInviteInfoByCode({
    reCheckClipboard = false,
  } = {}): Promise<FamilyInviteItem | undefined> {
    const code = await this.#codes.get(reCheckClipboard);
    if (!code) return undefined;
    const isNewLink = this.#hasNewLink;
    this.#hasNewLink = false;
    const answer = await getFamilyInviteListByCode(code.text);
    if (!answer) {
      if (isNewLink) {
        tellLinkLater(() => {
          this.#hasNewLink = true;
        });
      }
      throw new Error('The server tells nothing about the invite code');
    }
    const invitation = answer.data;
    if (!invitation && isNewLink) {
      Toast.show('邀请已失效，请亲友重新发送邀请', { duration: Toast.LENGTH_LONG });
    }
    // The user may have decided meanwhile, or there is a newer link.
    if (!invitation || !this.#codes.has(code.text)) {
      void this.#codes.clear(code.text);
      return this.currentInviteInfoByCode();
    }
    invitation.inviteCodeType = code.source;
    this.#codeFamilies.set(code.text, invitation.familyId);
    return invitation;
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
    // After a logout there is another one, and the old account's invitations don't get into it.
    const model = this.#model;
    if (checkInviteCode) {
      const invitation = await this.#findByCode({ reCheckClipboard });
      log(`currentInviteInfoByCode() familyInviteItem: ${describe(invitation)}`);
      model.addInviteItem(invitation);
    }
    if (checkInviteUid) {
      const invitations = await findInvitationsOfAccount();
      log(`currentInviteInfoByUid() familyInviteList: ${invitations.length}`);
      if (model === this.#model) {
        for (const declined of model.addInvitationsOfAccount(invitations)) {
          void refuseFamilyInvite(declined);
        }
      }
    }
    return this.#model.inviteList;
  }

  /** Takes out the next invitation, by default without those that the user has no use for. */
  async popInviteItem({ checkHasJoined = true } = {}) {
    const model = this.#model;
    let invitation = model.popInviteItem();
    while (invitation && checkHasJoined) {
      const hasJoined = await hasJoinedFamily(invitation);
      // The next check finds it again.
      if (hasJoined === undefined) return undefined;
      if (!hasJoined) break;
      this.#clearCodes(invitation);
      // Another code may have waited behind that one.
      invitation = model.popInviteItem() ?? (await this.#findByCode());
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

  /** Without an answer the next check asks again. */
  #findByCode(options?: { reCheckClipboard: boolean }) {
    return this.currentInviteInfoByCode(options).catch((error) => {
      console.info(error);
      return undefined;
    });
  }

  /** A decision covers all that the family has sent. */
  #clearCodes({ familyId }: FamilyInviteItem) {
    for (const [code, family] of this.#codeFamilies) {
      if (family !== familyId) continue;
      this.#codeFamilies.delete(code);
      void this.#codes.clear(code);
    }
  }
}

export const invitationService = new InvitationService();

function tellLink() {
  eventBus.emit('EVENT_VOG_INVITATION_FROM_INVITE', { src: 'deeplink' });
}

/** The user has tapped a link, and the server doesn't answer. */
function tellLinkLater(onNetwork: () => void) {
  Toast.show('邀请加载失败，请检查网络情况', { duration: Toast.LENGTH_LONG });
  const unsubscribe = network.subscribe((state) => {
    if (state === 'none') return;
    unsubscribe();
    onNetwork();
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

/** Whether the user is in the family already, or has sent the invitation. Nobody may be able to tell. */
async function hasJoinedFamily({ familyId = '', inviteBy }: FamilyInviteItem) {
  const account = await zqAccountPlugin.currentAccountInfo().catch(() => undefined);
  if (account?.uid !== undefined && account.uid === inviteBy) return true;
  if (!getFamily(await FamilyModel.getFamilies(), familyId)) return false;
  // Whoever has been removed is invited anew, perhaps before the phone knows that they are out.
  const families = await FamilyModel.getFamilies({ force: true });
  return families && Boolean(getFamily(families, familyId));
}

function log(message: string) {
  ULog.i('InvitationService', message);
}

/** Not by its code or number: whoever reads them in a log could join. */
function describe(invitation?: FamilyInviteItem) {
  return invitation?.familyId ?? null;
}
