import { afterEach, expect, test, vi } from 'vitest';
import { AgeUtil } from './age_util';

afterEach(() => {
  vi.useRealTimers();
});

test.each([
  ['2020-01-15', '2021-01-15', [1, 0, 0], '宝贝1岁啦', '宝贝1岁生日', '1岁生日'],
  ['2020-01-15', '2020-02-15', [0, 1, 0], '宝贝满月啦', '宝贝满月', '满月'],
  ['2020-01-15', '2020-04-15', [0, 3, 0], '宝贝3个月啦', '宝贝3个月', '3个月'],
  ['2020-01-15', '2020-01-15', [0, 0, 0], '宝贝出生啦', '宝贝出生', '出生'],
  ['2019-12-20', '2020-01-10', [0, 0, 21], '21天', '21天', '21天'],
  ['2020-01-31', '2020-03-01', [0, 1, -1], '1个月', '1个月', '1个月'],
  ['2019-03-10', '2020-05-12', [1, 2, 2], '1岁2个月2天', '1岁2个月', '1岁+'],
  ['2019-03-10', '2020-05-10', [1, 2, 0], '1岁2个月', '1岁2个月', '1岁+'],
  ['2020-03-10', '2020-05-12', [0, 2, 2], '2个月2天', '2个月2天', '2个月+'],
  ['2020-05-20T10:00', '2020-05-20T08:00', undefined, '', '', ''],
])('who was born on %s is on %s %j', (born, today, age, sentence, label, simpleLabel) => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(today) });
  const birth = new Date(born);
  expect(AgeUtil.getAge(birth)).toEqual(age);
  expect(AgeUtil.getAgeDesc(birth)).toBe(sentence);
  expect(AgeUtil.getMomentTitleAgeDesc(birth)).toBe(label);
  expect(AgeUtil.getMomentTitleAgeDesc(birth, { simpleInfo: true })).toBe(simpleLabel);
});
