import { expect, test } from 'vitest';
import { page as screen, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { followKeys } from './follow_keys';

test('what gets the focus back from a field has a ring only for those who walk by keys', async () => {
  followKeys();
  await render(
    <>
      <button type="button">评论</button>
      <input />
    </>,
  );
  const button = screen.getByRole('button').element() as HTMLElement;
  const hasRing = () => {
    button.focus();
    return getComputedStyle(button).outlineStyle !== 'none';
  };
  await userEvent.type(screen.getByRole('textbox'), '你好');
  expect(hasRing()).toBe(false);
  await userEvent.keyboard('{Tab}');
  expect(hasRing()).toBe(true);

  dispatchEvent(new PointerEvent('pointerdown'));
  expect(hasRing()).toBe(false);
  // Pressed in the page around the app, the key is released here.
  dispatchEvent(new KeyboardEvent('keyup', { key: 'Tab' }));
  expect(hasRing()).toBe(true);
});
