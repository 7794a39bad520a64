import { randomBytes, randomInt, randomUUID } from 'node:crypto';
import type { Database } from './database';
import type { Account, Credentials } from './phone_api';

const guestTicket = 'guest';

/** More phones than anybody has. Those that were logged in longest ago have to do so again. */
export const maxLogins = 50;

const selectAccount = `
  SELECT uid, phone_number AS phoneNumber, nick_name AS nickName, avatar, update_time AS updateTime
  FROM accounts`;

export class Accounts {
  readonly #database: Database;

  constructor(database: Database) {
    this.#database = database;
    // All guests share one login.
    database.run(
      'INSERT OR IGNORE INTO logins (ticket, secret) VALUES (?, ?)',
      ...[guestTicket, makeSecret()],
    );
  }

  get(uid: string) {
    return this.#database.get<Account>(`${selectAccount} WHERE uid = ?`, uid);
  }

  findByPhoneNumber(phoneNumber: string) {
    return this.#database.get<Account>(`${selectAccount} WHERE phone_number = ?`, phoneNumber);
  }

  /** The account that somebody reaches by their account with another service. */
  findByLink(otherId: string) {
    return this.#database.get<Account>(
      `${selectAccount} JOIN links USING (uid) WHERE other_id = ?`,
      otherId,
    );
  }

  register(phoneNumber: string, nickName: string): Account {
    const uid = String(randomInt(1e9, 1e10));
    const account = { uid, phoneNumber, nickName, avatar: '', updateTime: Date.now() };
    this.#database.run(
      `INSERT INTO accounts (uid, phone_number, nick_name, avatar, update_time)
       VALUES (?, ?, ?, ?, ?)`,
      ...[uid, phoneNumber, nickName, account.avatar, account.updateTime],
    );
    return account;
  }

  update(account: Account, changes: Pick<Account, 'nickName' | 'avatar'>): Account {
    const changed = { ...account, ...changes, updateTime: Date.now() };
    this.#database.run(
      'UPDATE accounts SET nick_name = ?, avatar = ?, update_time = ? WHERE uid = ?',
      ...[changed.nickName, changed.avatar, changed.updateTime, changed.uid],
    );
    return changed;
  }

  /** From now on the account is reached by that one of another service too. */
  link({ uid }: Account, otherId: string) {
    this.#database.run('INSERT OR REPLACE INTO links (other_id, uid) VALUES (?, ?)', otherId, uid);
  }

  logIn({ uid }: Account): Credentials {
    const credentials = { ticket: randomUUID(), secret: makeSecret() };
    this.#database.run(
      'INSERT INTO logins (ticket, uid, secret) VALUES (?, ?, ?)',
      ...[credentials.ticket, uid, credentials.secret],
    );
    this.#database.run(
      `DELETE FROM logins WHERE rowid IN (
        SELECT rowid FROM logins WHERE uid = ? ORDER BY rowid DESC LIMIT -1 OFFSET ?
      )`,
      ...[uid, maxLogins],
    );
    return credentials;
  }

  logOut(ticket: string) {
    this.#database.run('DELETE FROM logins WHERE ticket = ? AND uid IS NOT NULL', ticket);
  }

  /** Who may sign with this ticket, and with which secret. A guest has no account. */
  findByTicket(ticket: string) {
    const login = this.#database.get<{ secret: string; uid: string | null }>(
      'SELECT secret, uid FROM logins WHERE ticket = ?',
      ticket,
    );
    return login && { secret: login.secret, account: this.get(login.uid ?? '') };
  }

  get guest(): Credentials {
    const login = this.findByTicket(guestTicket);
    if (!login) throw new Error('The login of the guests is gone');
    return { ticket: guestTicket, secret: login.secret };
  }

  /** When the account was last here, in epoch milliseconds. */
  getVisit({ uid }: { uid: string }) {
    const found = this.#database.get<{ visitedAt: number | null }>(
      'SELECT visited_at AS visitedAt FROM accounts WHERE uid = ?',
      uid,
    );
    return found?.visitedAt ?? undefined;
  }

  noteVisit({ uid }: Account) {
    this.#database.run('UPDATE accounts SET visited_at = ? WHERE uid = ?', Date.now(), uid);
  }
}

export function isPhoneNumber(text: string) {
  return /^1\d{10}$/.test(text);
}

function makeSecret() {
  return randomBytes(32).toString('base64');
}
