/*
 * Exercises the comment list against a test server, mostly through the rendered widget and once
 * through the store alone. Each test gets a new server and controller, so recorded requests and
 * statuses start empty. Answers are set per call, and the tests compare what is on screen with
 * what the server was sent.
 */
import type { ComponentProps } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import { page as screen, userEvent } from 'vitest/browser';
import { TestServer } from '../../family/test_server';
import { takeErrors } from '../../platform/test_errors';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import { ExtendListController } from '../../ui/extend_listview/extend_list_controller';
import { hearToast } from '../../ui/toast/hear_toast';
import { CommentListWidget } from './comment_list_widget';
import { CommentItem, CommentListResponse, ReplyItem } from './comment_records';
import { CommentLikeAction, CommentLoadedAction } from './store/comment_actions';
import { createCommentStore } from './store/create_comment_store';

const timeCall = 'GET /content/v1/comment/query';
const hotCall = 'GET /content/v1/comment/hot';
const replyCall = 'POST /content/v1/comment/reply';

let server: TestServer;
let controller: ExtendListController<CommentItem>;

beforeEach(() => {
  vi.spyOn(console, 'info').mockReturnValue();
  server = new TestServer();
  controller = new ExtendListController();
});

type Props = Partial<ComponentProps<typeof CommentListWidget>>;
const show = (props?: Props) =>
  showTestPage(() => <CommentListWidget itemId="9" controller={controller} {...props} />);

/**
 * last_idx is the position the next request sends as query_idx; -1 says that no more pages follow.
 */
const createPage = (comments: unknown[], lastIdx: number) => ({
  status: 0,
  data: { comments, last_idx: lastIdx },
});

/**
 * Spread last, so a test can override the like fields as well as add others.
 */
const createComment = (id: string, more = {}) => ({
  comment_id: id,
  message: id,
  like: 5,
  already_like: 0,
  ...more,
});

/**
 * The first paragraph of an article is the comment's own message; those of its answers come after
 * it.
 */
const getTexts = () =>
  screen
    .getByRole('article')
    .elements()
    .map((comment) => comment.querySelector('p')?.textContent);

test.each([
  ['page', createPage([createComment('late')], -1)],
  ['failure', { status: 3 }],
])('after a switch no %s of the other order arrives', async (_kind, lateAnswer) => {
  // Replaced as soon as the array below is built, because a Promise runs its executor at once.
  // Calling it later settles the request left hanging.
  let answerLate = (_answer: unknown) => {};
  const timeAnswers = [
    createPage([createComment('new')], 10),
    new Promise((resolve) => {
      answerLate = resolve;
    }),
  ];
  const hotAnswers = [createPage([createComment('a')], 10), createPage([createComment('b')], -1)];
  // Each request takes the next answer off its list: the first by time gets 'new', the second the
  // promise still open.
  server.answers = { [timeCall]: () => timeAnswers.shift(), [hotCall]: () => hotAnswers.shift() };
  await show();
  await expect.poll(getTexts).toEqual(['new']);
  const statuses: unknown[] = [];
  controller.subscribe(() => statuses.push(controller.status));
  // Asked twice while one load is running, the list sends a single request, as the positions at
  // the end show.
  controller.requestLoad();
  controller.requestLoad();
  await screen.getByRole('button', { name: '按热度' }).click();
  await expect.poll(getTexts).toEqual(['a']);
  // The answer by time arrives when the list by popularity is already there; neither its page nor
  // its failure may change that list.
  answerLate(lateAnswer);
  controller.requestLoad();
  await expect.poll(getTexts).toEqual(['a', 'b']);
  // The first 'loading' is the load left hanging, 'idle' and the next 'loading' come from the
  // switch, 'loaded' from the page with 'a', and the last two from loading 'b', whose -1 ends the
  // list.
  expect(statuses).toEqual(['loading', 'idle', 'loading', 'loaded', 'loading', 'noMore']);
  const positions = server.requests.map(({ query }) => query.query_idx);
  // Time starts at 0 and goes on at 10; after the switch the other order starts at 0 again and
  // goes on at its own 10.
  expect(positions).toEqual(['0', '10', '0', '10']);
});

test('a like counts at once, whatever the server counts, and stays when it fails', async () => {
  const liked = createComment('liked', { already_like: 1 });
  // The null entry must not produce a row. No answers are set for the like calls, and so they
  // fail.
  server.answers[timeCall] = createPage([createComment('other'), null, liked], -1);
  vi.spyOn(console, 'error').mockReturnValue();
  // Taps take their time from here, not from the clock: the first two happen at 1000, the second
  // tap on the last button at 2000.
  const time = vi.spyOn(Event.prototype, 'timeStamp', 'get').mockReturnValue(1000);
  await show();
  const likes = screen.getByRole('button', { name: '赞' });
  const getLikes = () =>
    likes.elements().map((like) => `${like.textContent} ${like.getAttribute('aria-pressed')}`);
  await expect.poll(getLikes).toEqual(['5 false', '5 true']);
  await likes.first().click();
  await likes.last().click();
  // From 5 each, the new like gives 6 and the one taken back gives 4. The later tap brings that
  // back to 5.
  await expect.poll(getLikes).toEqual(['6 true', '4 false']);
  time.mockReturnValue(2000);
  await likes.last().click();
  await expect.poll(getLikes).toEqual(['6 true', '5 true']);
  // The first request fetched the list and is left out.
  const getSent = () => server.requests.slice(1).map(({ call, query }) => [call, query.comment_id]);
  await expect.poll(getSent).toEqual([
    ['POST /content/v1/comment/like', 'other'],
    ['POST /content/v1/comment/cancel_like', 'liked'],
    ['POST /content/v1/comment/like', 'liked'],
  ]);
  const errors: unknown[] = [];
  // takeErrors hands over what has gathered since the last poll, and push returns the new length,
  // so the count grows to 3, one for each like that failed.
  await expect.poll(() => errors.push(...takeErrors())).toBe(3);
});

test('an answer is liked without the comment above it', async () => {
  const store = createCommentStore('9');
  const replies = [ReplyItem.of({ replyId: 'r' }), ReplyItem.of({ replyId: 's' })];
  const comments = [CommentItem.of({ commentId: 'a', replies })];
  store.dispatch(new CommentLoadedAction(CommentListResponse.of({ comments })));
  server.answers['POST /content/v1/comment/reply/like'] = { status: 0 };
  store.dispatch(new CommentLikeAction('a', true, 'r'));
  // Read straight after the dispatch: the like must show without waiting for the server.
  const [comment] = store.state.comments ?? [];
  expect(comment?.isLiked).toBe(false);
  expect(comment?.replies?.map((reply) => reply?.isLiked)).toEqual([true, false]);
  await expect
    .poll(() => server.requests[0]?.query)
    .toMatchObject({ item_id: '9', comment_id: 'a', reply_id: 'r' });
});

test('a page can have the comments loaded later, and hears which of them is tapped', async () => {
  server.answers[timeCall] = createPage([createComment('a'), createComment('b')], -1);
  const onItemTap = vi.fn();
  await show({ listInitLoad: false, onItemTap });
  expect(server.requests).toEqual([]);
  controller.requestLoad();
  await screen.getByText('b', { exact: true }).click();
  await screen.getByRole('button', { name: '回复' }).first().click();
  // One entry in all: the tap on 回复 must not count as a tap on its comment. The 1 is the index of
  // 'b'.
  expect(onItemTap.mock.calls).toEqual([[expect.objectContaining({ commentId: 'b' }), 1]]);
  expect(server.requests[0]?.query.item_id).toBe('9');
});

test('an answer stands first below its comment, and one that fails begins the next box', async () => {
  const replies = [null, { reply_id: '1', user_name: '奶奶', message: '好' }];
  server.answers[timeCall] = createPage([createComment('a', { replies, reply_count: 4 })], -1);
  await show();
  const reply = screen.getByRole('button', { name: '回复' });
  const field = screen.getByRole('textbox');
  const send = screen.getByRole('button', { name: '发送' });
  await reply.click();
  await hearToast('不能发送空消息', () => send.click());
  await field.click();
  // In userEvent.keyboard a doubled bracket types a single one, so the field holds 谢谢[点赞].
  await userEvent.keyboard('谢谢[[点赞]');
  // No answer is set for this call yet, which makes the sending fail.
  await hearToast('评论失败请重试', () => send.click());

  server.answers[replyCall] = { status: 0, data: { id: '2' } };
  await reply.click();
  // Nothing is typed this time: the text kept from the failed attempt is what goes out.
  await send.click();
  const comment = screen.getByRole('article');
  // The new answer precedes the older one, and [点赞] adds no text here although the body sent
  // contains it.
  await expect.element(comment).toHaveTextContent('待接入账号：谢谢奶奶：好查看全部4条回复');
  const { query, body } = server.requests.at(-1) ?? {};
  expect(query).toMatchObject({ item_id: '9', comment_id: 'a' });
  expect(JSON.parse(String(body))).toEqual({
    message: '谢谢[点赞]',
    comment_message: '',
    user_id: '-',
    user_name: '-',
    user_image: '-',
  });
});
