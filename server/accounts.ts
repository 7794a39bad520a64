import { randomBytes, randomInt, randomUUID } from 'node:crypto';
import type { DataFile } from './data_file';
import type { Account, Credentials } from './phone_api';

const guestTicket = 'guest';

export class Accounts {
  readonly #accounts;
  /** Whom a ticket was given to, and the secret that goes with it. */
  readonly #logins;
  /** The uids by the ids of accounts that people have with other services. */
  readonly #links;
  readonly #keys;

  constructor(data: DataFile) {
    this.#accounts = data.table<Account>('accounts');
    this.#logins = data.table<{ uid: string; secret: string }>('logins');
    this.#links = data.table<string>('links');
    this.#keys = data.table<string>('keys');
  }

  get(uid: string) {
    return this.#accounts.get(uid);
  }

  findByPhoneNumber(phoneNumber: string) {
    return [...this.#accounts.values()].find((account) => account.phoneNumber === phoneNumber);
  }

  findByLink(otherId: string) {
    return this.#accounts.get(this.#links.get(otherId) ?? '');
  }

  register(phoneNumber: string, nickName: string) {
    const uid = String(randomInt(1e9, 1e10));
    return this.update({ uid, nickName, avatar: '', phoneNumber, updateTime: 0 });
  }

  update(changed: Account): Account {
    const account = { ...changed, updateTime: Date.now() };
    this.#accounts.set(account.uid, account);
    return account;
  }

  /** From now on the account is reached by that one of another service too. */
  link({ uid }: Account, otherId: string) {
    this.#links.set(otherId, uid);
  }

  logIn({ uid }: Account): Credentials {
    const credentials = { ticket: randomUUID(), secret: makeSecret() };
    this.#logins.set(credentials.ticket, { uid, secret: credentials.secret });
    return credentials;
  }

  logOut(ticket: string) {
    this.#logins.delete(ticket);
  }

  /** Who may sign with this ticket, and with which secret. A guest has no account. */
  findByTicket(ticket: string): { secret: string; account?: Account } | undefined {
    if (ticket === guestTicket) return this.guest;
    const login = this.#logins.get(ticket);
    const account = login && this.#accounts.get(login.uid);
    return account && { secret: login.secret, account };
  }

  get guest(): Credentials {
    return { ticket: guestTicket, secret: this.#getKey('guest') };
  }

  /** Phones encrypt with it what only the server is to read. */
  get cipherKey() {
    return this.#getKey('cipher');
  }

  #getKey(name: string) {
    const key = this.#keys.get(name) ?? makeSecret();
    if (!this.#keys.has(name)) this.#keys.set(name, key);
    return key;
  }
}

export function isPhoneNumber(text: string) {
  return /^1\d{10}$/.test(text);
}

function makeSecret() {
  return randomBytes(32).toString('base64');
}
