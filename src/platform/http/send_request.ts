import { encodeJson } from '../encode_json';
import { network } from '../network';
import { httpAnswers } from './http_answers';
import { HttpError, type HttpErrorType } from './http_error';
import type { HttpRequest } from './http_request';
import type { HttpResponse } from './http_response';

/** Sends one request and reads the whole answer, within the request's two limits. */
export async function sendRequest(request: HttpRequest): Promise<HttpResponse> {
  // Files don't change, so what the browser has kept of them serves without a network.
  if (network.state === 'none' && request.responseType !== 'bytes') {
    throw new HttpError('DEFAULT', 'No network', request);
  }
  const stop = new AbortController();
  const fail = (type: HttpErrorType, message: string) =>
    stop.abort(new HttpError(type, message, request));
  const cancel = () => fail('CANCEL', 'Cancelled');
  if (request.signal?.aborted) cancel();
  request.signal?.addEventListener('abort', cancel);

  /** Waits for one step, no longer than the limit. */
  async function within<T>(limit: number, type: HttpErrorType, text: string, step: Promise<T>) {
    const timer = setTimeout(() => fail(type, `${text}[${limit}ms]`), limit);
    try {
      return await step;
    } finally {
      clearTimeout(timer);
    }
  }

  try {
    const url = getUrl(request);
    const content = encodeBody(request);
    const start = performance.now();
    const response = await within(
      request.connectTimeout + getSendingTime(content.body),
      'CONNECT_TIMEOUT',
      'Connecting timed out ',
      fetch(url, {
        ...content,
        ...(network.state === 'none' && { cache: 'only-if-cached', mode: 'same-origin' }),
        method: request.method,
        signal: stop.signal,
      }),
    );
    const { status, statusText, headers } = response;
    httpAnswers.notify({
      url,
      method: request.method,
      status,
      statusText,
      headers,
      spent: performance.now() - start,
    });

    const pieces: Uint8Array<ArrayBuffer>[] = [];
    const reader = response.body?.getReader();
    while (reader) {
      const { done, value } = await within(
        request.receiveTimeout,
        'RECEIVE_TIMEOUT',
        'Receiving data timeout',
        reader.read(),
      );
      if (done) break;
      pieces.push(value);
    }
    const data = await decodeBody(new Blob(pieces), response, request);
    return { status, statusText, headers, data, request };
  } catch (error) {
    throw stop.signal.aborted ? stop.signal.reason : error;
  } finally {
    request.signal?.removeEventListener('abort', cancel);
  }
}

/** The whole address, with its parameters. */
export function getUrl({ baseUrl, path, query }: HttpRequest) {
  const url = new URL(baseUrl + path, location.href);
  for (const [name, value] of Object.entries(query)) {
    if (value !== undefined && value !== null) url.searchParams.set(name, String(value));
  }
  return url;
}

function encodeBody({ data, headers }: HttpRequest): RequestInit {
  if (isBody(data)) return { headers, body: data ?? undefined };
  if (!headers.has('Content-Type')) headers.set('Content-Type', 'application/json; charset=utf-8');
  return { headers, body: encodeJson(data) };
}

/** What a slow line needs for texts and bytes, in milliseconds: a second for each 10 kB. */
function getSendingTime(body: RequestInit['body']) {
  return Math.floor(new Blob([body as BlobPart]).size / 10_000) * 1000;
}

function isBody(data: unknown): data is BodyInit | null | undefined {
  return (
    data === undefined ||
    data === null ||
    typeof data === 'string' ||
    ArrayBuffer.isView(data) ||
    [ArrayBuffer, Blob, FormData, URLSearchParams].some((type) => data instanceof type)
  );
}

async function decodeBody(body: Blob, { ok, headers }: Response, request: HttpRequest) {
  if (request.responseType === 'bytes') return new Uint8Array(await body.arrayBuffer());
  const text = await body.text();
  const isEncrypted = request.encryptionHeader && headers.has(request.encryptionHeader);
  const isJson = !isEncrypted && /[/+]json\b/i.test(headers.get('Content-Type') ?? '');
  if (!isJson || !text) return text;
  try {
    return JSON.parse(text);
  } catch (error) {
    // The status says more than the body of a server in trouble.
    if (!ok) return text;
    throw error;
  }
}
