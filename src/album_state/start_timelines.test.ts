/*
 * Checks what follows once `FeedsStoreInstance.start` has run and the notifiers speak: likes reach
 * cards and lists, and a finished backup leads to a message with a count. The tests store cards in
 * `FeedsDB`, send an event through a notifier, and look at the stored card or at a spied method.
 * The notifiers don't hand back a promise to wait for here, so the results are polled.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { FamilyModel } from '../family/family_model';
import { TestServer } from '../family/test_server';
import { Interactive, MediaInfo } from '../feed/base_item';
import { FeedsDB } from '../feed/feeds_db';
import { FeedController } from '../feed/list/feed_controller';
import { CommentManager } from '../interactions/comments/comment_manager';
import { MessageCenterUploadListener } from '../interactions/messages/message_center_upload_listener';
import { MomentControllerManager } from '../moments/cards/moment_controller_manager';
import { MomentManager } from '../moments/engine/moment_manager';
import { momentNotifier } from '../moments/engine/moment_notifier';
import { FeedItem } from '../moments/feed_item';
import { MomentItem } from '../moments/media/moment_item';
import { MomentQueueItem } from '../moments/queue/moment_queue_item';
import { FeedsStoreInstance } from './feeds_store_instance';

let server: TestServer;

beforeEach(() => {
  vi.spyOn(console, 'info').mockReturnValue();
  vi.spyOn(MomentManager, 'loadAllFamilyData').mockResolvedValue();
  server = new TestServer();
  FeedsStoreInstance.start();
});

/** Stores cards with these ids, the newest first. */
async function createFamily(...ids: string[]) {
  // A new id each time, so the stored cards of one test can't turn up in another.
  const familyId = crypto.randomUUID();
  const cards = ids.map((id, index) => {
    // 'x y z' gets 100, 99 and 98, as the time and, in a string, as the rank.
    const publishTime = 100 - index;
    return FeedItem.of({ id, rank: String(publishTime), publishTime, familyId });
  });
  await FeedsDB.changeItems(familyId, () => cards);
  return familyId;
}

function createMoment(familyId: string) {
  const moment = new MomentItem(1, 'a');
  moment.familyId = familyId;
  return moment;
}

const readLikers = async (familyId: string) => {
  // Gives `undefined` as long as the card has no likes, so a poll can simply go on.
  const card = await MomentControllerManager.getCard(familyId, 'a');
  return card?.interactives?.[0]?.users?.map((user) => user?.id);
};

test('a like reaches the card of a family whose list is not there', async () => {
  const familyId = await createFamily('a');
  const likes = Interactive.of({ type: 'like', users: [MediaInfo.of({ id: '8' })] });
  CommentManager.commentNotifier.onLikeStatusUpdate(createMoment(familyId), [likes]);
  await expect.poll(() => readLikers(familyId)).toEqual(['8']);
});

test('a tap shows the user as the own family of the moment knows them, once', async () => {
  const familyId = crypto.randomUUID();
  // 'other' comes first and has a list of its own as well, so taking the first family would give
  // the wrong nickname.
  server.answers['GET /1/vog/families'] = {
    code: 0,
    data: [
      { family_id: 'other', nickname: '姑姑' },
      { family_id: familyId, nickname: '妈妈' },
    ],
  };
  await FamilyModel.getFamilies({ force: true });
  const controller = new FeedController();
  // Each of these calls returns a function that undoes it. They are called at the end, so that no
  // controller stays registered.
  const end = [
    controller.attach(() => {}),
    MomentControllerManager.addFeedController(familyId, controller),
    MomentControllerManager.addFeedController('other', new FeedController()),
  ];
  const update = vi.spyOn(controller, 'updateLikeList');
  CommentManager.commentNotifier.onBeforeLikeStatusUpdate(createMoment(familyId), [], 'LIKE');
  await expect.poll(() => update).toHaveBeenCalledOnce();
  // The second argument of the call holds the likers.
  const [, likers] = update.mock.lastCall ?? [];
  expect(likers).toMatchObject([{ id: '7', name: '妈妈' }]);
  for (const stop of end) stop();
});

// The count isn't simply the number of moments without a card: 'a x' and 'a y' both have one such
// moment, but give 1 and 0. 'a b' gives 2 above three cards and 0 above two.
test.each([
  ['a b', 'x y z', 2],
  ['a x', 'x y z', 1],
  ['x', 'x y z', 0],
  ['x y', 'x y z', 0],
  ['a y', 'x y z', 0],
  ['a b', 'x y', 0],
  ['new', 'x y z', 0],
  ['a new', 'x y z', 1],
])('of a backup of %s, above %s, %i moments are told', async (moments, cards, count) => {
  momentNotifier.onInitFinish();
  // 'new' gets 101, above the 100 of the newest card, and any other moment gets 1, below all of
  // them.
  vi.spyOn(MomentManager, 'findMomentItem').mockImplementation(
    (_, id) => new MomentItem(id === 'new' ? 101 : 1, id),
  );
  const show = vi.spyOn(MessageCenterUploadListener, 'showSuccessItem').mockReturnValue();
  const read = vi.spyOn(MomentControllerManager, 'getCacheItems');
  const run = new MomentQueueItem(await createFamily(...cards.split(' ')));
  run.momentList = moments.split(' ');
  await expect
    .poll(() => {
      // Sent again at each try, until the cards have been read for the first time.
      MessageCenterUploadListener.messageUploadNotifier.onMessageUploadSuccess(run);
      return read;
    })
    .toHaveBeenCalled();
  // A count of 0 leaves no call to poll for. So the test waits for the read itself, then one more
  // turn for the code that goes on after it, and only then looks.
  await read.mock.results[0]?.value;
  await null;
  // For 0 the message must not be shown at all, rather than shown with a 0.
  expect(show.mock.calls).toEqual(count ? [[run, count]] : []);
});
