import { vi } from 'vitest';
import { connectTestHost } from '../platform/test_host';

interface TestRequest {
  /** Method and path. */
  readonly call: string;
  readonly query: Record<string, string>;
  readonly body: unknown;
}

/** The album's server and the account on the phone, as a test plays them. */
export class TestServer {
  readonly requests: TestRequest[] = [];
  /** By method and path: the answer's body, a whole answer, or what makes one. */
  answers: Record<string, unknown> = {};
  readonly #phone = connectTestHost();
  #uid: string | undefined = '7';

  constructor() {
    this.#phone.handle('zq_account_plugin', (method) => {
      if (method === 'currentAccountInfo') return this.#uid ? { uid: this.#uid } : null;
      return 'any';
    });
    this.#phone.handle('jux_baseframework_plugin', () => null);
    this.#phone.handle('zq.flarn.io/userTrack', () => null);
    vi.spyOn(window, 'fetch').mockImplementation((url, init) => this.#answer(String(url), init));
  }

  /** Tells the app that somebody else uses it, or nobody. */
  async logIn(uid?: string) {
    this.#uid = uid;
    const event = uid ? 'onAccountLoginSuccess' : 'onAccountLogoutSuccess';
    await this.#phone.call('zq_account_plugin', event, {});
  }

  async #answer(address: string, init: RequestInit = {}) {
    const { pathname, searchParams } = new URL(address);
    const call = `${init.method} ${pathname.replace('/api', '')}`;
    const body = typeof init.body === 'string' ? init.body : undefined;
    this.requests.push({ call, query: Object.fromEntries(searchParams), body });
    const answer = this.answers[call];
    const made: unknown = await (typeof answer === 'function' ? answer() : answer);
    if (made === undefined) throw new TypeError('No connection');
    return made instanceof Response ? made : Response.json(made);
  }
}
