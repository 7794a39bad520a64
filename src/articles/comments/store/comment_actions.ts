import type { ExposeItemInfo } from '../../../telemetry/exposure/expose_controller';
import type { CommentItem, CommentListResponse, ReplyItem } from '../comment_records';
import type { CommentListOrder } from '../comment_service';

/** Comes first, and loads the first page. */
export class CommentInitAction {
  constructor(
    readonly itemId: string,
    readonly order: CommentListOrder,
  ) {}
}

/** Loads the next page, unless one is on its way or there is none. */
export class CommentLoadAction {}

export class CommentLoadedAction {
  constructor(readonly page: CommentListResponse) {}
}

export class CommentLoadFailAction {}

/** Begins anew in another order. */
export class CommentSwitchAction {
  constructor(readonly order: CommentListOrder) {}
}

/** The user likes a comment or one of its answers, or takes the like back. */
export class CommentLikeAction {
  constructor(
    readonly commentId: string,
    readonly isLike: boolean,
    readonly replyId?: string,
  ) {}
}

/** A comment or an answer has been sent from here. */
export class CommentSendedAction {
  constructor(readonly item: CommentItem | ReplyItem) {}
}

/** A comment has come into view. */
export class CommentAppearAction {
  constructor(
    readonly item: CommentItem,
    readonly itemInfo: ExposeItemInfo<number>,
    readonly index: number,
  ) {}
}

/** A comment has left the view. */
export class CommentDisappearAction {
  constructor(
    readonly item: CommentItem,
    readonly itemInfo: ExposeItemInfo<number>,
    readonly index: number,
  ) {}
}

/** A comment has been tapped, beside its buttons. */
export class CommentClickAction {
  constructor(
    readonly item: CommentItem,
    readonly index: number,
  ) {}
}
