/*
 * Runs lists of actions through a store that has the reducers but no middleware, so each dispatch
 * is computed at once and nothing has to be awaited. The first table looks at the tab in front
 * after the last action. The second notes after every action which video plays, so that its steps
 * build on each other.
 */
import { expect, test } from 'vitest';
import { FamilyData } from '../family/family_item';
import { FeedItem } from '../moments/feed_item';
import { Store } from '../toolkit/store';
import {
  CardAppearAction,
  CardDisappearAction,
  ChangeNetworkAction,
  CreateFamilyAction,
  EndScrollAction,
  PlayNextAction,
  QuitFamilyAction,
  StartScrollAction,
  SwitchFamilyAction,
  UpdateFamilyAction,
} from './album_actions';
import { albumReducers } from './album_reducers';
import { initialAlbumState } from './album_state';

/** A list of families by their ids. The user has created "own", and has the same role in all. */
function update(ids: string, group = 'parent') {
  const data = ids.split(' ').map((id) => ({
    family_id: id,
    group_type: group,
    created_by: id === 'own' ? '7' : '8',
  }));
  return new UpdateFamilyAction(FamilyData.fromJson({ data }));
}

/**
 * An id that has no tab yet is legal here: it stays awaited until a later list of families
 * contains it.
 */
const show = (id: string) => new SwitchFamilyAction(id);

test.each([
  ['the first one', [update('a b')], 'a'],
  ['the same one in another order', [update('a b'), show('b'), update('c b a')], 'b'],
  [
    'the first one after that in front is left',
    [update('a b'), show('b'), show('x'), new QuitFamilyAction('b')],
    'a',
  ],
  ['one that a link has asked for too early', [show('b'), update('a'), update('a b')], 'b'],
  ['what the user has chosen since', [show('b'), update('a c'), show('c'), update('a b c')], 'c'],
  ['a new one', [update('a'), new CreateFamilyAction('7'), update('a b'), update('a own')], 'own'],
  ['the first family beside the add tab', [update('a b', 'friend')], 'a'],
  ['the add tab', [update('a', 'friend'), show('add'), update('b', 'friend')], 'add'],
  ['a family once the add tab has gone', [update('a', 'friend'), show('add'), update('a')], 'a'],
])('in front is %s', (_name, actions, activeId) => {
  const store = new Store(initialAlbumState, albumReducers);
  for (const action of actions) store.dispatch(action);
  expect(store.state.activeId).toBe(activeId);
});

/** A card of the family that its id begins with; "v" is a video, anything else a photo. */
const card = (id: string, medias = 'v') =>
  FeedItem.fromJson({
    id,
    family_id: id[0],
    thumbnails: [...medias].map((kind) => ({ src_file_type: kind === 'v' ? 3 : 1 })),
  });

/**
 * Each call builds a new card, so the card that disappears is never the object that appeared. The
 * steps pass only if cards are matched by their ids.
 */
const appear = (id: string, medias?: string) => new CardAppearAction(card(id, medias));
const disappear = (id: string) => new CardDisappearAction(card(id));
const next = new PlayNextAction();
const rest = new EndScrollAction(0);

// Each step pairs an action with what plays after it: "a1 5" is the sixth tile of card "a1", and
// an empty text means that nothing plays. In the case of the eight tiles, "a4" is the fourth card
// and pushes out "a1", which was playing. The next rest skips "a2", whose video is at index 8, and
// starts "a3" at index 7.
test.each<[string, [object, string][]]>([
  [
    'one after the other, also after a like has replaced their card',
    [
      [appear('a1', '.v...v'), 'a1 1'],
      [appear('a2'), 'a1 1'],
      [next, 'a1 5'],
      [next, 'a2 0'],
      [disappear('a2'), ''],
      [appear('a3'), ''],
      [rest, 'a3 0'],
      [rest, 'a3 0'],
    ],
  ],
  [
    'at rest only',
    [
      [appear('a1', 'vv'), 'a1 0'],
      [new StartScrollAction(), 'a1 0'],
      [next, ''],
      [rest, 'a1 1'],
    ],
  ],
  [
    'on Wi-Fi only',
    [
      [new ChangeNetworkAction(false), ''],
      [appear('a1'), ''],
      [rest, ''],
      [new ChangeNetworkAction(true), 'a1 0'],
      [new ChangeNetworkAction(false), ''],
      [new ChangeNetworkAction(true), 'a1 0'],
    ],
  ],
  [
    'in the first eight tiles and the newest three cards',
    [
      [appear('a1'), 'a1 0'],
      [appear('a2', '........v'), 'a1 0'],
      [appear('a3', '.......v'), 'a1 0'],
      [appear('a4'), ''],
      [rest, 'a3 7'],
    ],
  ],
  [
    'in the family in front, each time from the start',
    [
      [appear('a1'), 'a1 0'],
      [show('b'), ''],
      [appear('b1', '.'), ''],
      [appear('b2'), 'b2 0'],
      [appear('b3'), 'b2 0'],
      [show('a'), 'a1 0'],
      [next, ''],
      [show('b'), 'b2 0'],
    ],
  ],
  [
    'after a start from the first card, or after a rest',
    [
      [appear('a1', '.'), ''],
      [appear('a2'), ''],
      [rest, 'a2 0'],
    ],
  ],
])('videos play %s', (_name, steps) => {
  const store = new Store(initialAlbumState, albumReducers);
  // Puts "a" in front. As no tab was there before, `autoPlay` remains "firstCard" for the first
  // step.
  store.dispatch(update('a b'));
  // The initial state is not on Wi-Fi, and without it no step would start a video.
  store.dispatch(new ChangeNetworkAction(true));
  // The state is read right after each dispatch. Comparing the whole list at the end shows at
  // which step a run has left its course.
  const played = steps.map(([action]) => {
    store.dispatch(action);
    const { playingItem, playingIndex } = store.state;
    return playingItem ? `${playingItem.id} ${playingIndex}` : '';
  });
  expect(played).toEqual(steps.map(([, expected]) => expected));
});
