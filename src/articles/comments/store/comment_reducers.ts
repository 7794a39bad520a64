/*
 * Makes a new state of the comment list from each action and leaves the old one as it was. Pages
 * are appended, so the lists have to be reset by an init or a switch before those of another order
 * arrive. An init leaves no lists at all and a switch leaves empty ones, which is why the next
 * load counts as a first one only after an init. Likes and sent answers both replace a single
 * comment by way of `changeComment`.
 */
import { type Reducer, reduce } from '../../../toolkit/store';
import { CommentItem, ReplyItem } from '../comment_records';
import {
  CommentInitAction,
  CommentLikeAction,
  CommentLoadAction,
  CommentLoadedAction,
  CommentLoadFailAction,
  CommentSendedAction,
  CommentSwitchAction,
} from './comment_actions';
import { type CommentState, getAllComments, initialCommentState } from './comment_state';

/** What each action makes of the list. */
export const commentReducers: Reducer<CommentState>[] = [
  reduce(CommentInitAction, (_state, { itemId, order }) => ({
    ...initialCommentState,
    itemId,
    order,
  })),
  reduce(CommentLoadAction, (state) => ({
    ...state,
    status: getAllComments(state) ? 'loading' : 'initLoading',
  })),
  reduce(CommentLoadedAction, (state, { page }) => {
    const { total = 0, totalApproved = 0, totalImage = 0, lastIdx = 0 } = page;
    const comments = [...(state.comments ?? []), ...(page.comments ?? []).filter(isThere)];
    const hotComments = [
      ...(state.hotComments ?? []),
      ...(page.hotComments ?? []).filter(isThere).map((item) => change(item, { isHot: true })),
    ];
    const hasMore = lastIdx !== -1;
    // Counts the merged lists and not the page: after 20 comments, a page with none and a
    // `lastIdx` of -1 gives 'noMore', not 'empty'.
    const status =
      comments.length + hotComments.length === 0 ? 'empty' : hasMore ? 'loaded' : 'noMore';
    return { ...state, status, hotComments, comments, total, totalApproved, totalImage, lastIdx };
  }),
  reduce(CommentLoadFailAction, (state) => ({
    ...state,
    status: getAllComments(state) ? 'loadFail' : 'initLoadFail',
  })),
  reduce(CommentSwitchAction, ({ itemId }, { order }) => ({
    ...initialCommentState,
    itemId,
    order,
    status: 'idle',
    hotComments: [],
    comments: [],
  })),
  reduce(CommentLikeAction, (state, { commentId, isLike: localLike, replyId }) =>
    changeComment(state, commentId, ({ replies }) => {
      // Only what differs is returned, as `change` lays it over the rest. With a `replyId` the
      // comment's own like stays untouched.
      if (!replyId) return { localLike };
      // The answers can hold null, which passes through as it is.
      const like = (reply: ReplyItem | null) =>
        reply?.replyId === replyId ? ReplyItem.of({ ...reply, localLike }) : reply;
      return { replies: replies?.map(like) };
    }),
  ),
  reduce(CommentSendedAction, (state, { item }) =>
    item instanceof ReplyItem
      ? changeComment(state, item.commentId, ({ replies = [] }) => ({
          replies: [item, ...replies],
        }))
      : { ...state, hotComments: [item, ...(state.hotComments ?? [])] },
  ),
];

function isThere(comment: CommentItem | null) {
  return comment !== null;
}

function change(comment: CommentItem, changes: Partial<CommentItem>) {
  // A spread alone gives a plain object without the getters of the class, so `of` has to build an
  // item again. They then follow the new fields: with a `like` of 5, an `alreadyLike` of 0 and a
  // `localLike` of true, `likeCount` gives 5 + 1 - 0 = 6.
  return CommentItem.of({ ...comment, ...changes });
}

/** Puts a changed copy in the place of a comment. Of one that stands there twice, the first changes. */
function changeComment(
  state: CommentState,
  commentId: string | undefined,
  getChanges: (comment: CommentItem) => Partial<CommentItem>,
): CommentState {
  for (const name of ['hotComments', 'comments'] as const) {
    const comments = state[name] ?? [];
    const index = comments.findIndex((comment) => comment.commentId === commentId);
    // Where nothing is found the index is -1, which gives undefined here and sends the loop on to
    // the next list.
    const comment = comments[index];
    if (comment) {
      return { ...state, [name]: comments.with(index, change(comment, getChanges(comment))) };
    }
  }
  // An id that stands in neither list leaves the very same state object.
  return state;
}
