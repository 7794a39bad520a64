import { inject } from 'vitest';
import type { Account, Credentials, LoginAnswer } from '../server/phone_api';
import { sign } from '../server/signature';

const grandma = { role_type: 'grandma', nickname: '奶奶' };

/** Somebody with an account, logged in on a phone of their own. */
export class Owner {
  private constructor(
    readonly account: Account,
    readonly credentials: Credentials,
  ) {}

  static async logIn(phoneNumber: string) {
    const { smsCode } = await sendSmsCode(phoneNumber);
    const answer: LoginAnswer = await send('/phone/login', { phoneNumber, smsCode });
    const { account, credentials } = answer;
    if (!account || !credentials) throw new Error(`Nobody can log in as ${phoneNumber}`);
    return new Owner(account, credentials);
  }

  post<Data>(path: string, body: object) {
    return this.call<Data>('POST', `/1/vog/${path}`, body);
  }

  /** Asks the album's server for something, as the app would. */
  async call<Data>(method: string, path: string, body: object | Buffer): Promise<Data> {
    const vcode = String(Math.trunc(Date.now() / 1000));
    const headers = {
      'X-U-QTS-WG': this.credentials.ticket,
      'X-U-VCODE': vcode,
      'X-U-SIGN-WG': await sign(this.credentials.secret, vcode),
    };
    const { data } = await send(`/api${path}`, body, { method, headers });
    return data;
  }

  /** Gives the family's id. */
  async createFamily(...nicknames: string[]) {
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

  /** Invites a grandmother, whoever she is. Gives the code in the link. */
  async inviteByLink(familyId: string) {
    const path = `family/invitations/by_invite_code?family_id=${familyId}`;
    const { invitation } = await this.post<{ invitation: { invite_id: string } }>(path, grandma);
    return invitation.invite_id;
  }

  async inviteByNumber(familyId: string, phoneNumber: string) {
    await this.post(`family/invitations?family_id=${familyId}`, [
      { ...grandma, phone_no: phoneNumber },
    ]);
  }

  async join(familyId: string, code: string) {
    const invitation = { family_id: familyId, invite_id: code, ...grandma };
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
    return { cookies: [], origins: [{ origin: new URL(inject('url')).origin, localStorage }] };
  }
}

export function sendSmsCode(phoneNumber: string): Promise<{ smsCode?: string }> {
  return send('/phone/sms_code', { phoneNumber });
}

async function send(path: string, body: object | Buffer, { method = 'POST', headers = {} } = {}) {
  const isFile = body instanceof Buffer;
  const answer = await fetch(new URL(path, inject('url')), {
    method,
    headers: { 'Content-Type': `application/${isFile ? 'octet-stream' : 'json'}`, ...headers },
    body: isFile ? new Uint8Array(body) : JSON.stringify(body),
  });
  if (!answer.ok) throw new Error(`The server answers ${answer.status} to ${path}`);
  return answer.json();
}
