import type { HttpRequest } from './http_request';
import type { HttpResponse } from './http_response';

/**
 * CONNECT_TIMEOUT: no answer's head in time; RECEIVE_TIMEOUT: its body stalled; RESPONSE: a status
 * outside 200 to 299; CANCEL: the caller gave up; DEFAULT: everything else.
 */
export type HttpErrorType =
  'CONNECT_TIMEOUT' | 'RECEIVE_TIMEOUT' | 'RESPONSE' | 'CANCEL' | 'DEFAULT';

export class HttpError extends Error {
  constructor(
    readonly type: HttpErrorType,
    message: string,
    readonly request: HttpRequest,
    /** The server's answer, with the type RESPONSE. */
    readonly response?: HttpResponse,
    options?: ErrorOptions,
  ) {
    super(message, options);
    this.name = 'HttpError';
  }
}
