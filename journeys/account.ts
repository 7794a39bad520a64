/*
 * Logs people in and calls the album's server on their behalf. An `Owner` comes into being only
 * through a log-in, which asks for an SMS code and sends it straight back in exchange for an
 * account and credentials. Its later calls share one method that signs them with those
 * credentials. Signed or not, requests end in the same fetch, which throws on a status outside the
 * 200s, so callers see only successful answers. The account and credentials can also be packed as
 * browser storage.
 */
import { inject } from 'vitest';
import type { Account, Credentials, LoginAnswer } from '../server/phone_api';
import { sign } from '../server/signature';

const grandma = { role_type: 'grandma', nickname: '奶奶' };

/** Somebody with an account, logged in on a phone of their own. */
export class Owner {
  private constructor(
    readonly account: Account,
    readonly credentials: Credentials,
    /** Where the app and its server are. */
    private readonly url: string,
  ) {}

  static async logIn(phoneNumber: string, url = inject('url')) {
    const { smsCode } = await sendSmsCode(phoneNumber, url);
    const answer: LoginAnswer = await send('/phone/login', { phoneNumber, smsCode }, { url });
    const { account, credentials } = answer;
    // A successful status isn't enough, as the answer may lack either part. Throwing here means
    // that an `Owner` always holds both.
    if (!account || !credentials) throw new Error(`Nobody can log in as ${phoneNumber}`);
    return new Owner(account, credentials, url);
  }

  post<Data>(path: string, body: object) {
    return this.call<Data>('POST', `/1/vog/${path}`, body);
  }

  /** Asks the album's server for something, as the app would. */
  async call<Data>(method: string, path: string, body?: object | Buffer): Promise<Data> {
    // Whole seconds, so 1700000000999 ms gives "1700000000". It is taken once because the header
    // and the signature have to carry the same value.
    const vcode = String(Math.trunc(Date.now() / 1000));
    const headers = {
      'X-U-QTS-WG': this.credentials.ticket,
      'X-U-VCODE': vcode,
      'X-U-SIGN-WG': await sign(this.credentials.secret, vcode),
    };
    const { data } = await send(`/api${path}`, body, { method, headers, url: this.url });
    return data;
  }

  /** Gives the family's id. */
  async createFamily(...nicknames: string[]) {
    // Months count from 0 in `Date.UTC`, so each kid is born on 1 January 2020, in milliseconds.
    const kids = nicknames.map((nickname) => ({
      nickname,
      gender: 'F',
      borned_date: Date.UTC(2020, 0, 1),
    }));
    const family = await this.post<{ family_id: string }>('family/info', {
      role_type: 'mother',
      kids,
    });
    return family.family_id;
  }

  /** Invites whoever follows the link. Gives the code in it. */
  async inviteByLink(familyId: string, role = grandma) {
    const path = `family/invitations/by_invite_code?family_id=${familyId}`;
    const { invitation } = await this.post<{ invitation: { invite_id: string } }>(path, role);
    return invitation.invite_id;
  }

  async inviteByNumber(familyId: string, phoneNumber: string) {
    await this.post(`family/invitations?family_id=${familyId}`, [
      { ...grandma, phone_no: phoneNumber },
    ]);
  }

  async join(familyId: string, code: string, role = grandma) {
    const invitation = { family_id: familyId, invite_id: code, ...role };
    await this.post('family/invitations/join', [invitation]);
  }

  /** What the phone and the app keep of somebody who has used the app before. */
  get storage() {
    const { account, credentials } = this;
    const login = { loginType: 0, loginTimeStamp: Date.now(), profile: account, credentials };
    const items = { 'preference/has_agree_privacy_agreement': true, 'phone/login': login };
    const localStorage = Object.entries(items).map(([name, value]) => ({
      name,
      value: JSON.stringify(value),
    }));
    // Browsers keep local storage by origin, so any path in the url is dropped.
    return { cookies: [], origins: [{ origin: new URL(this.url).origin, localStorage }] };
  }
}

export function sendSmsCode(
  phoneNumber: string,
  url = inject('url'),
): Promise<{ smsCode?: string }> {
  return send('/phone/sms_code', { phoneNumber }, { url });
}

async function send(
  path: string,
  body: object | Buffer | undefined,
  { url, method = 'POST', headers = {} }: { url: string; method?: string; headers?: object },
) {
  const isFile = body instanceof Buffer;
  // A path with a leading slash replaces whatever path `url` has. Without a body, `JSON.stringify`
  // gives undefined and nothing is sent, which a GET needs, as fetch refuses one with a body.
  const answer = await fetch(new URL(path, url), {
    method,
    headers: { 'Content-Type': `application/${isFile ? 'octet-stream' : 'json'}`, ...headers },
    body: isFile ? new Uint8Array(body) : JSON.stringify(body),
  });
  // Fetch rejects only when no answer comes, so a 403 or 500 has to be turned into an error here.
  if (!answer.ok) throw new Error(`The server answers ${answer.status} to ${path}`);
  return answer.json();
}
