import { expect, test } from 'vitest';
import { callListeners } from './listeners';
import { takeErrors } from './test_errors';

test('a walk outlives listeners that throw, leave or join', () => {
  const heard: string[] = [];
  const failure = new Error('second');
  const listeners = [
    () => {
      heard.push('first');
      listeners.length = 0;
      listeners.push(() => heard.push('late'));
    },
    () => {
      throw failure;
    },
    () => heard.push('third'),
  ];

  callListeners(listeners);

  expect(heard).toEqual(['first', 'third']);
  expect(takeErrors()).toEqual([failure]);
});
