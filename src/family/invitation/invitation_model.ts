import type { FamilyInviteItem } from '../family_invite_response';

/** The invitations that the user is yet to be asked about, one of each family. */
export class InvitationModel {
  readonly inviteList: FamilyInviteItem[] = [];
  /** The one that the user is asked about. Others of its family are not queued meanwhile. */
  showingDialogInviteItem: FamilyInviteItem | undefined;
  /** The families that the user has declined, as long as the server may tell invitations of theirs. */
  declinedFamilies = new Set<string>();

  /** Takes the place of an earlier one of the same family. */
  addInviteItem(item?: FamilyInviteItem | null) {
    if (!item || item.familyId === (this.showingDialogInviteItem?.familyId ?? '')) return;
    const index = this.inviteList.findIndex(({ familyId }) => familyId === item.familyId);
    if (index < 0) this.inviteList.push(item);
    else this.inviteList[index] = item;
  }

  /** First the one that was shown, if the app has closed it before the user has decided. */
  popInviteItem() {
    const invitation = this.showingDialogInviteItem ?? this.inviteList.shift();
    this.showingDialogInviteItem = undefined;
    return invitation;
  }
}
