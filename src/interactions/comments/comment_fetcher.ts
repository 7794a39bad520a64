/*
 * Turns likes, comments and the reading of notices into server requests, and the answers about
 * notices into typed objects. The calls that change a moment share one query and hand on the
 * server's answer as it is, so callers judge its code themselves. The two that read ask by family
 * instead: a page is put together from an ordered list and two maps of details, with its metadata
 * taken from beside the data. No state is kept between calls.
 */
import type { Comment } from '../../feed/base_item';
import type { MomentItem } from '../../moments/media/moment_item';
import { callServer } from '../../shell/network/call_server';
import { isMap, item, items, map, number, record, text } from '../../toolkit/record';
import {
  CommentListCommentItem,
  CommentListLikeItem,
  CommentListMetaItem,
} from './comment_list_item';

/** Some notices of a family, the newest first. */
export interface CommentListPage {
  readonly notices: (CommentListLikeItem | CommentListCommentItem)[];
  readonly meta: CommentListMetaItem;
}

/** How many notices a user has not read yet, and whom the newest one is from. */
export class UnreadCount extends record({
  unreadCount: number('unread_count'),
  fromUserId: text('from_user_id'),
  fromUserNickName: text('from_user_nickname'),
  fromUserAvatar: text('from_user_avatar'),
}) {}

class ListedNotice extends record({ id: text('id'), map: text('map') }) {}

class NoticeData extends record({
  items: items('items', () => ListedNotice),
  likes: map('likes'),
  comments: map('comments'),
}) {}

/**
 * The metadata stands beside the data, not inside it, so this is read from the whole response.
 */
class NoticeAnswer extends record({ meta: item('metadata', () => CommentListMetaItem) }) {}

const likePath = '/1/vog/moment/interactions/like';
const commentPath = '/1/vog/moment/interactions/comment';

/** What the server is asked about likes and comments. */
export const CommentFetcher = {
  like: (moment: MomentItem) => callServer('post', likePath, { query: getQuery(moment), body: {} }),

  unLike: (moment: MomentItem) =>
    callServer('delete', likePath, { query: getQuery(moment), body: {} }),

  /** The server takes only one comment with the same id of the phone's. */
  comment(moment: MomentItem, content: string, clientId: string, answered?: Comment) {
    const parent = answered && {
      store_msg_id: answered.commentId,
      send_user_id: answered.userId,
      send_nick_name: answered.userName,
      send_avatar: answered.userImage,
    };
    // A comment that answers nobody still sends parent_msg, as an empty object.
    const body = { content, parent_msg: parent ?? {}, client_id: clientId };
    return callServer('post', commentPath, { query: getQuery(moment), body });
  },

  deleteComment(moment: MomentItem, { commentId }: Comment) {
    const query = { ...getQuery(moment), msg_id: commentId };
    return callServer('delete', commentPath, { query, body: {} });
  },

  /** The notices below a position, or the newest ones, which counts all as read. Nothing without an answer. */
  async unreadMsg(
    familyId: string,
    maxPos: number | undefined,
    size: number,
  ): Promise<CommentListPage | undefined> {
    console.info(`未读消息请求参数：family_id: ${familyId}, max_pos: ${maxPos}`);
    const { code, data, response } = await callServer('get', '/1/vog/actinboxs/family/unreadmsgs', {
      query: { family_id: familyId, max_pos: maxPos, size },
    });
    // Undefined means a failure; a page without notices is an answer and has an empty list.
    if (code !== 0) return undefined;
    const { meta } = NoticeAnswer.fromJson(response?.data);
    return {
      notices: readNotices(NoticeData.fromJson(data ?? {})),
      meta: meta ?? CommentListMetaItem.of({ unreadCount: 0, isFinish: true }),
    };
  },

  async unreadMsgCount(familyId: string) {
    const query = { family_id: familyId };
    const { data } = await callServer('get', '/1/vog/actinboxs/family/unreadcounts', { query });
    // Without data the caller gets no count, which is not the same as a count of 0.
    return data && UnreadCount.fromJson(data);
  },
};

const getQuery = ({ familyId, momentId }: MomentItem) => ({
  family_id: familyId,
  moment_id: momentId,
});

/**
 * Keeps the order of the list and looks up each entry by its id in the map its kind names: entry 8
 * of kind likes becomes likes[8]. A null entry, another kind or missing details yields an empty
 * array, which flatMap drops.
 */
function readNotices({ items, likes, comments }: NoticeData) {
  return (items ?? []).flatMap((entry) => {
    const { id = '', map } = entry ?? {};
    const like = map === 'likes' && likes?.[id];
    const comment = map === 'comments' && comments?.[id];
    if (isMap(like)) return CommentListLikeItem.fromJson(like);
    return isMap(comment) ? CommentListCommentItem.fromJson(comment) : [];
  });
}
