import type { FamilyInviteItem } from '../family_invite_response';

/** The invitations that the user is yet to be asked about, one of each family. */
export class InvitationModel {
  readonly inviteList: FamilyInviteItem[] = [];
  /** The one that the user is asked about. Others of its family are not queued meanwhile. */
  showingDialogInviteItem: FamilyInviteItem | undefined;
  /** All to the account that the server has told, by their ids. */
  readonly #told = new Map<string, FamilyInviteItem>();
  readonly #declined = new Set<string>();

  /** Takes the place of an earlier one of the same family. */
  addInviteItem(item?: FamilyInviteItem | null) {
    if (!item || item.familyId === (this.showingDialogInviteItem?.familyId ?? '')) return;
    const index = this.inviteList.findIndex(({ familyId }) => familyId === item.familyId);
    if (index < 0) this.inviteList.push(item);
    else this.inviteList[index] = item;
  }

  /**
   * Takes what the server tells of the account, and gives those that the user has declined already:
   * the refusal hasn't got there yet.
   */
  addInvitationsOfAccount(items: readonly (FamilyInviteItem | null)[]) {
    const known = items.filter((item) => item !== null);
    for (const item of known) this.#told.set(item.inviteId ?? '', item);
    const isDeclined = ({ inviteId = '' }: FamilyInviteItem) => this.#declined.has(inviteId);
    for (const item of known) if (!isDeclined(item)) this.addInviteItem(item);
    return known.filter(isDeclined);
  }

  /** A refusal covers all that the family has sent until now. Gives them. */
  decline({ familyId }: FamilyInviteItem) {
    const declined = [...this.#told.values()].filter((item) => item.familyId === familyId);
    for (const { inviteId = '' } of declined) this.#declined.add(inviteId);
    const index = this.inviteList.findIndex((item) => item.familyId === familyId);
    if (index >= 0) this.inviteList.splice(index, 1);
    return declined;
  }

  /** First the one that was shown, if the app has closed it before the user has decided. */
  popInviteItem() {
    const invitation = this.showingDialogInviteItem ?? this.inviteList.shift();
    this.showingDialogInviteItem = undefined;
    return invitation;
  }
}
