/*
 * Declares small record classes and sends JSON through them both ways: `fromJson` builds an
 * instance, `toJson` writes one back, and a value of the wrong kind has to throw. The classes at
 * module level are shared by several tests, while the inheritance test declares its own. Fields in
 * the table given to `record` take part in the JSON; members added in a class body do not.
 */
import { expect, test } from 'vitest';
import {
  flag,
  integer,
  item,
  items,
  map,
  number,
  type RecordOf,
  record,
  text,
  texts,
} from './record';

class Kid extends record({ kidId: text('kid_id'), bornedDate: number('borned_date') }) {}

class Family extends record({
  familyId: text('family_id'),
  memberCnt: integer('member_cnt'),
  kids: items('kids', () => Kid),
}) {
  /**
   * This initialiser runs in every construction. `of` leaves it alone unless `kids` is given, but
   * `fromJson` then assigns each field of the table, so absent kids end up undefined and not `[]`.
   */
  override kids?: (Kid | null)[] = [];
  /**
   * Not in the table, so it is neither read nor written, and keeps its default after `fromJson`.
   */
  isChosen = false;

  get eldest() {
    return this.kids?.[0]?.kidId;
  }
}

/**
 * The arrow runs only when replies are read or written through, by which time `Comment` exists.
 * Its written return type keeps TypeScript from inferring the class from itself.
 */
class Comment extends record({
  message: text('message'),
  replies: items('replies', (): RecordOf<Comment> => Comment),
}) {}

test('what was read is written back, with null for what is absent', () => {
  const json = {
    family_id: '12',
    member_cnt: 3,
    kids: [{ kid_id: 'a', borned_date: 1.5 }],
  };
  const family = Family.fromJson({ ...json, unknown: true });

  expect(family).toBeInstanceOf(Family);
  expect(family.kids?.[0]).toBeInstanceOf(Kid);
  expect(family.eldest).toBe('a');
  expect(family.toJson()).toEqual(json);
  expect(Family.fromJson({ family_id: null }).toJson()).toEqual({
    family_id: null,
    member_cnt: null,
    kids: null,
  });
});

test('defaults hold for a record made here, not for one that was read', () => {
  expect(Family.of({ familyId: '12' })).toMatchObject({
    familyId: '12',
    kids: [],
    isChosen: false,
  });
  expect(Family.fromJson({})).toMatchObject({ kids: undefined, isChosen: false });
});

test('records nest in themselves to any depth', () => {
  const comment = Comment.fromJson({ message: 'a', replies: [{ replies: [{ message: 'c' }] }] });
  expect(comment.replies?.[0]?.replies?.[0]?.message).toBe('c');
});

// The table of `AlbumPost` starts with `rank`, the only new name, followed by `id` and `cover`
// from `Post`. Its own `cover` then replaces the value in the map without moving the key, which
// gives the order rank, id, cover.
test('a record extends another one: new keys come first, and its own kinds win', () => {
  class Picture extends record({ url: text('url'), size: integer('size') }) {
    get isLarge() {
      return (this.size ?? 0) > 100;
    }
  }
  class Post extends record({ id: text('id'), cover: item('cover', () => Picture) }) {}
  class AlbumPicture extends record({ fid: text('fid') }, Picture) {}
  class AlbumPost extends record(
    { rank: text('rank'), cover: item('cover', () => AlbumPicture) },
    Post,
  ) {}

  const post = AlbumPost.fromJson({ id: '1', cover: { fid: 'f', size: 200 } });

  expect(post).toBeInstanceOf(Post);
  expect(post.cover?.fid).toBe('f');
  // The getter comes down from `Picture` through the prototype chain: 200 is more than 100.
  expect(post.cover?.isLarge).toBe(true);
  expect(JSON.stringify(post)).toBe(
    '{"rank":null,"id":"1","cover":{"fid":"f","url":null,"size":200}}',
  );
});

class Everything extends record({
  text: text('text'),
  texts: texts('texts'),
  number: number('number'),
  integer: integer('integer'),
  flag: flag('flag'),
  map: map('map'),
  item: item('item', () => Kid),
  items: items('items', () => Kid),
}) {}

test.each([
  ['text', 1],
  ['texts', ['a', 1]],
  ['number', '1'],
  ['integer', 1.5],
  ['flag', 0],
  ['map', []],
  ['item', 'a'],
  ['items', {}],
  ['items', [0]],
  ['kid_id', { item: { kid_id: 1 } }],
])('a value of another kind fails the reading with its key: %s', (key, value) => {
  // `kid_id` lies one level down, so its row brings the whole JSON. The error must name the inner
  // key, not `item`, through which it was reached.
  const json = key === 'kid_id' ? value : { [key]: value };
  expect(() => Everything.fromJson(json)).toThrow(`"${key}"`);
});

test('an entry that is null stays in its place', () => {
  const lists = { texts: ['a', null], items: [null, { kid_id: 'a', borned_date: null }] };
  expect(Everything.fromJson(lists).toJson()).toMatchObject(lists);
});

test('only a JSON object can be read', () => {
  expect(() => Kid.fromJson(null)).toThrow('JSON object');
});
