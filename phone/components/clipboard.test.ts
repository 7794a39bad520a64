/*
 * Plays a browser that refuses the clipboard to a page without focus, to see when the phone falls
 * back on its own text.
 */
import { expect, test, vi } from 'vitest';
import { clipboard } from './clipboard';

test('a phone shares what is copied with its page once that has the keyboard, and has its own else', async () => {
  let hasFocus = false;
  let copied = '';
  const check = () => {
    if (!hasFocus) throw new DOMException('Document is not focused', 'NotAllowedError');
  };
  vi.spyOn(document, 'hasFocus').mockImplementation(() => hasFocus);
  vi.spyOn(navigator.clipboard, 'readText').mockImplementation(async () => {
    check();
    return copied;
  });
  vi.spyOn(navigator.clipboard, 'writeText').mockImplementation(async (text) => {
    check();
    copied = text;
  });
  await clipboard.write('on the phone');
  expect(await clipboard.read()).toBe('on the phone');

  copied = 'on the computer';
  // The read starts without focus and waits a moment. Focus arrives meanwhile, so the computer's
  // text wins over the phone's.
  const text = clipboard.read();
  hasFocus = true;
  expect(await text).toBe('on the computer');
  await clipboard.write('back');
  expect(copied).toBe('back');
});
