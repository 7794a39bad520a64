/*
 * Offers the comments over HTTP to apps that sign their calls. A hook checks the signature before
 * any handler runs; then reading goes to Comments directly, while likes and answers pass through
 * change, which looks for the comment first. Readers are told apart by a cookie that getReader
 * hands out on their first call. Successful answers share one envelope, in which status 0 means
 * success.
 */
import { randomUUID } from 'node:crypto';
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import { unknownUserName } from '../../src/articles/comments/comment_records';
import { signRequest } from '../../src/articles/comments/sign_request';
import { record, text } from '../../src/toolkit/record';
import type { Album } from '../album';
import { addsNothing } from '../leave_room';
import { checkName, checkNumber, getOrigin, Refusal, read, readSize } from '../requests';
import { Comments } from './comments';

class SignedRequest extends record({ app: text('app'), ts: text('ts'), sign: text('sign') }) {}

class PageRequest extends record({
  itemId: text('item_id'),
  start: text('query_idx'),
  size: text('page_size'),
  replies: text('replies_n'),
}) {}

/**
 * Also for POST, the query and not the body says which comment is meant.
 */
class Place extends record({ itemId: text('item_id'), commentId: text('comment_id') }) {}

class ReplyRequest extends record({ message: text('message'), userName: text('user_name') }) {}

const maxLetters = 10_000;

/** So many of a comment's answers come with it. */
const maxReplies = 10;

/** In seconds. No browser keeps a cookie longer. */
const cookieLifetime = 400 * 24 * 3600;

const succeed = (data: object) => ({ status: 0, data });

/** Comments on articles, for all whose app has signed the request. */
export function addCommentRoutes(app: FastifyInstance, { database, settings }: Album) {
  // This also fills an empty database with the samples, so they are there before the first
  // request.
  const comments = new Comments(database);

  // The hook covers the whole Fastify scope of app. Other routes registered in the same scope
  // would need a signature too.
  app.addHook('onRequest', async ({ query }) => {
    const { VITE_COMMENTS_APP_ID: appId, VITE_COMMENTS_SECRET: secret } = settings;
    const { app, ts, sign } = read(SignedRequest, query, 'app', 'ts', 'sign');
    if (app !== appId || sign !== signRequest(appId, secret, ts)) {
      throw new Refusal(401, 'The request is not signed by an app known here');
    }
  });

  // The same word is the last part of the path and the key of the sort order in Comments.
  for (const order of ['query', 'hot'] as const) {
    app.get(`/api/v1/comment/${order}`, (request, reply) => {
      const sent = read(PageRequest, request.query, 'itemId', 'start', 'size', 'replies');
      const { itemId } = sent;
      const start = Number(checkNumber(sent.start));
      const size = readSize(sent.size);
      const repliesSize = readSize(sent.replies, maxReplies);
      const total = comments.count(itemId);
      // Reading already gives a new phone its id, so likes that follow are counted under the same
      // one.
      const page = comments.getPage(itemId, getReader(request, reply), order, start, size);
      // last_idx is where the next page starts, or -1 after the last. With 25 comments and pages
      // of 10 it is 10, 20 and -1. With exactly 20 the second page gives -1, so no empty page is
      // asked for.
      return succeed({
        total,
        total_approved: total,
        total_image: 0,
        last_idx: start + size < total ? start + size : -1,
        comments: page.map(({ avatar, likes, is_liked, ...comment }) => ({
          ...comment,
          user_image: avatar
            ? `${getOrigin(request)}/packages/vog_invitation/assets/avatar/${avatar}.svg`
            : '',
          like: likes,
          already_like: is_liked,
          replies: comments.getReplies(comment.comment_id, repliesSize),
        })),
      });
    });
  }

  app.post('/api/v1/comment/like', (request, reply) => {
    // The reader's id is fetched inside the callback: a call for an unknown comment ends before a
    // cookie is made.
    change(request, (commentId) => comments.like(commentId, getReader(request, reply)));
    return succeed({});
  });

  app.post('/api/v1/comment/cancel_like', addsNothing, (request, reply) => {
    change(request, (commentId) => comments.unlike(commentId, getReader(request, reply)));
    return succeed({});
  });

  app.post('/api/v1/comment/reply', (request) => {
    const { message, userName } = read(ReplyRequest, request.body, 'message', 'userName');
    // trim serves the check alone; the message is stored with its spaces.
    if (!message.trim() || message.length > maxLetters) {
      throw new Refusal(400, `An answer has 1 to ${maxLetters} letters`);
    }
    checkName(userName);
    // A single dash stands for a reader without a name.
    const name = userName === '-' ? unknownUserName : userName;
    return succeed({ id: change(request, (id) => comments.reply(id, name, message)) });
  });

  // Runs the work in the same transaction as the check, so the comment can't disappear in between.
  // A comment that belongs to another item counts as unknown. Gives back what the work returns,
  // such as the id of an answer.
  function change<Result>({ query }: FastifyRequest, work: (commentId: string) => Result) {
    const { itemId, commentId } = read(Place, query, 'itemId', 'commentId');
    return database.transaction(() => {
      if (!comments.has(itemId, commentId)) throw new Refusal(404, 'There is no such comment');
      return work(commentId);
    });
  }
}

/** No call says who reads and likes, so each phone gets an id of its own. */
function getReader({ headers }: FastifyRequest, reply: FastifyReply) {
  // The name has to stand at the start or after a semicolon or space: "a=1; reader=x7" gives x7,
  // while "myreader=x7" gives nothing.
  const known = headers.cookie?.match(/(?<![^; ])reader=([^;]+)/)?.[1];
  if (known) return known;
  const reader = randomUUID();
  const scope = `Path=/content; Max-Age=${cookieLifetime}; HttpOnly; SameSite=Strict`;
  reply.header('Set-Cookie', `reader=${reader}; ${scope}`);
  return reader;
}
