/*
 * Checks, through the one shared CommentManager and a test server, what listeners are told after
 * taps, comments and answers, and which pushes make it ask for the unread count. The setup gives
 * each test a new server and moment and collects the events in order in told. Several answers are
 * held back or fail on purpose, to test the order of requests and what is shown after a failure.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { TestServer } from '../../family/test_server';
import { Comment, Interactive, MediaInfo } from '../../feed/base_item';
import { MomentItem } from '../../moments/media/moment_item';
import { connectTestHost } from '../../platform/test_host';
import { CommentManager } from './comment_manager';
import { CommentEvent } from './comment_notifier';

const likeCall = 'POST /1/vog/moment/interactions/like';
const unlikeCall = 'DELETE /1/vog/moment/interactions/like';
const commentCall = 'POST /1/vog/moment/interactions/comment';
const countCall = 'GET /1/vog/actinboxs/family/unreadcounts';

const grandmother = { id: '8', name: '奶奶' };

let server: TestServer;
let moment: MomentItem;
const { ON_LIKE_UPDATE, ON_COMMENT_UPDATE, ON_UNREAD_UPDATE, ON_BEFORE_LIKE_UPDATE } = CommentEvent;

/** What the cards have been told: the code, with who likes the moment or the comments on it. */
let told: unknown[][];

// The manager outlives each test and keeps likes and comments by moment, so a random id keeps the
// tests apart. What subscribe gives is returned because Vitest calls a function it gets from here
// once the test is over.
beforeEach(() => {
  vi.spyOn(console, 'info').mockImplementation(() => {});
  server = new TestServer();
  moment = new MomentItem(1000, crypto.randomUUID());
  moment.familyId = '1';
  told = [];
  return CommentManager.commentNotifier.subscribe(({ code, data }) => {
    if (code === ON_LIKE_UPDATE)
      told.push([code, data.interactives.map((entry) => getNames(entry))]);
    if (code === ON_COMMENT_UPDATE)
      told.push([code, data.comments.map((comment) => comment?.message)]);
    if (code === ON_UNREAD_UPDATE) told.push([code, data]);
    if (code === ON_BEFORE_LIKE_UPDATE) {
      told.push([code, data.type]);
      // As the moment's page does, to show it at once.
      const users = data.interactives?.[0]?.users;
      // This changes the list the caller passed in. The manager has copied it before, so 我 must
      // not turn up in what is shown after a failure.
      if (data.type === 'LIKE') users?.push(MediaInfo.of({ name: '我' }));
      else users?.pop();
    }
  });
});

const getNames = (entry: Interactive | null) => entry?.users?.map((user) => user?.name).join();
const createLikes = () => [Interactive.of({ type: 'like', users: [MediaInfo.of(grandmother)] })];
const answerLikes = (...names: string[]) => ({
  status: 200,
  code: 0,
  data: {
    interactives: [{ type: 'like', count: names.length, users: names.map((name) => ({ name })) }],
    comments: [],
    last_interaction_time: 5,
  },
});

test('a like shows what the server has, and after a failure what was there before', async () => {
  server.answers = { [likeCall]: answerLikes('奶奶', '妈妈') };
  expect(await CommentManager.like(moment, createLikes())).toBe(0);
  expect(told).toEqual([
    [ON_BEFORE_LIKE_UPDATE, 'LIKE'],
    [ON_LIKE_UPDATE, ['奶奶,妈妈']],
    [ON_COMMENT_UPDATE, []],
  ]);
  expect(server.requests.at(-1)).toMatchObject({
    query: { family_id: '1', moment_id: moment.momentId },
    body: '{}',
  });

  told = [];
  // A refusal keeps the server's own code, while no answer at all gives -1. The withdrawal below
  // passes no list, so it falls back to an empty one.
  server.answers = { [likeCall]: Response.json({ code: 51010 }, { status: 410 }) };
  expect(await CommentManager.like(moment, createLikes())).toBe(51010);
  server.answers = {};
  expect(await CommentManager.unlike(moment)).toBe(-1);
  expect(told).toEqual([
    [ON_BEFORE_LIKE_UPDATE, 'LIKE'],
    [ON_LIKE_UPDATE, ['奶奶']],
    [ON_BEFORE_LIKE_UPDATE, 'DISLIKE'],
    [ON_LIKE_UPDATE, []],
  ]);
});

test('a like and its withdrawal keep their order, and a failure of both brings back the beginning', async () => {
  const likes = createLikes();
  let answer = (_answer: unknown) => {};
  server.answers = {
    [likeCall]: () => new Promise((resolve) => (answer = resolve)),
    [unlikeCall]: undefined,
  };
  // Both calls share one list, so the second one's copy already holds 奶奶 and 我. Only what was
  // shown before the first tap, passed on by the failed first change, brings back 奶奶 alone.
  const codes = [CommentManager.like(moment, likes), CommentManager.unlike(moment, likes)];
  await expect.poll(() => server.requests.length).toBe(1);
  answer({ status: 500 });
  expect(await Promise.all(codes)).toEqual([-1, -1]);
  expect(server.requests.map(({ call }) => call)).toEqual([likeCall, unlikeCall]);
  // The first answer doesn't undo the second tap.
  expect(told).toEqual([
    [ON_BEFORE_LIKE_UPDATE, 'LIKE'],
    [ON_BEFORE_LIKE_UPDATE, 'DISLIKE'],
    [ON_LIKE_UPDATE, ['奶奶']],
  ]);
});

test('a comment that fails leaves the one before it', async () => {
  const first = Comment.of({ commentId: 'a', userId: '8', userName: '奶奶', message: '真棒' });
  // The first answer brings both comments, the second none. The second call was given only 真棒 as
  // shown, so 会走了 in its event must come from the change before it.
  const answers = [
    { code: 0, data: { comments: [first.toJson(), { comment_id: 'b', message: '会走了' }] } },
    { code: 500 },
  ];
  server.answers = { [commentCall]: () => answers.shift() };
  const codes = ['会走了', '哈哈'].map((text) =>
    CommentManager.postComment(moment, text, first, [first]),
  );
  expect(await Promise.all(codes)).toEqual([0, 500]);
  expect(told).toEqual(Array(2).fill([ON_COMMENT_UPDATE, ['真棒', '会走了']]));
  // The expected text stops before client_id, which is random. JSON leaves out send_avatar, as it
  // is undefined.
  expect(server.requests[0]?.body).toContain(
    '{"content":"会走了","parent_msg":{"store_msg_id":"a","send_user_id":"8","send_nick_name":"奶奶"}',
  );
});

test('a comment keeps its id until the server has taken it, and the next one has another', async () => {
  const answers = [undefined, { code: 0 }, undefined, undefined];
  server.answers = { [commentCall]: () => answers.shift() };
  for (const text of ['哈哈', '哈哈', '哈哈', '真棒'])
    await CommentManager.postComment(moment, text);
  const ids = server.requests.map(({ body }) => JSON.parse(String(body)).client_id);
  // The second try repeats the id because the first got no answer. Its success frees the id, so
  // the same text then gets a new one, and the fourth has another text. Ids A, A, B, C have their
  // first positions at 0, 0, 2 and 3.
  expect(ids.map((id) => ids.indexOf(id))).toEqual([0, 0, 2, 3]);
});

test('a like that fails is taken back, also after a comment that has failed', async () => {
  // The failed comment knows no likes, so the like after it has to fall back on its own list.
  const codes = [
    CommentManager.postComment(moment, '哈哈'),
    CommentManager.like(moment, createLikes()),
  ];
  expect(await Promise.all(codes)).toEqual([-1, -1]);
  expect(told.at(-1)).toEqual([ON_LIKE_UPDATE, ['奶奶']]);
});

test('a push asks once for what is unread, unless the user has caused it', async () => {
  const phone = connectTestHost();
  phone.handle('jux_hxm_plugin', () => {});
  const ask = vi.spyOn(CommentManager, 'getUnreadMsgCount').mockResolvedValue();
  await CommentManager.setConfig('6');
  await CommentManager.setConfig('7');
  const push = (custom_extra: object, send_user_id?: string) => {
    const msgs = JSON.stringify({ send_user_id, extra: { custom_extra } });
    const data = JSON.stringify({ data: { msgs } });
    return phone.call('jux_hxm_plugin', 'onHxmMessageReceive', { channelId: 'vog_im', data });
  };
  // The user is 7 since the second login, so this push is their own. The next names no moment. The
  // third comes from somebody else, and the fourth has no sender, which doesn't count as the user.
  await push({ family_id: '1', moment_id: 'a' }, '7');
  await push({ family_id: '2' }, '8');
  await push({ family_id: '3', moment_id: 'a' }, '8');
  await push({ family_id: '4', moment_id: 'a' });
  expect(ask.mock.calls).toEqual([['3'], ['4']]);
});

test('the newest request tells how much is unread, and none after another login', async () => {
  const answers: ((unread: number) => void)[] = [];
  server.answers = {
    [countCall]: () =>
      new Promise((resolve) =>
        answers.push((unread) =>
          resolve({ status: 200, data: { unread_count: unread, from_user_nickname: '奶奶' } }),
        ),
      ),
  };
  const ask = () => CommentManager.getUnreadMsgCount('1');
  const requests = [ask(), ask()];
  await expect.poll(() => answers.length).toBe(2);
  // The newer request is answered first and told; the count of 1 that follows belongs to an older
  // request and is dropped.
  answers[1]?.(2);
  await requests[1];
  answers[0]?.(1);
  await requests[0];
  expect(told).toMatchObject([
    [ON_UNREAD_UPDATE, { familyId: '1', unReadCount: 2, userName: '奶奶' }],
  ]);

  const last = ask();
  await expect.poll(() => answers.length).toBe(3);
  // The login clears the numbers of the requests, so the third answer matches none and told keeps
  // its single event.
  await server.logIn('8');
  answers[2]?.(3);
  await last;
  expect(told).toHaveLength(1);
});
