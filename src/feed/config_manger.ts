import type { HttpClient, HttpClientOptions, HttpInterceptor } from '../platform/http/http_client';
import { BaseItem } from './base_item';

/** How a list has been used, by names of the statistics. */
export type StatRecord = Record<string, string | null>;

/** What the feeds need of the app. */
export interface BizApi {
  /** Fills in the client parameters that an address has placeholders for. */
  expandZQParam(url: string): Promise<string | undefined>;
  /** Opens the page of an item. */
  openUrl(item: BaseItem | undefined, options?: { params?: Record<string, unknown> }): void;
  commitStat(record: StatRecord): void;
}

export interface FeedLog {
  responseLog(body: string | undefined, statusCode: string | undefined): void;
  errorLog(error: string): void;
}

interface Settings {
  bizApi?: BizApi;
  feedLog?: FeedLog;
  /** Makes the clients of requests, with the steps around each. */
  clientFactory?: (options: HttpClientOptions, interceptors: HttpInterceptor[]) => HttpClient;
  /** The kind of all items, in place of the plain one. */
  itemType?: typeof BaseItem;
}

/** What the app has set for all feeds. Whoever needs it looks it up anew. */
class FeedConfig {
  #settings: Settings = {};

  get bizApi() {
    return this.#settings.bizApi;
  }

  get feedLog() {
    return this.#settings.feedLog;
  }

  get clientFactory() {
    return this.#settings.clientFactory;
  }

  /** Reads items of the app's kind. One that can't be read fails them all. */
  readItems(json: unknown): BaseItem[] {
    if (!Array.isArray(json)) throw new TypeError('Items are read from a list');
    const { itemType = BaseItem } = this.#settings;
    return json.map((item) => itemType.fromJson(item));
  }

  /** Before any feed is there. What is left out is no longer set. */
  init(settings: Settings) {
    this.#settings = settings;
  }
}

export const ConfigManger = new FeedConfig();
