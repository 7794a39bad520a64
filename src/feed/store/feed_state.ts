import type { BaseItem } from '../base_item';
import type { RequestConfig } from '../request_config';

export type LoadingState = 'idle' | 'loading' | 'loaded' | 'empty' | 'error' | 'noMore';

/** What one list shows, and how its requests go. */
export interface FeedState {
  /** In the order in which they are shown. Each change gives another list. */
  readonly items: readonly BaseItem[];
  /** The first load: loading, loaded, empty or error. */
  readonly initState: LoadingState;
  /** The last request: idle, loading, loaded, noMore or error. */
  readonly loadingState: LoadingState;
  /** Whether the list has read its cache. Before that, commands have to wait. */
  readonly isReady: boolean;
  readonly isAtTop: boolean;
  /** There are newer items. They come once nobody reads further down. */
  readonly isOutdated: boolean;
  /** Asked for during a request, and done after it. */
  readonly nextFetch?: { readonly auto: boolean; readonly isInit: boolean };
  /** Sent with the next fetch, until one succeeds. */
  readonly refreshCustomParameters?: Readonly<Record<string, string>>;
  readonly isClosed: boolean;

  readonly config: RequestConfig;
  /** Names the cache. */
  readonly listId: string;
  /** How many items the cache file keeps. */
  readonly localCacheCount: number;
  readonly refreshCompletedCallback?: () => void;
}

export const initialFeedState: FeedState = {
  items: [],
  initState: 'loading',
  loadingState: 'idle',
  isReady: false,
  isAtTop: true,
  isOutdated: false,
  isClosed: false,
  config: {},
  listId: '',
  localCacheCount: 10,
};
