import type { ExtendListStatus } from '../../../ui/extend_listview/extend_list_controller';
import type { CommentItem } from '../comment_records';
import type { CommentListOrder } from '../comment_service';

/** The comments on one item, as far as they are loaded. */
export interface CommentState {
  readonly itemId: string;
  /** There is none before the first request. */
  readonly status?: ExtendListStatus;
  readonly order: CommentListOrder;
  readonly total: number;
  readonly totalApproved: number;
  readonly totalImage: number;
  /** Shown first, after what was sent from here. Before the first page there is no list. */
  readonly hotComments?: readonly CommentItem[];
  readonly comments?: readonly CommentItem[];
  /** Where the next page begins. */
  readonly lastIdx: number;
}

const emptyList = { total: 0, totalApproved: 0, totalImage: 0, lastIdx: 0 };

export const initialCommentState: CommentState = { itemId: '', order: 'time', ...emptyList };

/** All comments of the list, in the order in which they are shown, once there is a list. */
export function getAllComments({ hotComments, comments }: CommentState) {
  return hotComments || comments ? [...(hotComments ?? []), ...(comments ?? [])] : undefined;
}
