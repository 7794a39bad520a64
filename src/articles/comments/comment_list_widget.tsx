/*
 * Connects a store of comments with its surroundings: state changes are copied to the page's
 * controller, the controller's load requests and sent comments become actions, and the rows'
 * events go to the store and on to the caller. The list is drawn from the same state the
 * controller is given. Subscriptions last as long as the widget is mounted with the same inputs.
 */
import { useCallback, useEffect, useState } from 'react';
import { useChanges } from '../../toolkit/use_changes';
import type { ExtendListController } from '../../ui/extend_listview/extend_list_controller';
import {
  ExtendListViewBuilder,
  type ExtendListViewConfig,
} from '../../ui/extend_listview/extend_list_view_builder';
import { commentEventBus } from './comment_event_bus';
import { CommentItemWidget } from './comment_item_widget';
import { CommentListFooter } from './comment_list_footer';
import { CommentListHeader } from './comment_list_header';
import type { CommentItem } from './comment_records';
import { sendReply } from './send_reply';
import {
  CommentAppearAction,
  CommentClickAction,
  CommentDisappearAction,
  CommentInitAction,
  CommentLikeAction,
  CommentLoadAction,
  CommentSendedAction,
  CommentSwitchAction,
} from './store/comment_actions';
import { getAllComments } from './store/comment_state';
import { createCommentStore } from './store/create_comment_store';

interface CommentListWidgetProps
  extends Pick<
    ExtendListViewConfig<CommentItem>,
    'onItemAppear' | 'onItemDisappear' | 'onItemTap'
  > {
  itemId: string;
  controller: ExtendListController<CommentItem>;
  /** Without it the first page comes when the controller asks for it. */
  listInitLoad?: boolean;
}

/** The comments on an item. The page asks for more of them through the controller. */
export function CommentListWidget({
  itemId,
  controller,
  listInitLoad = true,
  onItemAppear,
  onItemDisappear,
  onItemTap,
}: CommentListWidgetProps) {
  // Created on the first render and kept, so rendering again doesn't lose loaded comments.
  const [store] = useState(() => createCommentStore(itemId));
  const state = useChanges(store, () => store.state);

  useEffect(() => {
    const ends = [
      store.subscribe(() => {
        // A state without a status leaves the controller's last one standing. Status and items are
        // both set before notify, so its listeners never see one without the other.
        controller.status = store.state.status ?? controller.status;
        controller.items = getAllComments(store.state);
        controller.notify();
      }),
      controller.on((event) => {
        // Other events of the controller have no effect here.
        if (event === 'load') store.dispatch(new CommentLoadAction());
      }),
      commentEventBus.subscribe((event) => {
        // The bus is shared between lists, so what was sent for another item has to be passed
        // over.
        if (event.itemId === itemId) store.dispatch(new CommentSendedAction(event.item));
      }),
    ];
    // Comes after the subscriptions, so the controller hears of the first load from its beginning.
    if (listInitLoad) store.dispatch(new CommentInitAction(itemId, 'time'));
    return () => {
      // Without this an unmounted list would go on writing to the controller, and a second run of
      // the effect would handle each event twice.
      for (const end of ends) end();
    };
  }, [store, controller, itemId, listInitLoad]);

  // Stays the same function between renders, which lets the memoised rows skip theirs. The action
  // carries the wanted state: a comment with isLiked true is sent as false.
  const like = useCallback(
    ({ commentId = '', isLiked }: CommentItem) =>
      store.dispatch(new CommentLikeAction(commentId, !isLiked)),
    [store],
  );
  // The result isn't awaited; the store learns of a sent answer from commentEventBus.
  const reply = useCallback(
    ({ commentId = '' }: CommentItem) => void sendReply(itemId, commentId),
    [itemId],
  );

  return (
    <section aria-label="评论">
      <CommentListHeader
        order={state.order}
        onOrderChanged={(order) => store.dispatch(new CommentSwitchAction(order))}
      />
      <ExtendListViewBuilder
        items={getAllComments(state)}
        itemIdBuilder={({ commentId }) => `comment ${commentId}`}
        itemBuilder={(comment) => (
          <CommentItemWidget comment={comment} onLike={like} onReply={reply} />
        )}
        onItemAppear={(item, info, index) => {
          // Here, as with disappearing and taps, the store gets its action before the caller's
          // optional handler runs, so that handler finds it already dispatched.
          store.dispatch(new CommentAppearAction(item, info, index));
          onItemAppear?.(item, info, index);
        }}
        onItemDisappear={(item, info, index) => {
          store.dispatch(new CommentDisappearAction(item, info, index));
          onItemDisappear?.(item, info, index);
        }}
        onItemTap={(item, index) => {
          store.dispatch(new CommentClickAction(item, index));
          onItemTap?.(item, index);
        }}
      />
      <CommentListFooter status={state.status} />
    </section>
  );
}
