/*
 * Runs the notice page against a test server whose answers are keyed by call. The first test goes
 * through failures and two pages and then checks which positions were asked for; the second
 * compares the text of whole rows. Both build their answers with `createPage`, in the server's
 * split form of an ordered list and two maps.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { TestServer } from '../../family/test_server';
import { takeErrors } from '../../platform/test_errors';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import { NoticeListPage } from './notice_list_page';

const pageCall = 'GET /1/vog/actinboxs/family/unreadmsgs';
const countCall = 'GET /1/vog/actinboxs/family/unreadcounts';

let server: TestServer;

beforeEach(() => {
  vi.spyOn(console, 'info').mockReturnValue();
  server = new TestServer();
});

/** An answer with these notices, each a comment unless it says otherwise. */
function createPage(notices: Record<string, unknown>[], isFinish: boolean) {
  // Gathers the notices of one map by position: `{ pos: 13 }` ends up in `comments` under 13 and
  // leaves `likes` empty.
  const pick = (map: string) =>
    Object.fromEntries(
      notices.flatMap((notice) =>
        (notice.map ?? 'comments') === map ? [[notice.pos, notice]] : [],
      ),
    );
  // Carries the order, which the maps can't: integer-like keys of an object are listed in
  // ascending order, while the notices here run from the highest position down.
  const items = notices.map(({ pos, map = 'comments' }) => ({ id: String(pos), map }));
  return {
    status: 200,
    code: 0,
    data: { items, likes: pick('likes'), comments: pick('comments') },
    metadata: { is_finish: isFinish },
  };
}

const getTexts = () =>
  screen
    .getByRole('main')
    .getByRole('button')
    .elements()
    .map((row) => row.textContent);

test('notices load page by page, and a tap tries again what could not be loaded', async () => {
  const createNotices = (count: number, firstPos: number) =>
    Array.from({ length: count }, (_, index) => {
      const pos = firstPos - index;
      return { pos, content: `评论${pos}` };
    });
  const unreadable = createPage([{ pos: 'x' }], false);
  // Taken one per request: a server error, a page that can't be read, positions 20 to 13, no
  // answer, then 12 and 11 as the end.
  const answers = [
    { status: 500 },
    unreadable,
    createPage(createNotices(8, 20), false),
    undefined,
    createPage(createNotices(2, 12), true),
  ];
  server.answers = { [pageCall]: () => answers.shift(), [countCall]: { status: 200, data: {} } };
  await showTestPage(() => <NoticeListPage familyId="1" />);
  const retry = screen.getByText('加载失败！点击重试！');
  await retry.click();
  // Waits until the second answer has been taken, so that the next click is a new try and not part
  // of the first.
  await expect.poll(() => answers.length).toBe(3);
  await retry.click();
  // Two loads have failed by now, but just the unreadable page leaves an error behind.
  expect(takeErrors()).toEqual([expect.any(TypeError)]);
  await expect.element(screen.getByText('评论13')).toBeInTheDocument();
  await screen.getByRole('status').click();
  await retry.click();
  await expect.element(screen.getByText('没有更多数据了...')).toBeInTheDocument();
  expect(getTexts()).toEqual(createNotices(10, 20).map(({ content }) => content));

  const find = (call: string) => server.requests.filter((request) => request.call === call);
  const positions = find(pageCall).map(({ query }) => query.max_pos);
  // The first three requests have no position, as nothing was loaded yet. 13 is the last one of
  // the first page, and it is asked for twice because the failed load added nothing.
  expect(positions).toEqual([undefined, undefined, undefined, '13', '13']);
  // Asked for after the first page that loads, not after failures or later pages.
  expect(find(countCall)).toHaveLength(1);
});

test('a notice tells who has done what to whom, and when', async () => {
  const thisYear = new Date().getFullYear();
  const from = { from_user_nick_name: '奶奶', status: 1 };
  // The like has a `to_user_nick_name` too, but its row doesn't show it.
  const notices = [
    { ...from, pos: 4, map: 'likes', content: '赞了你的记录', to_user_nick_name: '妈妈' },
    { ...from, pos: 3, content: '真棒', msg_time: new Date(thisYear, 2, 5, 9, 7).getTime() },
    { ...from, pos: 2, content: '哈哈', to_user_nick_name: '妈妈' },
    {
      ...from,
      pos: 1,
      status: 0,
      content: '评论已删除',
      to_user_nick_name: '妈妈',
      msg_time: new Date(2019, 11, 31, 23, 59).getTime(),
    },
  ];
  server.answers = {
    [pageCall]: createPage(notices, true),
    [countCall]: { status: 200, data: {} },
  };
  await showTestPage(() => <NoticeListPage familyId="1" />);
  await expect
    .poll(getTexts)
    .toEqual([
      '奶奶赞了你的记录',
      '奶奶真棒3月5日09:07',
      '奶奶回复妈妈：哈哈',
      '奶奶评论已删除2019年12月31日23:59',
    ]);
});
