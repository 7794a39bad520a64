import { randomUUID } from 'node:crypto';
import type { Database } from './database';
import type { Files } from './files';
import type { Account } from './phone_api';
import { isSameRelative } from './roles';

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
  /** What the account calls itself. */
  readonly accountName: string;
  /** The address of the account's picture, empty without one. */
  readonly avatar: string;
  readonly createdAt: number;
  readonly updatedAt: number;
}

/** Somebody as the family knows them. */
export type Person = Pick<Member, 'uid' | 'roleType' | 'nickname' | 'avatar'>;

export interface Family {
  readonly familyId: string;
  readonly createdBy: string;
  readonly kids: readonly Kid[];
  /** No two of them have the same call-name. */
  readonly members: readonly Member[];
  /** Who has left, as they were called last. They have no rights any more, and some are back. */
  readonly formerMembers: readonly Person[];
  /** Pictures for kids that are yet to be saved, with the accounts that have sent them. */
  readonly newAvatars: readonly { readonly uid: string; readonly avatar: string }[];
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

interface FamilyRow {
  readonly familyId: string;
  readonly createdBy: string;
  readonly kids: string;
  readonly newAvatars: string;
}

interface InvitationRow extends Omit<Invitation, 'phoneNumber'> {
  readonly phoneNumber: string | null;
}

const selectFamily = `
  SELECT family_id AS familyId, created_by AS createdBy, kids, new_avatars AS newAvatars
  FROM families`;

const selectMember = `
  SELECT id, uid, role_type AS roleType, nickname, nick_name AS accountName, avatar,
    created_at AS createdAt, updated_at AS updatedAt
  FROM members JOIN accounts USING (uid)`;

const selectFormerMember = `
  SELECT uid, role_type AS roleType, nickname, avatar FROM former_members JOIN accounts USING (uid)`;

const selectInvitation = `
  SELECT invite_id AS inviteId, family_id AS familyId, invited_by AS invitedBy,
    phone_number AS phoneNumber, role_type AS roleType, nickname, created_at AS createdAt,
    updated_at AS updatedAt
  FROM invitations`;

/** So many invitations somebody is told of at once. */
const maxInvitationsTo = 20;

/**
 * All families, and the invitations that nobody has accepted yet. Whoever changes one does so in the
 * transaction that has also read it.
 */
export class Families {
  readonly #database: Database;
  readonly #files: Files;

  constructor(database: Database, files: Files) {
    this.#database = database;
    this.#files = files;
  }

  get(familyId: string) {
    const row = this.#database.get<FamilyRow>(`${selectFamily} WHERE family_id = ?`, familyId);
    return row && this.#read(row);
  }

  /** Whether somebody may look at a family: as a member, or with an invitation to become one. */
  isOpenTo(family: Family, account: Account | undefined, inviteCode = '') {
    const { familyId } = family;
    const condition = 'family_id = ? AND phone_number = ?';
    return (
      family.members.some(({ uid }) => uid === account?.uid) ||
      this.findByCode(inviteCode)?.familyId === familyId ||
      (account !== undefined &&
        this.#findInvitations(condition, familyId, account.phoneNumber).length > 0)
    );
  }

  /** The families of an account, those that it has created first, with its place in each. */
  findByMember(uid: string) {
    const rows = this.#database.all<FamilyRow>(
      `${selectFamily} WHERE family_id IN (SELECT family_id FROM members WHERE uid = ?1)
       ORDER BY created_by <> ?1, rowid`,
      uid,
    );
    return rows.flatMap((row) => {
      const family = this.#read(row);
      const me = findMember(family, uid);
      return me ? [{ family, me }] : [];
    });
  }

  /** The ids of the families that somebody has created and is still in. */
  listCreated({ uid }: Account) {
    return this.#database.all<{ familyId: string }>(
      `SELECT family_id AS familyId FROM members JOIN families USING (family_id)
      WHERE uid = ?1 AND created_by = ?1`,
      uid,
    );
  }

  /** Creates a family and gives its id. */
  create({ uid }: Account, role: Role, kids: readonly Kid[]) {
    const familyId = randomUUID();
    this.#database.run(
      'INSERT INTO families (family_id, created_by, kids, new_avatars) VALUES (?, ?, ?, ?)',
      ...[familyId, uid, JSON.stringify(kids), '[]'],
    );
    this.#addMember(familyId, uid, role);
    return familyId;
  }

  /** Pictures that no kid has any more are deleted. */
  changeKids(family: Family, changes: Partial<Pick<Family, 'kids' | 'newAvatars'>>) {
    const changed = { ...family, ...changes };
    const kept = new Set(listAvatars(changed));
    for (const avatar of listAvatars(family)) if (!kept.has(avatar)) this.#files.delete(avatar);
    this.#database.run(
      'UPDATE families SET kids = ?, new_avatars = ? WHERE family_id = ?',
      ...[JSON.stringify(changed.kids), JSON.stringify(changed.newAvatars), family.familyId],
    );
  }

  changeRole({ id }: Member, { roleType, nickname }: Role) {
    this.#database.run(
      'UPDATE members SET role_type = ?, nickname = ?, updated_at = ? WHERE id = ?',
      ...[roleType, nickname, Date.now(), id],
    );
  }

  delete({ familyId }: Family) {
    for (const table of ['families', 'members', 'former_members', 'invitations']) {
      this.#database.run(`DELETE FROM ${table} WHERE family_id = ?`, familyId);
    }
    this.#files.deleteOfFamily(familyId);
  }

  getInvitation(inviteId: string) {
    return this.#findInvitations('invite_id = ?', inviteId)[0];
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
    return this.#findInvitations('family_id = ?', familyId);
  }

  /** The newest, oldest first. Anybody can send some: the others follow once these are answered. */
  findInvitationsTo({ phoneNumber }: Account) {
    const condition = `invite_id IN (
      SELECT invite_id FROM invitations WHERE phone_number = ?
      ORDER BY updated_at DESC, rowid DESC LIMIT ?
    )`;
    return this.#findInvitations(condition, phoneNumber, maxInvitationsTo);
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
    this.#database.run(
      `INSERT INTO invitations (invite_id, family_id, invited_by, phone_number, role_type, nickname,
         created_at, updated_at)
       VALUES (?, ?, ?, ?, ?, ?, ?, ?)
       ON CONFLICT (invite_id) DO UPDATE SET invited_by = excluded.invited_by,
         phone_number = excluded.phone_number, role_type = excluded.role_type,
         nickname = excluded.nickname, updated_at = excluded.updated_at`,
      ...[
        invitation.inviteId,
        invitation.familyId,
        invitation.invitedBy,
        invitation.phoneNumber,
        invitation.roleType,
        invitation.nickname,
        invitation.createdAt,
        invitation.updatedAt,
      ],
    );
    return invitation;
  }

  refuse({ inviteId }: Invitation) {
    this.#database.run('DELETE FROM invitations WHERE invite_id = ?', inviteId);
  }

  /**
   * Lets somebody in. Their invitations are done, and so is one that has gone to another phone number
   * for the same grandmother. One for a group is there for the others.
   */
  join({ familyId }: Family, invitation: Invitation, { uid, phoneNumber }: Account, role: Role) {
    this.#addMember(familyId, uid, role);
    const isForGroup = !invitation.phoneNumber && !invitation.nickname;
    if (!isForGroup) this.refuse(invitation);
    for (const other of this.findInvitations(familyId)) {
      const isToNumber = other.phoneNumber !== undefined;
      const isDone = other.phoneNumber === phoneNumber || isSameRelative(other, role);
      if (isToNumber && isDone) this.refuse(other);
    }
  }

  /** The invitations that members have sent go with them. What they were called stays. */
  leave({ familyId }: Family, leaving: readonly Member[]) {
    for (const { id, uid, roleType, nickname } of leaving) {
      this.#database.run(
        `INSERT OR REPLACE INTO former_members (family_id, uid, role_type, nickname)
        VALUES (?, ?, ?, ?)`,
        ...[familyId, uid, roleType, nickname],
      );
      this.#database.run('DELETE FROM members WHERE id = ?', id);
      this.#database.run(
        'DELETE FROM invitations WHERE family_id = ? AND invited_by = ?',
        ...[familyId, uid],
      );
    }
  }

  /** Whoever is sent away may know codes, which show the kids to anybody. So these end too. */
  expel(family: Family, members: readonly Member[]) {
    this.leave(family, members);
    this.#database.run(
      'DELETE FROM invitations WHERE family_id = ? AND phone_number IS NULL',
      family.familyId,
    );
  }

  #read({ kids, newAvatars, ...row }: FamilyRow): Family {
    return {
      ...row,
      kids: JSON.parse(kids),
      newAvatars: JSON.parse(newAvatars),
      members: this.#database.all(`${selectMember} WHERE family_id = ? ORDER BY id`, row.familyId),
      formerMembers: this.#database.all(`${selectFormerMember} WHERE family_id = ?`, row.familyId),
    };
  }

  #findInvitations(condition: string, ...values: (string | number)[]): Invitation[] {
    return this.#database
      .all<InvitationRow>(`${selectInvitation} WHERE ${condition} ORDER BY rowid`, ...values)
      .map((row) => ({ ...row, phoneNumber: row.phoneNumber ?? undefined }));
  }

  #addMember(familyId: string, uid: string, { roleType, nickname }: Role) {
    const now = Date.now();
    this.#database.run(
      `INSERT INTO members (family_id, uid, role_type, nickname, created_at, updated_at)
       VALUES (?, ?, ?, ?, ?, ?)`,
      ...[familyId, uid, roleType, nickname, now, now],
    );
  }
}

function listAvatars({ kids, newAvatars }: Pick<Family, 'kids' | 'newAvatars'>) {
  return [...kids, ...newAvatars].flatMap(({ avatar }) => avatar ?? []);
}

export function findMember({ members }: Family, uid: string) {
  return members.find((member) => member.uid === uid);
}

/** A member, or else somebody who was one. */
export function findPerson(family: Family, uid: string): Person | undefined {
  return findMember(family, uid) ?? family.formerMembers.find((person) => person.uid === uid);
}

/** Whether somebody may accept an invitation that they know of. */
export function isFor({ phoneNumber }: Invitation, account: Account) {
  return !phoneNumber || phoneNumber === account.phoneNumber;
}
