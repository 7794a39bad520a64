import type { HttpInterceptor } from '../platform/http/http_client';
import type { BaseItem } from './base_item';

/** Where the pages of a list come from, and how the list keeps and orders their items. */
export interface RequestConfig {
  baseUrl?: string;
  path?: string;
  headers?: Record<string, string>;
  /** Sent as "jux_appid". */
  appName?: string;
  /** Which client parameters the request asks for. */
  zqparamStr?: string;
  customParameters?: Record<string, unknown>;
  /** More parameters, asked for at each request that has `customParameters`. */
  customParametersBuilder?: () => Record<string, unknown> | undefined;
  /** Judges the answers in place of the feed's own step, and leaves a page as their data. */
  interceptorsWrapper?: HttpInterceptor;
  /** Whether the list begins with what the phone has kept of it. */
  initLocalData?: boolean;
  /** How many hours old that may be before it is fetched anew; 72 unless set. */
  localDataTimeLimit?: number;
  /** Whether an item that comes again replaces its older copy. */
  deduplication?: boolean;
  /** The order of the items. Without one they stay as they come. */
  compareTo?: (item: BaseItem, other: BaseItem) => number;
  /** Hears of each page that has come. */
  requestCompletedCallback?: (
    auto: boolean,
    isPull: boolean,
    success: boolean,
    items: BaseItem[],
    tops: BaseItem[] | undefined,
  ) => void;
}
