import { HttpError, type HttpErrorType } from './http_error';
import type { HttpRequest } from './http_request';
import type { HttpResponse } from './http_response';

/** Sends one request and reads the whole answer, within the request's two limits. */
export async function sendRequest(request: HttpRequest): Promise<HttpResponse> {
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
    const { status, statusText, headers, body } = await within(
      request.connectTimeout,
      'CONNECT_TIMEOUT',
      'Connecting timed out ',
      fetch(getUrl(request), {
        ...encodeBody(request),
        method: request.method,
        signal: stop.signal,
      }),
    );
    const pieces: Uint8Array<ArrayBuffer>[] = [];
    const reader = body?.getReader();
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
    const data = await decodeBody(new Blob(pieces), headers, request);
    return { status, statusText, headers, data, request };
  } catch (error) {
    throw stop.signal.aborted ? stop.signal.reason : error;
  } finally {
    request.signal?.removeEventListener('abort', cancel);
  }
}

function getUrl({ baseUrl, path, query }: HttpRequest) {
  const url = new URL(baseUrl + path, location.href);
  for (const [name, value] of Object.entries(query)) {
    if (value !== undefined && value !== null) url.searchParams.set(name, String(value));
  }
  return url;
}

function encodeBody({ data, headers }: HttpRequest): RequestInit {
  const prototype = typeof data === 'object' && data && Object.getPrototypeOf(data);
  if (prototype !== Object.prototype && prototype !== Array.prototype) {
    return { headers, body: data as BodyInit | undefined };
  }
  if (!headers.has('Content-Type')) headers.set('Content-Type', 'application/json; charset=utf-8');
  return { headers, body: JSON.stringify(data) };
}

async function decodeBody(body: Blob, headers: Headers, { responseType }: HttpRequest) {
  if (responseType === 'bytes') return new Uint8Array(await body.arrayBuffer());
  const text = await body.text();
  const isJson = /[/+]json\b/.test(headers.get('Content-Type') ?? '');
  return isJson && text ? JSON.parse(text) : text;
}
