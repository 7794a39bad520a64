import { expect, test } from 'vitest';
import { preferences } from './preferences';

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
