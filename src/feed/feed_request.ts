/*
 * Requests one page of a list and turns the answer into items. `requestPage` builds a client from
 * the config; the interceptor, by default `feedInterceptor`, may rewrite the address before
 * sending and reduces the answer to its inner `data` through `takeData`. A bad status, body or
 * code is thrown there, before any item is read. `ConfigManger` supplies the client factory, the
 * item reader and the log.
 */
import { HttpClient, type HttpInterceptor } from '../platform/http/http_client';
import { HttpError } from '../platform/http/http_error';
import type { HttpResponse } from '../platform/http/http_response';
import { getUrl } from '../platform/http/send_request';
import { integer, isMap, record, text, texts } from '../toolkit/record';
import type { BaseItem } from './base_item';
import { ConfigManger } from './config_manger';
import type { RequestConfig } from './request_config';

/** "down" brings the newest items, "up" older ones. */
type Direction = 'up' | 'down';

class Page extends record({
  recoId: text('reco_id'),
  recoTime: integer('reco_time'),
  removeIds: texts('remove_ids'),
}) {}

interface FlowResult {
  /** The page's own id. */
  recoId?: string;
  items: BaseItem[];
  /** Pinned above the others. */
  tops?: BaseItem[];
  /** What has been deleted on the server. */
  removeIds: string[];
}

/** Fetches one page of a list. */
export async function requestPage(
  config: RequestConfig,
  direction: Direction,
  auto: boolean,
  signal: AbortSignal,
): Promise<FlowResult> {
  const { customParameters, customParametersBuilder } = config;
  // Later spreads win, so custom parameters can replace `method` and `auto`, and the builder's
  // values replace both. The builder runs only when `customParameters` is set; an empty object is
  // enough.
  const { data } = await createClient(config).request('GET', config.path ?? '', {
    query: {
      method: direction,
      auto: auto ? 1 : 0,
      ...customParameters,
      ...(customParameters && customParametersBuilder?.()),
    },
    signal,
  });
  const { recoId, recoTime, removeIds = [] } = Page.fromJson(data);
  const readItems = (json: unknown) => {
    // An empty id or a time of 0 is left out, since `Object.assign` would otherwise write it over
    // the item's own value.
    const origin = { ...(recoId && { recoId }), ...(recoTime && { recoTime }) };
    return ConfigManger.readItems(json ?? []).map((item) => Object.assign(item, origin));
  };
  const { items, tops } = data as Record<string, unknown>;
  const pinned = readItems(tops);
  return {
    recoId,
    removeIds: removeIds.filter((id) => id !== null),
    items: readItems(items),
    tops: pinned.length ? pinned : undefined,
  };
}

function createClient({
  baseUrl = '',
  headers,
  appName,
  zqparamStr,
  interceptorsWrapper = feedInterceptor,
}: RequestConfig) {
  const options = {
    baseUrl,
    headers,
    connectTimeout: 5000,
    receiveTimeout: 5000,
    query: { jux_appid: appName, zq_param_str: zqparamStr },
  };
  // A wrapper from the config replaces `feedInterceptor` entirely, so it has to unwrap the answer
  // itself, for instance with `takeData`.
  const interceptors = [interceptorsWrapper];
  return (
    ConfigManger.clientFactory?.(options, interceptors) ?? new HttpClient(options, interceptors)
  );
}

/** Speaks with the feed service. Lists of other servers bring their own. */
const feedInterceptor: HttpInterceptor = {
  async request(request) {
    const { bizApi } = ConfigManger;
    if (!bizApi || !request.query.zq_param_str) return;
    try {
      // A missing result becomes '', which `URL` rejects, so it ends as an `HttpError` like a
      // failed call.
      const expanded = new URL((await bizApi.expandZQParam(getUrl(request).href)) ?? '');
      request.baseUrl = expanded.origin;
      request.path = expanded.pathname;
      // The query is replaced, not merged. Of a repeated key the last value stays: "x=1&x=2" gives
      // x "2".
      request.query = Object.fromEntries(expanded.searchParams);
    } catch (cause) {
      throw new HttpError('DEFAULT', `Interceptor request Error: ${cause}`, request);
    }
  },

  response: (response) => takeData(response, 'status'),
};

/** Leaves what a success brings. Servers differ in where they say that it is one. */
export function takeData(response: HttpResponse, codeKey: 'code' | 'status') {
  const { status, data, request } = response;
  // Logged before the checks, so that failed answers are in the log too.
  ConfigManger.feedLog?.responseLog(JSON.stringify(data || {}), String(status));
  const fail = (message: string) => new HttpError('DEFAULT', message, request, response);
  if (status !== 200) throw fail(`StatusCode error: ${status}`);
  if (!data) throw fail('Status Error: Code null');
  const answer = isMap(data) ? data : {};
  // Only the number 0 is success. The text "0", a missing code and a body that is no map all fail.
  if (answer[codeKey] !== 0) throw fail(`Status Error: Code ${answer.message ?? -1}`);
  response.data = answer.data;
}
