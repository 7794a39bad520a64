/*
 * Checks the name rules on an otherwise complete kid: outer spaces don't count, and a Chinese
 * character weighs two Latin letters, with ten letters allowed.
 */
import { expect, test } from 'vitest';
import { validateInputs } from './validate_inputs';

const complete = { gender: 'M', birthday: new Date(), birthdayPicked: true };

test.each([
  [' 小米 ', undefined],
  ['小米小米小', undefined],
  ['小米小米小米', '名字过长请重新输入'],
  ['Alexanders', undefined],
  ['Alexandress', '名字过长请重新输入'],
  ['Al小米小米', undefined],
  ['Ale小米小米', '名字过长请重新输入'],
  ['   ', '宝贝名字不能为空'],
])('the name "%s": %s', (nickname, error) => {
  expect(validateInputs({ ...complete, nickname }).nickname).toBe(error);
});
