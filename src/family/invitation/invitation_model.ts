import type { FamilyInviteItem } from '../family_invite_response';

/** The invitations that the user is yet to be asked about, one of each family. */
export class InvitationModel {
  readonly inviteList: FamilyInviteItem[] = [];
  /** The one that the user is asked about. Others of its family are not queued meanwhile. */
  showingDialogInviteItem: FamilyInviteItem | undefined;
  /** The ids of those that the user has decided about. */
  readonly #decided = new Set<string>();

  /** Takes the place of an earlier one of the same family. */
  addInviteItem(item?: FamilyInviteItem | null) {
    if (!item || item.familyId === (this.showingDialogInviteItem?.familyId ?? '')) return;
    // An answer that was on its way still tells it. A link or code means that it is wanted again.
    if (item.srcByUid && this.#decided.has(item.inviteId ?? '')) return;
    const index = this.inviteList.findIndex(({ familyId }) => familyId === item.familyId);
    if (index < 0) this.inviteList.push(item);
    else this.inviteList[index] = item;
  }

  addInviteList(items: readonly (FamilyInviteItem | null)[]) {
    for (const item of items) this.addInviteItem(item);
  }

  /** The user has decided, by default about the one that they are asked about. */
  endInvitation(invitation = this.showingDialogInviteItem) {
    this.showingDialogInviteItem = undefined;
    if (invitation?.inviteId) this.#decided.add(invitation.inviteId);
    return invitation;
  }

  /** First the one that was shown, if the app has closed it before the user has decided. */
  popInviteItem() {
    const invitation = this.showingDialogInviteItem ?? this.inviteList.shift();
    this.showingDialogInviteItem = undefined;
    return invitation;
  }
}
