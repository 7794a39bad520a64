import { LatestRun } from '../../../toolkit/latest_run';
import { intercept, type Middleware, Store } from '../../../toolkit/store';
import { CommentService } from '../comment_service';
import {
  CommentInitAction,
  CommentLikeAction,
  CommentLoadAction,
  CommentLoadedAction,
  CommentLoadFailAction,
  CommentSwitchAction,
} from './comment_actions';
import { commentReducers } from './comment_reducers';
import { type CommentState, initialCommentState } from './comment_state';

export type CommentStore = Store<CommentState>;

/** The store of one list of comments, which is empty until it is told to load. */
export function createCommentStore(itemId: string): CommentStore {
  const state = { ...initialCommentState, itemId };
  return new Store(state, commentReducers, buildListMiddleware(new CommentService()));
}

/** What the actions of one list do at the gateway. */
function buildListMiddleware(service: CommentService): Middleware<CommentState>[] {
  const queries = new LatestRun();

  const loadAfter = (store: CommentStore, action: object, next: (action: object) => void) => {
    next(action);
    store.dispatch(new CommentLoadAction());
  };

  return [
    intercept(CommentInitAction, loadAfter),
    intercept(CommentSwitchAction, loadAfter),

    intercept(CommentLoadAction, async (store, action, next) => {
      const { itemId, order, lastIdx, status = 'idle' } = store.state;
      if (['noMore', 'loading', 'initLoading'].includes(status)) return;
      next(action);
      // After a switch the old order's page doesn't belong there, nor its failure.
      const signal = queries.start();
      try {
        const page = await service.query(itemId, { order, pos: lastIdx, signal });
        if (!signal.aborted) store.dispatch(new CommentLoadedAction(page));
      } catch (error) {
        if (signal.aborted) return;
        console.info(error);
        store.dispatch(new CommentLoadFailAction());
      }
    }),

    // The user sees the like at once, and it stays whatever the gateway says.
    intercept(CommentLikeAction, (store, action, next) => {
      next(action);
      const { commentId, replyId, isLike } = action;
      void service.like({ itemId: store.state.itemId, commentId, replyId, cancel: !isLike });
    }),
  ];
}
