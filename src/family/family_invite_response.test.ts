import { afterEach, expect, test, vi } from 'vitest';
import { FamilyInfo, FamilyInviteItem } from './family_invite_response';

afterEach(() => {
  vi.useRealTimers();
});

test.each([
  [['2018-01-10', '2020-10-10', '2021-03-01'], '3岁+ · 5个月 · 9天'],
  [['2018-03-10', '2022-01-01', '2020-12-05'], '3岁 ·  · 3个月+'],
  [['2018-01-10', '2020-10-05'], '3岁2个月 · 5个月5天'],
])('the ages of kids born on %j', (dates, text) => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2021-03-10') });
  const kids = dates.map((date) => ({ borned_date: Date.parse(date) }));
  expect(FamilyInfo.fromJson({ kids }).kidsAgeV2).toBe(text);
});

test('an invitation travels between pages as text, without what the user has chosen', () => {
  const kids = [{ nickname: '小米' }, { nickname: '豆豆' }];
  const item = FamilyInviteItem.fromJson({ invite_code_type: 'contact', family_info: { kids } });
  item.isFollowed = false;
  const read = FamilyInviteItem.fromJson(JSON.parse(JSON.stringify(item)));
  expect(read).toMatchObject({ isFollowed: true, srcByUid: true });
  expect([read.getFamilyName(), read.familyInfo?.kidsNameV2]).toEqual(['小米、豆豆', '小米和豆豆']);
  expect(new FamilyInviteItem().getFamilyName()).toBe('');
});
