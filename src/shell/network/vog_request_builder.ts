import { encodeJson } from '../../platform/encode_json';
import { HttpClient, type HttpInterceptor } from '../../platform/http/http_client';
import type { HttpError } from '../../platform/http/http_error';
import type { HttpRequest } from '../../platform/http/http_request';
import type { HttpResponse } from '../../platform/http/http_response';
import { setting } from '../../platform/setting';
import { UserTrack } from '../../telemetry/user_track';
import { text } from '../../toolkit/record';
import { JuxBaseframeworkPlugin } from '../plugins/jux_baseframework_plugin';
import { LoggedOutError, zqAccountPlugin } from '../plugins/zq_account_plugin';
import { EnvUtil, VOG_ENV_STATE } from '../utils/env_util';
import { getServerUrl } from './addresses';
import { serverTime } from './server_time';
import { sendThroughProxy, VogProxy } from './vog_proxy';

/** What one request adds to what its builder sends anyway. */
interface RequestArguments {
  data?: unknown;
  queryParameters?: Record<string, unknown>;
  options?: { headers?: Record<string, string>; extra?: Record<string, unknown> };
  cancelToken?: AbortSignal;
}

const urlSettings = {
  [VOG_ENV_STATE.Release]: 'VITE_API_URL',
  [VOG_ENV_STATE.Test]: 'VITE_TEST_API_URL',
  [VOG_ENV_STATE.PreRelease]: 'VITE_PRE_RELEASE_API_URL',
} as const;

/** What the host tells of the phone and the app, for every request. */
const clientParamCodes = 'utpclosnnnvebipfdnprfr';
const signingFlag = '_KEY_QTS';
const encryptionFlag = '_KEY_ENCRYPT';
const encryptionHeader = 'X-U-Content-Encoding';

/**
 * The client of the app's server. A caller makes one for each call, sets what it needs, builds it
 * and sends the request. That never fails: without an answer it gives nothing.
 */
export class VogRequestBuilder {
  readonly #query: Record<string, unknown> = {};
  readonly #headers: Record<string, string> = {};
  readonly #extra: Record<string, unknown> = {};
  #client: HttpClient | undefined;

  addQueryParameter(key: string, value: unknown) {
    this.#query[key] = value;
    return this;
  }

  addHeaders(headers: Record<string, string>) {
    Object.assign(this.#headers, headers);
    return this;
  }

  /** Sets a flag for the steps before the request. It isn't sent. */
  addExtra(key: string, value: unknown) {
    this.#extra[key] = value;
    return this;
  }

  /** Whether the request is signed. It is unless told otherwise. */
  qts(isSigned: boolean) {
    return this.addExtra(signingFlag, isSigned);
  }

  build() {
    this.#client = new HttpClient(
      {
        baseUrl: VogRequestBuilder.getDefaultBaseUrl(),
        connectTimeout: 5000,
        receiveTimeout: 5000,
        encryptionHeader,
        query: this.#query,
        headers: this.#headers,
        extra: this.#extra,
      },
      VogProxy.proxyIp ? [envelope, sendThroughProxy(VogProxy.proxyIp)] : [envelope],
    );
    return this;
  }

  get(path: string, own?: Omit<RequestArguments, 'data'>) {
    return this.#send('GET', path, own);
  }

  post(path: string, own?: RequestArguments) {
    return this.#send('POST', path, own);
  }

  patch(path: string, own?: RequestArguments) {
    return this.#send('PATCH', path, own);
  }

  delete(path: string, own?: RequestArguments) {
    return this.#send('DELETE', path, own);
  }

  /** Gives the server's answer, of whatever status. */
  async #send(
    method: string,
    path: string,
    { data, queryParameters: query, options, cancelToken: signal }: RequestArguments = {},
  ): Promise<HttpResponse | undefined> {
    try {
      return await this.#client?.request(method, path, { ...options, data, query, signal });
    } catch (error) {
      if (!signal?.aborted) statsNetworkError(error as HttpError);
      return (error as HttpError).response;
    }
  }

  /** The server's address in the selected environment, without a slash at the end. */
  static getDefaultBaseUrl() {
    const name = urlSettings[EnvUtil.envState ?? VOG_ENV_STATE.Release];
    return getServerUrl(setting(name), location.origin);
  }

  /** New headers that sign a request. */
  static async getQtsHeader() {
    qtsHeader = await askForAccount(async () => {
      const vcode = String(Math.trunc(Date.now() / 1000));
      const ticket = await zqAccountPlugin.qtsWG();
      const signature = await zqAccountPlugin.signWG(vcode);
      return { 'X-U-QTS-WG': ticket, 'X-U-VCODE': vcode, 'X-U-SIGN-WG': signature };
    });
    return qtsHeader;
  }

  /** The account's last signing headers, if there are any. */
  static async quickGetQtsHeader() {
    return qtsHeader ?? VogRequestBuilder.getQtsHeader();
  }

  /** The headers that open the account's stored files, none while nobody is logged in. */
  static getQivAuthHeader() {
    return askForAccount(async (): Promise<Record<string, string>> => {
      const uid = await getUid();
      if (!uid) return {};
      const token = await encrypt(`zqid=${uid}&time=${serverTime.now}`);
      return { Cookie: `__uus=${token};`, Referer: setting('VITE_STORAGE_REFERER') };
    });
  }
}

let qtsHeader: Record<string, string> | undefined;
let accountChanges = 0;

zqAccountPlugin.changes.subscribe(() => {
  accountChanges++;
  qtsHeader = undefined;
});

/** Asks again when somebody has logged in or out meanwhile, so that no answer is of an old account. */
async function askForAccount<Answer>(ask: () => Promise<Answer>): Promise<Answer> {
  const changes = accountChanges;
  const answer = await ask();
  return changes === accountChanges ? answer : askForAccount(ask);
}

async function getUid() {
  try {
    return (await zqAccountPlugin.currentAccountInfo()).uid;
  } catch (error) {
    if (error instanceof LoggedOutError) return undefined;
    throw error;
  }
}

async function encrypt(text: string) {
  const encrypted = await JuxBaseframeworkPlugin.encStringBase64(text);
  if (!encrypted) throw new Error('The host has encrypted nothing');
  return encrypted;
}

/** What the app and its server put around the content of every call. */
const envelope: HttpInterceptor = {
  async request(request) {
    request.baseUrl = VogRequestBuilder.getDefaultBaseUrl();
    if (readFlag(request, signingFlag, true)) {
      const header = await VogRequestBuilder.getQtsHeader();
      for (const [name, value] of Object.entries(header)) request.headers.set(name, value);
    }
    await addClientParams(request);
    if (request.data && readFlag(request, encryptionFlag, false)) {
      request.data = await encrypt(toText(request.data));
    }
  },

  async response(response) {
    if (response.headers.has(encryptionHeader)) {
      const json = await JuxBaseframeworkPlugin.decStringBase64(String(response.data));
      response.data = JSON.parse(json ?? '');
    }
    serverTime.update(response.data);
  },
};

function readFlag({ extra }: HttpRequest, name: string, initial: boolean) {
  const flag = extra[name] ?? initial;
  if (typeof flag !== 'boolean') throw new TypeError(`The flag ${name} is true or false`);
  return flag;
}

/** A caller can name other codes in the query. Without an answer the request goes out as it is. */
async function addClientParams({ query }: HttpRequest) {
  try {
    const codes = String(query.zq_param_str ?? clientParamCodes);
    const params = Object.entries((await JuxBaseframeworkPlugin.getZQParam(codes)) ?? {});
    const decoded = params.map(([code, value]) => [
      code,
      decodeURIComponent(text(code).read(value)),
    ]);
    Object.assign(query, Object.fromEntries(decoded));
    delete query.zq_param_str;
  } catch {
    // The server can do without.
  }
}

const userTrack = new UserTrack('kirn', { spmb: 'any', pageName: 'any' });

/** Counts a failed request, without its query. */
function statsNetworkError({ type, message, request, response }: HttpError) {
  userTrack
    .custom('network_perf_counting', {
      ev_ct: 'network',
      error_type: type,
      error_msg: response ? toText(response.data) : message,
      error_path: request.baseUrl + request.path,
    })
    .catch((error) => console.info(error));
}

function toText(data: unknown) {
  return typeof data === 'string' ? data : encodeJson(data);
}
