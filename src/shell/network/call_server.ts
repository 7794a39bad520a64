import type { HttpResponse } from '../../platform/http/http_response';
import { isMap } from '../../toolkit/record';
import { VogRequestBuilder } from './vog_request_builder';

interface CallOptions {
  query?: Record<string, unknown>;
  body?: unknown;
  /** Gives the call up. */
  signal?: AbortSignal;
}

export interface ServerAnswer {
  /** 0 for success, -1 without an answer that can be read. */
  readonly code: number;
  /** What a success brings. */
  readonly data: NonNullable<unknown> | undefined;
  /** The answer as it came, for whoever looks at more of it. */
  readonly response: HttpResponse | undefined;
}

/** Calls the app's server and judges the answer. It never fails. */
export async function callServer(
  method: 'get' | 'post' | 'patch' | 'delete',
  path: string,
  { query, body, signal }: CallOptions = {},
): Promise<ServerAnswer> {
  const request = { data: body, queryParameters: query, cancelToken: signal };
  const response = await new VogRequestBuilder().build()[method](path, request);
  const answer = isMap(response?.data) ? response.data : {};
  const code = getCode(answer);
  return { code, data: code === 0 ? (answer.data ?? undefined) : undefined, response };
}

/** An answer without a code tells a success by its status. */
function getCode({ code, status }: Record<string, unknown>) {
  if (typeof code === 'number') return code;
  return status === 200 ? 0 : -1;
}
