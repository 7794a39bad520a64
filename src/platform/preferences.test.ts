import { expect, test } from 'vitest';
import { preferences } from './preferences';
import { takeErrors } from './test_errors';

test('each kind is read back at once, and nothing else is taken for it', () => {
  preferences.set('flag', false);
  preferences.set('count', 0);
  preferences.set('ratio', 0.5);
  preferences.set('text', '');
  preferences.set('texts', ['a', '']);

  expect(preferences.getBool('flag')).toBe(false);
  expect(preferences.getInt('count')).toBe(0);
  expect(preferences.getDouble('ratio')).toBe(0.5);
  expect(preferences.getString('text')).toBe('');
  expect(preferences.getStringList('texts')).toEqual(['a', '']);
  expect(() => preferences.getInt('ratio')).toThrow('"ratio"');
  expect(() => preferences.getString('texts')).toThrow('"texts"');

  preferences.remove('flag');
  expect(preferences.getBool('flag')).toBeUndefined();
});

test('what a full storage refuses is reported, and read back until the app ends', () => {
  preferences.set('count', 1);
  const room = 5 * 2 ** 20 - 'preference/count1'.length;
  localStorage.setItem('photo', 'x'.repeat(room - 'photo'.length));

  preferences.set('count', 10);
  expect(takeErrors()).toEqual([expect.objectContaining({ name: 'QuotaExceededError' })]);
  expect(preferences.getInt('count')).toBe(10);

  localStorage.removeItem('photo');
  preferences.set('count', 2);
  expect(preferences.getInt('count')).toBe(2);
  preferences.remove('count');
  expect(preferences.getInt('count')).toBeUndefined();
});
