/*
 * Plays a phone that reads, likes and answers comments through the signed routes. openReader keeps
 * the cookie between calls, because the server knows a reader by nothing else, and load follows
 * the pages until the server names no next one. The tests start from the samples that a new
 * database gets, so their numbers depend on that list.
 */
import { createHash } from 'node:crypto';
import { expect, test } from 'vitest';
import { getTestPath, openAlbum } from '../test_album';

interface Comment {
  readonly comment_id: string;
  readonly create_time: number;
  readonly like: number;
  readonly already_like: number;
  readonly reply_count: number;
  readonly replies: readonly { user_name: string; message: string }[];
}

/** A phone that signs its calls and keeps its cookie. */
async function openReader(dataPath?: string) {
  const { app } = await openAlbum({}, dataPath);
  let cookie = '';

  async function call(call: string, more: Record<string, string> = {}, payload?: object) {
    // The cast only satisfies the types of inject; POST passes through here as well.
    const [method, path] = call.split(' ') as ['GET', string];
    const ts = String(Date.now());
    // The digest is built here and not with signRequest, so a changed scheme can't go unnoticed by
    // changing both sides at once.
    const sign = createHash('md5').update(`vqw700123456789ab${ts}`).digest('hex');
    // What a test passes comes last, so it can replace any of these fields, even the signature.
    const query = { app: 'vqw70', ts, sign, item_id: '1234567890', ...more };
    const url = `/content/api/v1/comment/${path}`;
    const answer = await app.inject({ method, url, query, payload, headers: { cookie } });
    // An answer that sets no cookie leaves the earlier one in use. Only the name and value before
    // the first semicolon are sent back.
    cookie = String(answer.headers['set-cookie'] ?? cookie).replace(/;.*/, '');
    return answer.json();
  }

  async function load(order = 'query') {
    const comments: Comment[] = [];
    // With 25 comments the starts are 0, 10 and 20; then last_idx is -1 and ends the loop.
    for (let start = 0; start >= 0; ) {
      const place = { query_idx: String(start), page_size: '10', replies_n: '3' };
      const { status, data } = await call(`GET ${order}`, place);
      expect(status).toBe(0);
      comments.push(...data.comments);
      start = data.last_idx;
    }
    return comments;
  }

  const forget = () => {
    cookie = '';
  };
  return { app, call, load, forget };
}

test('each order has all comments, page by page, with their newest answers', async () => {
  const { load } = await openReader();
  const [newest, hottest] = [await load(), await load('hot')];
  const ids = new Set(newest.map(({ comment_id }) => comment_id));
  expect(ids.size).toBe(25);
  expect(new Set(hottest.map(({ comment_id }) => comment_id))).toEqual(ids);
  expect(newest).toEqual(newest.toSorted((a, b) => b.create_time - a.create_time));
  // Only the numbers are compared, since comments with equally many likes could stand in either
  // order.
  expect(hottest.map(({ like }) => like)).toEqual(
    newest.map(({ like }) => like).sort((a, b) => b - a),
  );
  // One sample has five answers, of which the requested three come.
  expect(newest.find(({ reply_count }) => reply_count > 3)?.replies).toHaveLength(3);
});

test('a phone likes a comment once, and likes and answers are there after a restart', async () => {
  const dataPath = getTestPath('album.db');
  const { app, call, load, forget } = await openReader(dataPath);
  const [before] = await load();
  const place = { comment_id: String(before?.comment_id) };
  // Repeats change nothing: the total goes up, stays, goes down, stays and goes up, which makes 1
  // more than before.
  for (const path of ['like', 'like', 'cancel_like', 'cancel_like', 'like']) {
    expect(await call(`POST ${path}`, place, {})).toEqual({ status: 0, data: {} });
  }
  const sent = { message: '谢谢', user_name: '-' };
  expect(await call('POST reply', place, sent)).toMatchObject({ data: { id: expect.any(String) } });
  expect(await call('POST reply', place, { ...sent, message: ' ' })).toMatchObject({ status: 400 });
  const like = Number(before?.like) + 1;
  expect((await load())[0]).toMatchObject({ like, already_like: 1 });
  // Without its cookie the phone is a new reader: it sees the like in the total but not as its
  // own.
  forget();
  expect((await load())[0]).toMatchObject({ like, already_like: 0 });
  // The first server has to let go of the file before a second one opens it.
  await app.close();
  const [after] = await (await openReader(dataPath)).load();
  expect(after).toMatchObject({
    like,
    already_like: 0,
    replies: [{ user_name: '待接入账号', message: '谢谢' }],
  });
});

test('a wrong signature and an unknown comment are refused', async () => {
  const { call } = await openReader();
  expect(await call('POST like', { comment_id: 'x' }, {})).toMatchObject({ status: 404 });
  // The signature is checked first, so the missing comment_id doesn't matter here.
  expect(await call('POST like', { sign: 'x' }, {})).toMatchObject({ status: 401 });
});
