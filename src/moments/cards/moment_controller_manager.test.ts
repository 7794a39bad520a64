import { beforeEach, expect, test, vi } from 'vitest';
import { MediaInfo } from '../../feed/base_item';
import { deletedIds } from '../../feed/deleted_ids';
import { FeedController } from '../../feed/list/feed_controller';
import { FeedListState } from '../../feed/list/feed_list_state';
import { files } from '../../platform/files';
import { folders } from '../../platform/folders';
import { FeedItem, MomentStatus } from '../feed_item';
import { MomentControllerManager } from './moment_controller_manager';

const createCard = (rank: string, more: Partial<FeedItem> = {}) =>
  FeedItem.of({ id: `card ${rank}`, rank, recoTime: Date.now(), ...more });

const getPath = (familyId: string) => `${folders.documents}/feed/${familyId}.json`;

const showRanks = (cards: readonly { rank?: string }[]) => cards.map(({ rank }) => rank).join(' ');

async function readFile(familyId: string) {
  const text = await files.readText(getPath(familyId));
  return text && showRanks(JSON.parse(text).items);
}

/** A family whose cards with these ranks are in the cache file. */
async function createFamily(...ranks: string[]) {
  const familyId = crypto.randomUUID();
  const items = ranks.map((rank) => createCard(rank));
  await files.write(getPath(familyId), JSON.stringify({ items }));
  return familyId;
}

/** Opens the family's timeline. */
function openList(familyId: string) {
  const controller = new FeedController();
  const remove = MomentControllerManager.addFeedController(familyId, controller);
  const list = new FeedListState(
    { id: familyId, localCacheCount: 10 } as ConstructorParameters<typeof FeedListState>[0],
    {
      initLocalData: true,
      deduplication: true,
      compareTo: FeedItem.itemCompareTo,
      interceptorsWrapper: {},
    },
  );
  const close = list.open(controller);
  return {
    get ranks() {
      return showRanks(list.store.state.items);
    },
    close() {
      close();
      remove();
    },
  };
}

beforeEach(() => {
  deletedIds.clear();
  vi.spyOn(console, 'debug').mockReturnValue();
  vi.spyOn(window, 'fetch').mockImplementation(() => new Promise(() => {}));
});

const changes: [name: string, left: string, change: (familyId: string) => Promise<void>][] = [
  [
    'new cards',
    '10 9 7 5',
    (id) => MomentControllerManager.insertCard(id, [createCard('7'), createCard('10')]),
  ],
  [
    'an edited card that has moved',
    '9 3',
    (id) => MomentControllerManager.updateCard(id, createCard('3', { id: 'card 5' })),
  ],
  ['a card from elsewhere', '9 5', (id) => MomentControllerManager.updateCard(id, createCard('7'))],
  [
    'a card that has to be there',
    '9 7 5',
    (id) => MomentControllerManager.updateCard(id, createCard('7'), { needInsert: true }),
  ],
  ['deletions', '5', (id) => MomentControllerManager.deleteCard(id, ['card 9', 'elsewhere'])],
];

test.each(changes)('%s: the open list and the cache say the same', async (_, left, change) => {
  const closed = await createFamily('9', '5');
  await change(closed);
  expect(showRanks(await MomentControllerManager.getCacheItems(closed))).toBe(left);
  expect(await readFile(closed)).toBe(left);

  const open = await createFamily('9', '5');
  const list = openList(open);
  await change(open);
  await expect.poll(() => list.ranks).toBe(left);
  await expect.poll(() => readFile(open)).toBe(left);
  list.close();
});

test.each(changes)('%s: nothing is lost if the list closes at once', async (_, left, change) => {
  const familyId = await createFamily('9', '5');
  const list = openList(familyId);
  const changed = change(familyId);
  list.close();
  await changed;
  await expect.poll(() => readFile(familyId)).toBe(left);
  expect(showRanks(await MomentControllerManager.getCacheItems(familyId))).toBe(left);
});

test('however many moments come or go, the cache is written once', async () => {
  const familyId = await createFamily('1');
  const write = vi.spyOn(files, 'write');
  const cards = Array.from({ length: 500 }, (_, rank) => createCard(String(rank + 2)));
  await MomentControllerManager.insertCard(familyId, cards);
  expect(write).toHaveBeenCalledOnce();
  expect((await MomentControllerManager.getTopItem(familyId))?.rank).toBe('501');

  const ids = cards.map(({ id = '' }) => id);
  await MomentControllerManager.deleteCard(familyId, ids);
  expect(write).toHaveBeenCalledTimes(2);
  expect((await MomentControllerManager.getTopItem(familyId))?.rank).toBe('1');
});

test('a deleted moment stays away, one that has moved away may come back', async () => {
  const familyId = await createFamily('9', '5');
  const told: unknown[] = [];
  const end = MomentControllerManager.deletedMoments.subscribe(({ option }) => told.push(option));
  await MomentControllerManager.deleteCard(familyId, ['card 9']);
  await MomentControllerManager.removeCard(familyId, ['card 5'], 'EDIT_NOT_IN_RANK');
  const cards = [
    createCard('9'),
    createCard('5'),
    createCard('4', { status: MomentStatus.deleted }),
  ];
  await MomentControllerManager.insertCard(familyId, cards);
  end();
  expect(showRanks(await MomentControllerManager.getCacheItems(familyId))).toBe('5');
  expect(told).toEqual(['insert']);
});

test('likes and comments that come together both reach the cache', async () => {
  const familyId = await createFamily('1');
  const users = [MediaInfo.of({ id: '7' })];
  await Promise.all([
    MomentControllerManager.updateLikeList(familyId, 'card 1', users),
    MomentControllerManager.updateCommentList(familyId, 'card 1', []),
    MomentControllerManager.updateLikeList(familyId, 'card 1', [], { needSave: false }),
    MomentControllerManager.updateLikeList(familyId, 'elsewhere', users),
  ]);
  const card = await MomentControllerManager.getCard(familyId, 'card 1');
  expect(card).toMatchObject({ interactives: [{ type: 'like', users }], comments: [] });
});
