import { HttpClient } from '../../platform/http/http_client';
import { setting } from '../../platform/setting';
import { integer, isMap, record, text } from '../../toolkit/record';
import { assetUrl } from '../../ui/asset_url';
import { CommentItem, CommentListResponse, ReplyItem, unknownUserName } from './comment_records';
import { signRequest } from './sign_request';

/** The newest first, or those with the most likes. */
export type CommentListOrder = 'time' | 'hot';

interface QueryOptions {
  order?: CommentListOrder;
  /** Where the page begins: the `lastIdx` of the one before. */
  pos?: number;
  /** Gives the query up. */
  signal?: AbortSignal;
}

interface LikeOptions {
  itemId: string;
  commentId: string;
  /** For the like of an answer. */
  replyId?: string;
  /** Takes the like back. */
  cancel?: boolean;
}

interface SendOptions {
  itemId: string;
  message: string;
  /** The comment that is answered. */
  commentId?: string;
  userId?: string;
  userName?: string;
  userImage?: string;
}

class Answer extends record({ status: integer('status'), message: text('message') }) {}

class SentText extends record({ id: text('id') }) {}

/** The gateway that keeps the comments on articles. Whatever it refuses fails. */
export class CommentService {
  readonly #client: HttpClient;

  constructor() {
    const appId = setting('VITE_COMMENTS_APP_ID');
    const secret = setting('VITE_COMMENTS_SECRET');
    this.#client = new HttpClient(
      {
        baseUrl: setting('VITE_COMMENTS_URL'),
        connectTimeout: 5000,
        receiveTimeout: 5000,
        query: { utype: 'cloud', app: appId, btype: appId },
        headers: { 'Content-Type': 'application/json; charset=utf-8' },
      },
      [
        {
          request({ query }) {
            const ts = Date.now();
            Object.assign(query, { ts, sign: signRequest(appId, secret, ts) });
          },
        },
      ],
    );
  }

  /** A page of the comments on an item. */
  async query(itemId: string, { order, pos = 0, signal }: QueryOptions = {}) {
    const query = {
      ...refer(itemId),
      need_replies: 1,
      query_idx: Math.max(pos, 0),
      replies_n: 3,
      page_size: 10,
      get_hot: 0,
      get_user_info: 1,
      rule: '',
    };
    const path = order === 'hot' ? 'hot' : 'query';
    const { data } = await this.#client.request('GET', `/api/v1/comment/${path}`, {
      query,
      signal,
    });
    return CommentListResponse.fromJson(readAnswer(data));
  }

  async like({ itemId, commentId, replyId, cancel = false }: LikeOptions) {
    const path = `${replyId ? 'reply/' : ''}${cancel ? 'cancel_like' : 'like'}`;
    await this.#post(path, '{}', {
      ...refer(itemId),
      comment_id: commentId,
      reply_id: replyId || undefined,
    });
  }

  /** Posts a comment or an answer to one, and gives it as the lists show it until they load anew. */
  async send(options: SendOptions): Promise<CommentItem | ReplyItem> {
    const { itemId, message, commentId, userId = null, userName = '', userImage = '' } = options;
    const body = {
      message,
      comment_message: '',
      user_id: userId,
      user_name: userName,
      user_image: userImage,
    };
    const data = await this.#post(commentId ? 'reply' : 'add', JSON.stringify(body), {
      ...refer(itemId),
      comment_id: commentId || undefined,
    });
    const { id } = SentText.fromJson(data);
    const shown = {
      message,
      createTime: Date.now(),
      userName: unknownUserName,
      userImage: new URL(assetUrl('assets/unlogin.png', 'jux_usercenter'), location.href).href,
    };
    return commentId
      ? ReplyItem.of({ ...shown, commentId, replyId: id })
      : CommentItem.of({ ...shown, commentId: id });
  }

  async #post(path: string, data: string, query: Record<string, unknown>) {
    const response = await this.#client.request('POST', `/api/v1/comment/${path}`, { data, query });
    return readAnswer(response.data);
  }
}

function refer(itemId: string) {
  return { item_id: itemId, comment_ref_id: `${itemId}_comment` };
}

/** Gives what a success brings. */
function readAnswer(answer: unknown) {
  if (!isMap(answer)) throw new Error('Response Not Valid');
  const { status, message } = Answer.fromJson(answer);
  if (status !== 0) throw new Error(message ?? `code ${status ?? null}`);
  return answer.data;
}
