import { expect, test } from 'vitest';
import { encodeJson } from './encode_json';

test.each([
  ['NaN', { key: Number.NaN }],
  ['a date', { key: new Date() }],
  ['a map', { key: new Map() }],
  ['a function', [{ key: () => 1 }]],
])('%s is refused instead of being lost on the way', (_, value) => {
  expect(() => encodeJson(value)).toThrow('"key" is no JSON value');
});

test('what has no value is left out, and what writes itself is asked to', () => {
  const kid = Object.assign(new (class Kid {})(), { toJSON: () => ({ kid_id: '1' }) });
  expect(encodeJson({ a: undefined, b: null, kid })).toBe('{"b":null,"kid":{"kid_id":"1"}}');
});
