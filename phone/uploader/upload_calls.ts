import { sign } from '../../server/signature';
import type { UploadConfiguration } from '../../src/platform/host_api/upload_channel';
import type { Account } from '../components/account';
import { expandClientParams } from '../components/client_params';
import type { Settings } from '../settings';

/** The server's addresses, as the app tells them. */
type UploadAddresses = Pick<
  UploadConfiguration,
  'CONFIG_PRE_URL' | 'CONFIG_AUTH_URL' | 'CONFIG_FINISH_URL' | 'CONFIG_ABORT_URL'
>;

/** A failure that trying again doesn't mend, with the code for the app. */
export class UploadFailure extends Error {
  constructor(
    readonly code: number,
    message: string,
  ) {
    super(message);
  }
}

interface CallOptions {
  readonly query?: Readonly<Record<string, string>>;
  readonly signal?: AbortSignal;
  /** How long the server may give no sign of life, in milliseconds. */
  readonly patience?: number;
}

export const usualPatience = 3000;

/** Calls the album's server in the name of the phone's account. */
export class UploadCalls {
  addresses: UploadAddresses | undefined;

  constructor(
    private readonly settings: Settings,
    private readonly account: Account,
  ) {}

  /** Fails with an `UploadFailure` when the server refuses, and otherwise when it doesn't answer. */
  async call<Data>(
    name: keyof UploadAddresses,
    body: object | Blob,
    { query = {}, signal, patience = usualPatience }: CallOptions = {},
  ): Promise<Data> {
    const hasNetwork = this.settings.values.network !== 'none';
    if (!this.addresses || !hasNetwork) throw new Error('There is no way to the server');
    const { ticket, secret } = await this.account.getCredentials();
    const url = new URL(expandClientParams(this.settings, this.addresses[name]));
    for (const [key, value] of Object.entries(query)) url.searchParams.set(key, value);
    const vcode = String(Math.trunc(Date.now() / 1000));
    const headers = {
      'X-U-QTS-WG': ticket,
      'X-U-VCODE': vcode,
      'X-U-SIGN-WG': await sign(secret, vcode),
      'Content-Type': body instanceof Blob ? 'application/octet-stream' : 'application/json',
    };
    const content = body instanceof Blob ? body : JSON.stringify(body);
    const { status, text } = await post(url, headers, content, patience, signal);
    if (status !== 200) throw new UploadFailure(status, `The server refuses it: ${text}`);
    return JSON.parse(text).data;
  }
}

/** `fetch` doesn't tell whether a body is still on its way, which may take long. */
function post(
  url: URL,
  headers: Record<string, string>,
  body: string | Blob,
  patience: number,
  signal?: AbortSignal,
): Promise<{ status: number; text: string }> {
  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest();
    const abort = () => request.abort();
    let timer = 0;
    const wait = () => {
      clearTimeout(timer);
      timer = window.setTimeout(abort, patience);
    };
    request.open('POST', url);
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value);
    request.upload.onprogress = wait;
    request.onload = () => resolve({ status: request.status, text: request.responseText });
    request.onloadend = () => {
      clearTimeout(timer);
      signal?.removeEventListener('abort', abort);
      // Nothing happens when it has been answered.
      reject(new Error('The server does not answer'));
    };
    signal?.throwIfAborted();
    signal?.addEventListener('abort', abort);
    request.send(body);
    wait();
  });
}
