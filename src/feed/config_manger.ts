import type { HttpClient, HttpClientOptions, HttpInterceptor } from '../platform/http/http_client';
import { BaseItem } from './base_item';

/** What the feeds need of the app. */
export interface BizApi {
  /** Fills in the client parameters that an address has placeholders for. */
  expandZQParam(url: string): Promise<string | undefined>;
  /** Opens the page of an item. */
  openUrl(item: BaseItem | undefined, options?: { params?: Record<string, unknown> }): void;
  commitStat(record: Record<string, string>): void;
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

  get itemType() {
    return this.#settings.itemType ?? BaseItem;
  }

  /** Before any feed is there. What is left out is no longer set. */
  init(settings: Settings) {
    this.#settings = settings;
  }
}

export const ConfigManger = new FeedConfig();
