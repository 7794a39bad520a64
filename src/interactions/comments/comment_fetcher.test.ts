/*
 * Drives CommentFetcher.unreadMsg against a test server whose answer is swapped before each
 * request. One full page shows how listed entries are matched with their details, and the short
 * answers after it tell an empty page from a failure. The recorded requests show what was asked.
 */
import { expect, test, vi } from 'vitest';
import { TestServer } from '../../family/test_server';
import { CommentFetcher } from './comment_fetcher';
import { CommentListCommentItem, CommentListLikeItem } from './comment_list_item';

test('a page of notices has what the server lists, and an answer is no failure', async () => {
  vi.spyOn(console, 'info').mockImplementation(() => {});
  const server = new TestServer();
  const call = 'GET /1/vog/actinboxs/family/unreadmsgs';
  const ask = (answer: unknown, maxPos?: number) => {
    server.answers = { [call]: answer };
    return CommentFetcher.unreadMsg('1', maxPos, 8);
  };

  // Entry 7 is missing from the likes and 6 is of a kind that isn't read, so two of the four come
  // out, in the listed order.
  const page = await ask({
    status: 200,
    data: {
      items: [
        { id: '9', map: 'comments' },
        { id: '8', map: 'likes' },
        { id: '7', map: 'likes' },
        { id: '6', map: 'shares' },
      ],
      likes: { 8: { pos: 8, from_user_nick_name: '奶奶' } },
      comments: { 9: { pos: 9, to_user_nick_name: '妈妈' } },
    },
    metadata: { unread_count: 3, is_finish: false },
  });
  expect(page?.notices).toEqual([
    CommentListCommentItem.of({ pos: 9, toUserNickName: '妈妈' }),
    CommentListLikeItem.of({ pos: 8, fromUserNickName: '奶奶' }),
  ]);
  expect(page?.meta).toEqual({ unreadCount: 3, isFinish: false });
  expect(server.requests.at(-1)?.query).toEqual({ family_id: '1', size: '8' });

  const empty = { notices: [], meta: { unreadCount: 0, isFinish: true } };
  // An answer without lists or metadata is an empty, finished page; the two failures below give
  // undefined.
  expect(await ask({ status: 200, data: {} }, 8)).toEqual(empty);
  expect(server.requests.at(-1)?.query.max_pos).toBe('8');
  expect(await ask({ status: 500 })).toBeUndefined();
  expect(await ask(undefined)).toBeUndefined();
});
