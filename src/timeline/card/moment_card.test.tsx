/*
 * Tests who may edit a moment, how comments are linked, and how a card answers taps, long presses
 * and changes in the store. The tests of taps and comments render `BaseMomentContent` through
 * `showMoment` as user '7' and read the outcome from the server's requests or from the screen. The
 * last one renders `MomentContent`, because that is where the store is watched.
 */
import { Profiler } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { UpdateFamilyAction } from '../../album_state/album_actions';
import { FeedsStoreInstance } from '../../album_state/feeds_store_instance';
import { FamilyData, FamilyItem } from '../../family/family_item';
import { TestServer } from '../../family/test_server';
import { Comment, Interactive, MediaInfo } from '../../feed/base_item';
import { MomentManager } from '../../moments/engine/moment_manager';
import { FeedItem, MomentStatus } from '../../moments/feed_item';
import { canEditMoment } from '../../moments/published/can_edit_moment';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import { hearToast } from '../../ui/toast/hear_toast';
import { Toast } from '../../ui/toast/toast';
import { BaseMomentContent } from './base_moment_content';
import { linkReplies } from './link_replies';
import { MomentCardController } from './moment_card_controller';
import { MomentContent } from './moment_content';

const likeCall = 'POST /1/vog/moment/interactions/like';
const commentCall = 'POST /1/vog/moment/interactions/comment';
const user = '7';

/**
 * This has to be the store that `MomentContent` reads, as the last test changes the card by
 * dispatching to it.
 */
const store = FeedsStoreInstance.getStore();
let server: TestServer;

beforeEach(() => {
  vi.spyOn(console, 'info').mockImplementation(() => {});
  // The phone's own moments stay closed.
  vi.spyOn(MomentManager, 'loadAllFamilyData').mockReturnValue(new Promise(() => {}));
  server = new TestServer();
});

// One test logs in as '9', so the login is done anew before the next test.
afterEach(() => server.logIn());

function createMoment(data: Partial<FeedItem> = {}) {
  return FeedItem.of({
    id: 'm',
    familyId: 'f',
    status: MomentStatus.complete,
    sourceInfo: MediaInfo.of({ id: '8', name: '奶奶' }),
    ...data,
  });
}

/**
 * The user is the family's creator here, so a like skips the question about notifications in
 * `MomentButtons`.
 */
const createFamily = (groupType: string) =>
  FamilyItem.of({ familyId: 'f', groupType, createdBy: user });

/**
 * The family is built anew on each call, as `getFamily` is asked at the time of a touch. Without
 * `onTap` the body gets no tap area.
 */
const showMoment = (feedItem: FeedItem, groupType = 'parent') =>
  showTestPage(() => (
    <BaseMomentContent
      feedItem={feedItem}
      userId={user}
      getFamily={() => createFamily(groupType)}
      grid={null}
      maxLines={5}
    />
  ));

const getCalls = (call: string) => server.requests.filter((request) => request.call === call);
const button = (name: string) => screen.getByRole('button', { name, exact: true });

// A parent may edit what others have published, a grandparent only their own, and a friend gets
// nothing from a publisher without an id.
test.each([
  { groupType: 'parent', publisher: '8', may: true },
  { groupType: 'grandparent', publisher: user, may: true },
  { groupType: 'grandparent', publisher: '8', may: false },
  { groupType: 'friend', publisher: undefined, may: false },
])('$groupType, published by $publisher: $may', ({ groupType, publisher, may }) => {
  const moment = createMoment({ sourceInfo: MediaInfo.of({ id: publisher }) });
  expect(canEditMoment(createFamily(groupType), moment, user)).toBe(may);
  // Without a family there are no rights, and an empty user id must not pass for the publisher.
  expect(canEditMoment(undefined, moment, '')).toBe(false);
});

test('a comment knows which one it answers, also when two name each other', () => {
  const create = (commentId: string, commentRefId?: string) =>
    Comment.of({ commentId, commentRefId, replies: [] });
  const linked = linkReplies([create('1', '2'), null, create('2', '1'), create('3', 'gone')]);
  // The null is dropped, which leaves three. '1' and '2' find each other, while '3' names one that
  // isn't in the list and keeps its own empty `replies`.
  expect(linked.map(({ replies }) => replies?.[0]?.commentId)).toEqual(['2', '1', undefined]);
  // A linked copy holds the comment as it was before linking, whose `replies` are empty. So the
  // chain from '1' ends at '2' instead of running in a circle.
  expect(() => JSON.stringify(linked)).not.toThrow();
});

test('a comment that fails stands in the next sheet of its moment, but not for another user', async () => {
  await showMoment(createMoment());
  const field = screen.getByRole('textbox');
  await button('评论').click();
  await field.fill('会走路了');
  // No answer has been set for the comment call yet, and the test counts on that being a failure.
  // `commentMoment` then keeps the text under the moment's id.
  await hearToast('评论失败请重试', () => button('发送').click());

  await button('评论').click();
  await expect.element(field).toHaveTextContent('会走路了');
  // With code 0 the text isn't kept again, so the sheet opened after this one must start empty.
  server.answers = { [commentCall]: { status: 200, code: 0, data: {} } };
  await button('发送').click();
  await expect.poll(() => getCalls(commentCall)).toHaveLength(2);
  await expect.element(field).not.toBeInTheDocument();
  await button('评论').click();
  await expect.element(field).toHaveTextContent('');

  // Holds the request open until `fail` is called, which leaves time to change the user while the
  // comment is on its way.
  let fail = () => {};
  const failure = new Promise<void>((resolve) => {
    fail = resolve;
  });
  server.answers = { [commentCall]: () => failure };
  await field.fill('只给家人');
  await button('发送').click();
  await expect.poll(() => getCalls(commentCall)).toHaveLength(3);
  // `commentMoment` fetches the unsent comments before it waits for anything. The late failure
  // therefore files the text with the user who wrote it, and the sheet of '9' stays empty.
  await server.logIn('9');
  fail();
  await expect.element(screen.getByRole('alert')).toHaveTextContent('评论失败请重试');
  await button('评论').click();
  await expect.element(field).toHaveTextContent('');
});

test.each([
  ['赞', likeCall],
  ['分享', 'POST /1/vog/moment/share'],
])('two quick taps on "%s" count as one', async (name, call) => {
  vi.spyOn(Toast, 'showNative').mockReturnValue();
  let answer = () => {};
  server.answers = {
    [call]: () =>
      new Promise((resolve) => {
        answer = () => resolve({ status: 200, code: 0, data: {} });
      }),
  };
  await showMoment(createMoment());
  // Both clicks are made on the element itself, in one go, so the second comes before the server
  // has answered the first. A like is then stopped by `liking`, and a share by `useSingleRun`.
  const element = button(name).element() as HTMLElement;
  element.click();
  element.click();
  await expect.poll(() => getCalls(call)).toHaveLength(1);
  answer();
  // Were the second tap only held back, it would go out now.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(getCalls(call)).toHaveLength(1);
});

// "sheet" is the field for a reply. A long press depends on the family's rights alone, a tap on
// who wrote the comment.
test.each([
  { groupType: 'parent', author: '8', tap: 'sheet', press: 'menu' },
  { groupType: 'parent', author: user, tap: 'menu', press: 'menu' },
  { groupType: 'grandparent', author: '8', tap: 'sheet', press: 'nothing' },
  { groupType: 'grandparent', author: user, tap: 'menu', press: 'nothing' },
])('$groupType on a comment by $author: tap $tap, long press $press', async (row) => {
  const comment = Comment.of({ userId: row.author, userName: '奶奶', message: '真棒' });
  await showMoment(createMoment({ comments: [comment] }), row.groupType);
  const line = screen.getByText('真棒');
  const getOpened = () => {
    if (button('复制').query()) return 'menu';
    return screen.getByRole('textbox', { name: '回复 奶奶:' }).query() ? 'sheet' : 'nothing';
  };

  // Held for 600 ms, so that it counts as a long press and not as a tap.
  await line.click({ delay: 600 });
  expect(getOpened()).toBe(row.press);
  // An open menu has to go first, or the check after the tap could find this one instead of a new
  // one.
  if (row.press === 'menu') {
    await button('取消').click();
    await expect.poll(getOpened).toBe('nothing');
  }
  await line.click();
  await expect.poll(getOpened).toBe(row.tap);
});

test('of all that the album knows, only other rights render a card again', async () => {
  const onRender = vi.fn();
  const show = (...families: FamilyItem[]) =>
    store.dispatch(new UpdateFamilyAction(FamilyData.of({ data: families })));
  show(createFamily('parent'));
  const moment = createMoment({
    interactives: [Interactive.of({ type: 'like', users: [MediaInfo.of({ id: '8' })] })],
  });
  const cardController = new MomentCardController('f');
  await showTestPage(() => (
    <Profiler id="card" onRender={onRender}>
      <MomentContent item={moment} index={0} userId={user} cardController={cardController} />
    </Profiler>
  ));
  await expect.element(button('更多')).toBeVisible();
  // The renders up to here belong to the first showing and must not count.
  onRender.mockClear();

  // The store gets a new object for 'f' and a second family, but `canEditMoment` still gives true,
  // so the card has no reason to render.
  show(createFamily('parent'), FamilyItem.of({ familyId: 'g' }));
  // There is no event to wait for when nothing should happen, so a short span has to do.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(onRender).not.toHaveBeenCalled();
  // A friend may not edit this moment, so `canEdit` turns false, the title loses `onMenuClick`,
  // and the button goes with it.
  show(createFamily('friend'));
  await expect.element(button('更多')).not.toBeInTheDocument();
});
