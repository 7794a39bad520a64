/*
 * Runs `validateNickname` on call-names around the length limit, on taken ones and on blank ones.
 */
import { expect, test } from 'vitest';
import { validateNickname } from './validate_nickname';

const tooLong = '名称过长请重新输入（超过5个汉字或10个字母）';

// A Chinese character counts 2 and a letter 1, up to 10: 大姨外婆ab makes 4 * 2 + 2 = 10 and passes,
// 大姨外婆呀a makes 11.
test.each([
  ['大姨外婆呀', undefined],
  ['大姨外婆呀呀', tooLong],
  ['abcdefghij', undefined],
  ['abcdefghijk', tooLong],
  ['大姨外婆ab', undefined],
  ['大姨外婆呀a', tooLong],
  [' 大姨外婆呀 ', undefined],
  ['妈妈', '称呼重复请重新输入'],
  ['妈妈 ', '称呼重复请重新输入'],
  ['', '称呼不能为空'],
  ['  ', '称呼不能为空'],
])('the call-name "%s"', (text, error) => {
  expect(validateNickname(text, ['妈妈'])).toBe(error);
});
