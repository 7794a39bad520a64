import { expect, test } from 'vitest';
import { followEscape } from './follow_escape';
import { showTestPage } from './show_test_page';

test('Escape asks once as the back key does, and not to leave the app', async () => {
  const { page } = await showTestPage(() => 'Album');
  const asked: boolean[] = [];
  page.guards.push((mayExit) => {
    asked.push(mayExit);
    return false;
  });
  followEscape();
  // First one that drops an unfinished word, and last one that is held down.
  for (const init of [{ keyCode: 229 }, {}, { repeat: true }]) {
    dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', ...init }));
    await new Promise((resolve) => setTimeout(resolve));
  }
  expect(asked).toEqual([false]);
});
