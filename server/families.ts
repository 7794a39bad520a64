import { randomInt, randomUUID } from 'node:crypto';
import type { DataFile } from './data_file';
import type { Files } from './files';
import type { Account } from './phone_api';

export interface Kid {
  readonly kidId: string;
  readonly nickname: string;
  readonly gender?: string;
  /** Epoch milliseconds, as all times here. */
  readonly bornedDate: number;
  /** The id of the picture among the files. */
  readonly avatar?: string;
}

/** What somebody is to the kids, and what the kids call them. */
export interface Role {
  readonly roleType: string;
  readonly nickname: string;
}

export interface Member extends Role {
  readonly id: number;
  readonly uid: string;
  readonly createdAt: number;
  readonly updatedAt: number;
}

export interface Family {
  readonly familyId: string;
  readonly createdBy: string;
  readonly kids: readonly Kid[];
  /** No two of them have the same call-name. */
  readonly members: readonly Member[];
  /** Pictures for kids that are yet to be saved, with the accounts that have sent them. */
  readonly newAvatars?: readonly { readonly uid: string; readonly avatar: string }[];
}

export interface Invitation extends Role {
  /** Also the code of an invitation that passes from hand to hand. */
  readonly inviteId: string;
  readonly familyId: string;
  readonly invitedBy: string;
  /** Whom it is for. Without one it is for whoever has the code. */
  readonly phoneNumber?: string;
  readonly createdAt: number;
  readonly updatedAt: number;
}

/** All families, and the invitations that nobody has accepted yet. */
export class Families {
  /** When accounts were last here. */
  readonly visits;
  readonly #families;
  readonly #invitations;
  readonly #files;

  constructor(data: DataFile, files: Files) {
    this.#families = data.table<Family>('families');
    this.#invitations = data.table<Invitation>('invitations');
    this.visits = data.table<number>('visits');
    this.#files = files;
  }

  get(familyId: string) {
    return this.#families.get(familyId);
  }

  /** Whether somebody may look at a family: as a member, or with an invitation to become one. */
  isOpenTo(family: Family, account: Account | undefined, inviteCode = '') {
    const invitations = account ? this.findInvitationsTo(account) : [];
    return (
      family.members.some(({ uid }) => uid === account?.uid) ||
      [...invitations, this.findByCode(inviteCode)].some(
        (invitation) => invitation?.familyId === family.familyId,
      )
    );
  }

  /** The families of an account, with its place in each. */
  findByMember(uid: string) {
    return [...this.#families.values()].flatMap((family) => {
      const me = findMember(family, uid);
      return me ? [{ family, me }] : [];
    });
  }

  create({ uid }: Account, role: Role, kids: readonly Kid[]) {
    const members = [createMember(uid, role)];
    return this.update({ familyId: randomUUID(), createdBy: uid, kids, members });
  }

  /** Pictures that no kid has any more are deleted. */
  update(family: Family) {
    const kept = new Set(listAvatars(family));
    for (const avatar of listAvatars(this.get(family.familyId))) {
      if (!kept.has(avatar)) this.#files.delete(avatar);
    }
    this.#families.set(family.familyId, family);
    return family;
  }

  delete({ familyId }: Family) {
    this.#families.delete(familyId);
    this.#files.deleteOfFamily(familyId);
    for (const { inviteId } of this.findInvitations(familyId)) this.#invitations.delete(inviteId);
  }

  getInvitation(inviteId: string) {
    return this.#invitations.get(inviteId);
  }

  /** An invitation to a phone number has no code. */
  findByCode(code: string) {
    const invitation = this.getInvitation(code);
    return invitation?.phoneNumber ? undefined : invitation;
  }

  getFamilyOf({ familyId }: Invitation) {
    const family = this.get(familyId);
    if (!family) throw new Error('An invitation has outlived its family');
    return family;
  }

  findInvitations(familyId: string) {
    return [...this.#invitations.values()].filter((sent) => sent.familyId === familyId);
  }

  findInvitationsTo({ phoneNumber }: Account) {
    return [...this.#invitations.values()].filter((sent) => sent.phoneNumber === phoneNumber);
  }

  /** Sends a new invitation, or one that is out already once more. */
  invite(
    family: Family,
    inviter: Member,
    invitee: Role & Pick<Invitation, 'phoneNumber'>,
    sent?: Invitation,
  ) {
    const now = Date.now();
    const invitation: Invitation = {
      inviteId: randomUUID(),
      createdAt: now,
      ...sent,
      ...invitee,
      familyId: family.familyId,
      invitedBy: inviter.uid,
      updatedAt: now,
    };
    this.#invitations.set(invitation.inviteId, invitation);
    return invitation;
  }

  refuse({ inviteId }: Invitation) {
    this.#invitations.delete(inviteId);
  }

  /** Lets somebody in. Their invitations are done, but one for a group is there for the others. */
  join(family: Family, invitation: Invitation, { uid, phoneNumber }: Account, role: Role) {
    this.update({ ...family, members: [...family.members, createMember(uid, role)] });
    const isForGroup = !invitation.phoneNumber && !invitation.nickname;
    if (!isForGroup) this.#invitations.delete(invitation.inviteId);
    for (const sent of this.findInvitations(family.familyId)) {
      if (sent.phoneNumber === phoneNumber) this.#invitations.delete(sent.inviteId);
    }
  }

  /** The invitations that members have sent go with them. */
  leave(family: Family, leaving: readonly Member[]) {
    const members = family.members.filter((member) => !leaving.includes(member));
    this.update({ ...family, members });
    for (const { inviteId, invitedBy } of this.findInvitations(family.familyId)) {
      if (leaving.some(({ uid }) => uid === invitedBy)) this.#invitations.delete(inviteId);
    }
  }

  /** Whoever is sent away may know codes, which show the kids to anybody. So these end too. */
  expel(family: Family, members: readonly Member[]) {
    this.leave(family, members);
    for (const { inviteId, phoneNumber } of this.findInvitations(family.familyId)) {
      if (!phoneNumber) this.#invitations.delete(inviteId);
    }
  }
}

function listAvatars({ kids = [], newAvatars = [] }: Partial<Family> = {}) {
  return [...kids, ...newAvatars].flatMap(({ avatar }) => avatar ?? []);
}

function createMember(uid: string, { roleType, nickname }: Role): Member {
  const now = Date.now();
  return { id: randomInt(2 ** 47), uid, roleType, nickname, createdAt: now, updatedAt: now };
}

export function findMember({ members }: Family, uid: string) {
  return members.find((member) => member.uid === uid);
}

/** Whether somebody may accept an invitation that they know of. */
export function isFor({ phoneNumber }: Invitation, account: Account) {
  return !phoneNumber || phoneNumber === account.phoneNumber;
}
