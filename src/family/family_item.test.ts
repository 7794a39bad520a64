import { afterEach, expect, test, vi } from 'vitest';
import { FamilyData, FamilyItem, KidItem } from './family_item';
import { concatKidsNick } from './kids_names';

const day = 86_400_000;

afterEach(() => {
  vi.useRealTimers();
});

const makeFamily = (...nicknames: string[]) =>
  FamilyItem.of({ kids: nicknames.map((nickname) => KidItem.of({ nickname })) });

test.each([
  [[], '', '', ''],
  [['小米'], '小米', '小米', '小米'],
  [['小米', '豆豆'], '小米、豆豆', '小米和豆豆', '小米、豆豆'],
  [['小米', '豆豆', '乐乐'], '小米、豆豆、乐乐', '小米、豆豆、乐乐', '小米、豆豆等'],
  [['a', 'b', 'c', 'd'], 'a、b、c、d', 'a、b、c、d', 'a、b等等'],
])('the names of %j', (nicknames, kidsName, kidsNameV2, short) => {
  const family = makeFamily(...nicknames);
  expect(family).toMatchObject({ kidsName, kidsNameV2 });
  expect(concatKidsNick(family.kids)).toBe(short);
});

test('what was read without kids has no names and ages either', () => {
  const family = FamilyItem.fromJson({ kids: [null, { nickname: null }] });
  expect(family).toMatchObject({ kidsName: '', kidsNameV2: '', kidsAgeList: [] });
  expect(FamilyItem.fromJson({})).toMatchObject({ kidsName: '', kidsAgeList: [] });
});

test.each([-10, -8, 1, 8, 13])('a birthday chosen %i hours from UTC is that day here', (zone) => {
  const kid = KidItem.of({ bornedDate: Date.UTC(2021, 2, 5, -zone) });
  expect(kid.birthday).toEqual(new Date(2021, 2, 5));
});

test('ages are years of 365 days, as they were first read', () => {
  vi.useFakeTimers({ toFake: ['Date'], now: 1_600_000_000_000 });
  const born = (days: number) => KidItem.of({ bornedDate: Date.now() - days * day });
  const family = FamilyItem.of({ kids: [born(730), born(400), born(1.5)] });
  expect(family.kidsAgeList).toEqual([2, 1.1, 0]);
  expect(family.earliestKidBornDate).toBe(Date.now() - 730 * day);

  const childless = new FamilyItem();
  expect(childless.earliestKidBornDate).toBe(1_600_000_000_000);
  vi.setSystemTime(1_700_000_000_000);
  expect(family.kidsAgeList).toEqual([2, 1.1, 0]);
  expect(childless.earliestKidBornDate).toBe(1_600_000_000_000);
});

test.each([
  [['friend', 'parent', 'parent'], 2],
  [['grand_parent', 'parent'], 0],
  [['others'], 0],
  [[], undefined],
])('of the roles %j the highest is number %s', (groups, index) => {
  const families = FamilyData.of({ data: groups.map((groupType) => FamilyItem.of({ groupType })) });
  const highest = index === undefined ? undefined : families.data?.[index];
  expect(families.getMaxGroupTypeFamily()).toBe(highest);
  expect(families.getMaxGroupType()?.roleGroup).toBe(highest?.groupType);
});

test('the created family is the first by that account, if its id is known', () => {
  const data = [{ family_id: 'a' }, { family_id: 'b', created_by: '7' }, { created_by: '7' }];
  const families = FamilyData.fromJson({ data });
  expect(families.getMyCreatedFamily('7')?.familyId).toBe('b');
  expect(families.getMyCreatedFamily('8')).toBeUndefined();
  expect(families.getMyCreatedFamily(undefined)).toBeUndefined();
});
