import type { ReactNode, Ref } from 'react';
import type { LoadStatus } from '../../toolkit/pull_to_refresh/refresh_controller';
import type { RefreshHeader } from '../../toolkit/pull_to_refresh/refresh_header';
import type { ScrollNotification } from '../../toolkit/scroll_notifications';
import type { BaseItem } from '../base_item';
import type { CardController } from './card_controller';

/** Makes something for an item by its place in the list and its neighbours. */
type ItemBuilder<Result> = (
  index: number,
  item: BaseItem,
  previous: BaseItem | undefined,
  next: BaseItem | undefined,
) => Result;

/** How a list looks and behaves. By itself its cards lie one below the other. */
export interface ListConfig {
  /** Names the list and its cache. */
  readonly id: string;
  /** Two columns: of cells that are all alike, or each as high as its card. */
  readonly type?: 'gridList' | 'waterfallsFlowList';
  /** The width of a grid's cell by its height; 9:16 unless set. */
  readonly childAspectRatio?: number;
  /** Whether the end of the list loads more. It does unless told otherwise. */
  readonly enablePullUp?: boolean;
  readonly enablePullUpWhenEmpty?: boolean;
  /** Whether the list can be pulled down to refresh. It can unless told otherwise. */
  readonly enablePullDown?: boolean;
  /** How many items the cache file keeps; 10 unless set. */
  readonly localCacheCount?: number;
  readonly cardController?: CardController;
  /** What shows above the list while it is pulled. */
  readonly header?: RefreshHeader;
  readonly footer?: (status: LoadStatus) => ReactNode;
  /** How much of a card brings it into view, and how little of it is out of view again. */
  readonly ratio?: number;
  readonly disappearRatio?: number;
  /** When that is checked, as the list scrolls; all the time unless set. */
  readonly detectScrollType?: readonly ScrollNotification['type'][];
  /** Stands between an item and the next one. */
  readonly separatorBuilder?: ItemBuilder<ReactNode>;
  readonly emptyWidget?: ReactNode;
  readonly errorWidget?: ReactNode;
  readonly loadingWidget?: ReactNode;
  /** Hears when new items have been fetched. */
  readonly refreshCompletedCallback?: () => void;
  /** Whether the end of the list can load again a while after there was no more. */
  readonly resetOnLoadNoData?: boolean;
}

/** A list with views of its page above and behind it. */
export interface SliverListConfig extends ListConfig {
  readonly headerbuilderDelegate: HeaderbuilderDelegate;
  /** How far the list can be pulled beyond its top; 100 pixels unless set. */
  readonly maxOverScrollExtent?: number;
}

/** A list in groups, as of days. The header of the group on top stays in sight. */
export interface StickyHeader2SliverListConfig extends SliverListConfig {
  readonly stickyHeader2Builder: ItemBuilder<StickHeaderEntity>;
  readonly stickyHeaderSize: { readonly height: number | string };
}

/** The same in groups that are known by their headers alone. Items before the first aren't shown. */
export interface StickyHeaderSliverListConfig extends SliverListConfig {
  /** Gives the header of a group for its first item, nothing for the others. */
  readonly stickyHeaderBuilder: ItemBuilder<ReactNode>;
  readonly stickyHeaderSize: { readonly height: number | string };
}

/** One card fills the list's place, and the next one comes with a swipe. */
export interface PageConfig extends ListConfig {
  readonly scrollDirection: 'vertical';
}

export type AnyListConfig =
  | ListConfig
  | SliverListConfig
  | StickyHeader2SliverListConfig
  | StickyHeaderSliverListConfig
  | PageConfig;

interface StickHeaderEntity {
  readonly groupKey: string;
  /** For the first item of a group, as is each without one before it. */
  readonly stickHeader?: ReactNode;
}

/** What a page puts around its list. */
export interface HeaderbuilderDelegate {
  /** Lies on top of the list and scrolls with it. */
  readonly header?: ReactNode;
  /** Shows how a pull goes. It stays in its place on top of the list. */
  createlinkBar(ref: Ref<LinkBar>): ReactNode;
  createLinkPositionConfig(): PositionConfig;
  /** Lies behind the list and moves with it. */
  createBackground?(): ReactNode;
  createBackgroundPositionConfig?(): PositionConfig;
}

/** What a link bar hears of the pull. */
export type LinkBar = Omit<RefreshHeader, 'height' | 'completeDuration' | 'build'>;

/** Distances from the sides of the list, in pixels. */
interface PositionConfig {
  readonly left?: number;
  readonly top?: number;
  readonly right?: number;
  readonly bottom?: number;
}
