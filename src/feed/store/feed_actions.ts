import type { BaseItem, Comment, MediaInfo } from '../base_item';
import type { RequestConfig } from '../request_config';
import type { LoadingState } from './feed_state';

// ---- The list's life ----

/** Comes first. */
export class InitRequestConfigAction {
  constructor(
    readonly requestConfig: RequestConfig,
    readonly listId: string,
    readonly localCacheCount = 10,
    readonly refreshCompletedCallback?: () => void,
  ) {}
}

/** Loads the list, from its cache or from the server; also again, after an error. */
export class InitDataAction {}

/** Ends the list and its request. Actions after it do nothing. */
export class CloseAction {}

/** The list has left its top, or is back there. */
export class ScrollAction {
  constructor(readonly isAtTop: boolean) {}
}

// ---- Requests ----

/** Fetches the newest items; during another request, after it. */
export class FetchNewAction {
  /** Nobody has asked for it. */
  readonly auto: boolean;
  /** Its outcome is that of the first load. */
  readonly isInit: boolean;

  constructor({ auto = false, isInit = false } = {}) {
    this.auto = auto;
    this.isInit = isInit;
  }
}

/** The server has newer items. The list fetches them as soon as somebody is at its top. */
export class OutdateAction {}

/** Fetches the items below the last one. */
export class LoadMoreAction {}

/** Adds parameters to the next fetch; without any, takes them back. */
export class UpdateRefreshCustomParametersAction {
  constructor(readonly customParameters?: Readonly<Record<string, string>>) {}
}

/** A request has ended. */
export class ChangeLoadingStateAction {
  constructor(readonly loadingState: LoadingState) {}
}

// ---- Items ----

/** The cache has been read. */
export class InitItems {
  constructor(readonly items: readonly BaseItem[]) {}
}

/** A page has come: the newest items, which replace the list, or older ones. */
export class AddItemsAction {
  constructor(
    readonly items: readonly BaseItem[],
    readonly isRefresh: boolean,
  ) {}
}

export class InsertItemsAction {
  constructor(
    readonly insertItems: readonly BaseItem[],
    readonly index = 0,
  ) {}
}

export class DeleteItemAction {
  constructor(readonly deleteId: string) {}
}

/** Deleted on the server. */
export class RemoveIdsAction {
  constructor(readonly removeIds: readonly string[]) {}
}

/** Empties the list and its cache, and ends its request. */
export class CleanCacheAction {}

export class UpdateItemAction {
  /** Whether the item may move to another place. */
  readonly resort: boolean;
  /** Whether an item that isn't in the list is added. */
  readonly autoAdd: boolean;

  constructor(
    readonly updateItem: BaseItem,
    { resort = false, autoAdd = false } = {},
  ) {
    this.resort = resort;
    this.autoAdd = autoAdd;
  }
}

/** Writes the list to its cache file. */
export class SaveLocalDataAction {}

// ---- Likes and comments ----

export class UpdateLikeListAction {
  constructor(
    readonly itemId: string,
    readonly likeList: MediaInfo[],
  ) {}
}

export class UpdateCommentListAction {
  constructor(
    readonly itemId: string,
    readonly commentList: Comment[],
  ) {}
}

export class AddCommentAction {
  constructor(
    readonly itemId: string,
    readonly comment: Comment,
  ) {}
}

/** Adds a comment beside another one: before it with the direction "0", otherwise after it. */
export class AddCommentByIdAction {
  constructor(
    readonly itemId: string,
    readonly comment: Comment,
    readonly cid: string,
    readonly direction?: string,
  ) {}
}

export class DeleteCommentAction {
  constructor(
    readonly itemId: string,
    readonly cid: string,
  ) {}
}

// ---- Statistics ----

/** A page has come. */
export class LoadAction {
  constructor(
    readonly items: readonly BaseItem[],
    readonly recoId?: string,
  ) {}
}

export class AppearAction {
  constructor(readonly item: BaseItem) {}
}

export class DisAppearAction {
  constructor(readonly itemId: string) {}
}

export class ClickAction {
  constructor(readonly item: BaseItem) {}
}

/** The user has left for a page above the list. */
export class StartReadTimeAction {}
export class FinishReadTimeAction {}
export class PauseReadTimeAction {}
export class RestartReadTimeAction {}
