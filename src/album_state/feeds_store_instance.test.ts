/*
 * Drives the one shared store as the app does, through events, the family model, notifiers and a
 * test server, and checks state, files and requests. The store is started once for all tests, and
 * the login after each of them empties it again. Unread counts and the loading of moments are
 * mocked, so `server.requests` isn't raised by them. Much of the work goes on after a dispatch,
 * which is why many expectations poll, while those without polling check what must hold at once.
 */
import { afterEach, beforeEach, expect, type MockInstance, test, vi } from 'vitest';
import { FamilyModel } from '../family/family_model';
import { TestServer } from '../family/test_server';
import { FeedsDB } from '../feed/feeds_db';
import { UnreadCount } from '../interactions/comments/comment_fetcher';
import { CommentManager } from '../interactions/comments/comment_manager';
import { MomentManager } from '../moments/engine/moment_manager';
import { MomentNotice, newMomentNotice } from '../moments/engine/moment_notice';
import { MomentEvent, momentNotifier } from '../moments/engine/moment_notifier';
import { FeedItem } from '../moments/feed_item';
import { openedFamilies } from '../moments/opened_families';
import { files } from '../platform/files';
import { folders } from '../platform/folders';
import { lifecycle } from '../platform/lifecycle';
import { eventBus } from '../shell/events/event_bus';
import { pageNavigatorObserver } from '../shell/router/page_navigator_observer';
import { Toast } from '../ui/toast/toast';
import {
  CardAppearAction,
  CardDisappearAction,
  CleanUnreadMsgAction,
  LoadUnreadMsgAction,
  ReceiveUnreadMsgAction,
  SwitchFamilyAction,
} from './album_actions';
import { initialAlbumState } from './album_state';
import { createAlbumStore } from './create_album_store';
import { FeedsStoreInstance } from './feeds_store_instance';

const path = 'GET /1/vog/families';
const unreadFile = `${folders.documents}/vog/family_unread.json`;
const store = FeedsStoreInstance.getStore();
// Has to run before the first `load`, as the store hears of families only through the
// subscriptions made here.
FeedsStoreInstance.start();

let server: TestServer;
let askForUnread: MockInstance<typeof CommentManager.getUnreadMsgCount>;
let loadMoments: MockInstance<typeof MomentManager.loadAllFamilyData>;

beforeEach(() => {
  vi.spyOn(console, 'info').mockImplementation(() => {});
  askForUnread = vi.spyOn(CommentManager, 'getUnreadMsgCount').mockResolvedValue();
  loadMoments = vi.spyOn(MomentManager, 'loadAllFamilyData').mockResolvedValue();
  server = new TestServer();
});

// A login passes through a state without families, which cleans the store and its files for the
// next test.
afterEach(() => server.logIn());

const answer = (...ids: string[]) => {
  // Each family is created by a user with the family's own id, so family "7" is the one that user
  // 7 has created.
  const data = ids.map((id) => ({ family_id: id, group_type: 'parent', created_by: id }));
  server.answers[path] = { code: 0, data };
};
const getIds = () => store.state.familyData?.data?.map((family) => family?.familyId).join(' ');

async function load(...ids: string[]) {
  answer(...ids);
  await FamilyModel.getFamilies({ force: true });
}

test('the tabs are there before the moments of the phone', async () => {
  // Keeps the loading of moments pending until the test calls `open`, which allows a look at the
  // time in between.
  let open = () => {};
  loadMoments.mockReturnValue(
    new Promise((resolve) => {
      open = resolve;
    }),
  );
  await load('a', 'b');
  // No polling: the tabs must be there as soon as the answer is, although the moments are still
  // loading.
  expect([getIds(), store.state.activeId]).toEqual(['a b', 'a']);
  await expect.poll(() => loadMoments).toHaveBeenCalled();
  const areOpened = () => ['a', 'b'].map((id) => openedFamilies.has(id));
  expect(areOpened()).toEqual([false, false]);
  open();
  await expect.poll(areOpened).toEqual([true, true]);

  await load('a', 'b', 'c');
  // The second list asks for "c" only, since "a" and "b" were already in the state.
  await expect.poll(() => askForUnread.mock.calls).toEqual([['a'], ['b'], ['c']]);
});

test('a family that comes or goes costs one request', async () => {
  const check = vi.fn();
  const off = eventBus.on('EVENT_VOG_CHECK_CREATE_FAMILY', check);
  await load('a', '7');
  eventBus.emit('EVENT_VOG_FAMILY_CREATED');
  await expect.poll(() => store.state.activeId).toBe('7');
  // The list already contained the new family, so bringing it to the front needed no further
  // request.
  expect(server.requests).toHaveLength(1);

  // Prepared before the event, because the event itself sets off the reload.
  answer('a');
  eventBus.emit('EVENT_VOG_QUIT_FAMILY_SUCCESS', { family_id: '7' });
  // Checked without waiting: the family leaves the state before the server has answered.
  expect([getIds(), store.state.activeId]).toEqual(['a', 'a']);
  await expect.poll(() => FamilyModel.lastFamilies?.data).toHaveLength(1);
  expect(server.requests).toHaveLength(2);

  // Without an answer the album stays as it is.
  server.answers = {};
  // The spy calls through to the real method and is there to get hold of its promise, which tells
  // when the failed reload is over.
  const reload = vi.spyOn(FamilyModel, 'getFamilies');
  eventBus.emit('EVENT_VOG_BABY_INFO_UPDATED');
  await reload.mock.results[0]?.value;
  expect(getIds()).toBe('a');
  expect(check).not.toHaveBeenCalled();

  answer();
  eventBus.emit('EVENT_VOG_QUIT_FAMILY_SUCCESS', { family_id: 'a' });
  // Once, not twice: leaving "a" has already emptied the state, so the update that follows sees no
  // family vanish, and only `reloadFamilies` sends the event.
  await expect.poll(() => check).toHaveBeenCalledOnce();
  expect([getIds(), store.state.activeId]).toEqual(['', undefined]);

  // Others can remove the user from the last one, too.
  await load('a');
  // Here the model is asked directly, without `reloadFamilies`. The step from one family to none
  // must send the event by itself, which makes it the second one.
  await load();
  expect(check).toHaveBeenCalledTimes(2);
  off();
});

test('whoever comes back after a while hears what others have done to the families', async () => {
  const toast = vi.spyOn(Toast, 'show').mockReturnValue();
  // With the home page in front, the refresh after coming back doesn't have to wait for the user
  // to leave another page.
  vi.spyOn(pageNavigatorObserver, 'getCurrRouterName').mockReturnValue('/');
  await load('a', 'b', 'c');
  answer('a', 'b');
  eventBus.emit('EVENT_VOG_QUIT_FAMILY_SUCCESS', { family_id: 'c' });
  await expect.poll(() => FamilyModel.lastFamilies?.data).toHaveLength(2);
  // The user has left "c" on purpose. It was gone from the state before the new list came, so
  // there is nothing to report.
  expect(toast).not.toHaveBeenCalled();

  server.answers[path] = { code: 0, data: [{ family_id: 'a', kids: [{ nickname: '小米' }] }] };
  // One minute more than the 30 that families may be old. Only `Date` is faked, so the timers that
  // polling needs go on running.
  vi.useFakeTimers({ now: Date.now() + 31 * 60_000, toFake: ['Date'] });
  lifecycle.change('paused');
  lifecycle.change('resumed');
  await expect.poll(getIds).toBe('a');
  // Just "b" is reported, as "a" is still in the list.
  expect(toast).toHaveBeenCalledExactlyOnceWith('你已不在亲友团', { duration: 2 });
  expect(store.state.familyData?.data?.[0]?.kidsName).toBe('小米');
  vi.useRealTimers();
});

test('whoever comes back into a family finds no cards of before', async () => {
  await load('a', 'b');
  FeedsDB.syncDataFromState('a', [FeedItem.of({ id: '1' })]);
  // "a" is missing from this list, and with that its stored cards are deleted.
  await load('b');
  expect(await FeedsDB.findBaseItemsById('a')).toEqual([]);
});

test('what is new comes on top of what the last start has left', async () => {
  const stored = { familyId: 'a', unreadCount: 5, userAvatar: 'old', hasNewMoment: true };
  await files.write(unreadFile, JSON.stringify({ a: stored }));
  // A store of its own, because the shared one has read its file at the start and wouldn't read
  // this one.
  const album = createAlbumStore();
  album.dispatch(new LoadUnreadMsgAction());
  // Sent while the file is still being read. It must wait, or the stored count of 5 would replace
  // the new 2.
  album.dispatch(new ReceiveUnreadMsgAction('a', 2, 'new'));
  const items = () => album.state.familyFlowUnreadMsg;
  // Count and picture are the new ones, while the mark for new moments comes from the file.
  const received = { ...stored, unreadCount: 2, userAvatar: 'new' };
  await expect.poll(() => items().get('a')).toEqual(received);

  album.dispatch(new CleanUnreadMsgAction('a', 'INTERACTIVE'));
  const seen = { ...received, unreadCount: 0 };
  await expect.poll(() => items().get('a')).toEqual(seen);
  const known = items();
  album.dispatch(new CleanUnreadMsgAction('a', 'INTERACTIVE'));
  await expect
    .poll(async () => JSON.parse((await files.readText(unreadFile)) ?? ''))
    .toEqual({ a: seen });
  // The same map, not just an equal one: cleaning what is already clean changes nothing and so
  // saves nothing.
  expect(items()).toBe(known);
});

test('a family has new moments until it comes to the front', async () => {
  await load('a', 'b');
  const notices = ['a', 'b'].map((posId) => MomentNotice.of({ posId, ...newMomentNotice }));
  momentNotifier.onNewMomentReceive(notices);
  const getNews = () =>
    ['a', 'b'].filter((id) => store.state.familyFlowUnreadMsg.get(id)?.hasNewMoment);
  // Both families got a notice, but "a" is in front and counts as seen.
  await expect.poll(getNews).toEqual(['b']);
  store.dispatch(new SwitchFamilyAction('b'));
  // Nobody cleans the mark by hand here. The store's own listener does so once it finds the family
  // in front with new moments.
  await expect.poll(getNews).toEqual([]);
  // The mark is the only flag in an item, so no "true" may be left in the file.
  await expect.poll(() => files.readText(unreadFile)).not.toContain('true');
});

test('likes and comments are counted anew once their moment is deleted', async () => {
  await load('a');
  await expect.poll(() => askForUnread).toHaveBeenCalledOnce();
  momentNotifier.onMomentDelete('a', '1');
  // Nothing was unread, so the deleted moment can't have changed the count and no request is made.
  expect(askForUnread).toHaveBeenCalledOnce();
  CommentManager.commentNotifier.onUnreadStatusUpdate('a', UnreadCount.of({ unreadCount: 1 }));
  await expect.poll(() => store.state.familyFlowUnreadMsg.get('a')?.unreadCount).toBe(1);
  momentNotifier.onMomentDelete('a', '2');
  // One request from loading the family, and one because a moment went while something was unread.
  expect(askForUnread).toHaveBeenCalledTimes(2);
});

test('a logout by the phone leaves nothing to the next user', async () => {
  await load('a', 'b');
  FeedsDB.syncDataFromState('a', [FeedItem.of({ id: '1' })]);
  // The second notice is of another type and must leave no item for "c".
  momentNotifier.onNewMomentReceive([
    MomentNotice.of({ posId: 'b', ...newMomentNotice }),
    MomentNotice.of({ posId: 'c', noticeType: 1005 }),
  ]);
  CommentManager.commentNotifier.onUnreadStatusUpdate('b', UnreadCount.of({ unreadCount: 3 }));
  // Wait until the file exists. Otherwise its absence after the login would prove nothing.
  await expect.poll(() => files.readText(unreadFile)).toContain('"unreadCount":3');
  const unread = [...store.state.familyFlowUnreadMsg.values()];
  expect(unread).toMatchObject([{ familyId: 'b', unreadCount: 3, hasNewMoment: true }]);

  await server.logIn();
  // The network belongs to the phone and not to the account, so it is all that outlasts the
  // cleaning.
  expect(store.state).toEqual({ ...initialAlbumState, isOnWifi: true });
  expect(await FeedsDB.findBaseItemsById('a')).toEqual([]);
  for (const name of ['family', 'family_unread']) {
    expect(await files.readText(`${folders.documents}/vog/${name}.json`)).toBeUndefined();
  }
});

test('the tiles hear which video plays, and that it stops', async () => {
  await load('a');
  const heard: unknown[] = [];
  const off = momentNotifier.subscribe(({ code, data }) => {
    if (code !== MomentEvent.ON_VIDEO_ITEM_SHOW_AUTO_PLAY) return;
    heard.push([data.feedItem.id, data.feedItemIndex]);
  });
  const card = FeedItem.fromJson({
    id: '1',
    family_id: 'a',
    thumbnails: [{ src_file_type: 3 }],
  });
  store.dispatch(new CardAppearAction(card));
  // The same card again, as after a like. Its id and index are unchanged, so the tiles hear
  // nothing new.
  store.dispatch(new CardAppearAction(card));
  store.dispatch(new CardDisappearAction(card));
  // One message for the start at index 0 and one for the stop, which still names the card that has
  // gone.
  expect(heard).toEqual([
    ['1', 0],
    ['1', -1],
  ]);
  off();
});
