import { HttpError } from './http_error';
import type { HttpRequest } from './http_request';
import type { HttpResponse } from './http_response';
import { sendRequest } from './send_request';

/** What a client sends with every request. Entries added later reach the requests after that. */
export interface HttpClientOptions
  extends Pick<HttpRequest, 'baseUrl' | 'connectTimeout' | 'receiveTimeout' | 'encryptionHeader'> {
  query?: Record<string, unknown>;
  headers?: Record<string, string>;
  extra?: Record<string, unknown>;
}

/** What one request adds; entries of the same name replace the client's. */
type RequestOptions = Pick<HttpClientOptions, 'query' | 'headers' | 'extra'> &
  Pick<HttpRequest, 'data' | 'responseType' | 'signal'>;

/** Steps around a request. What a step throws fails the request. */
export interface HttpInterceptor {
  request?(request: HttpRequest): void | Promise<void>;
  /** Only for a status from 200 to 299. */
  response?(response: HttpResponse): void | Promise<void>;
  /** For every failure, those of the steps before included. */
  error?(error: HttpError): void | Promise<void>;
}

export class HttpClient {
  constructor(
    readonly options: HttpClientOptions,
    readonly interceptors: HttpInterceptor[] = [],
  ) {}

  /** Resolves with an answer of a status from 200 to 299, fails with an `HttpError` otherwise. */
  async request(method: string, path: string, own: RequestOptions = {}): Promise<HttpResponse> {
    const { options, interceptors } = this;
    const request: HttpRequest = {
      ...options,
      ...own,
      method,
      path,
      query: { ...options.query, ...own.query },
      headers: new Headers(),
      extra: { ...options.extra, ...own.extra },
    };
    try {
      for (const [name, value] of Object.entries({ ...options.headers, ...own.headers })) {
        request.headers.set(name, value);
      }
      for (const interceptor of interceptors) await interceptor.request?.(request);
      const response = await sendRequest(request);
      if (response.status < 200 || response.status > 299) {
        throw new HttpError('RESPONSE', `The server answers ${response.status}`, request, response);
      }
      for (const interceptor of interceptors) await interceptor.response?.(response);
      return response;
    } catch (cause) {
      const error =
        cause instanceof HttpError
          ? cause
          : new HttpError('DEFAULT', String(cause), request, undefined, { cause });
      for (const interceptor of interceptors) await interceptor.error?.(error);
      throw error;
    }
  }
}
