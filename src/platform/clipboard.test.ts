import { expect, test, vi } from 'vitest';
import { clipboard } from './clipboard';

test('a page reads the copied text as soon as it has the keyboard, and nothing without', async () => {
  let hasFocus = false;
  vi.spyOn(document, 'hasFocus').mockImplementation(() => hasFocus);
  vi.spyOn(navigator.clipboard, 'readText').mockImplementation(async () => {
    if (!hasFocus) throw new DOMException('Document is not focused', 'NotAllowedError');
    return 'copied';
  });
  expect(await clipboard.readText()).toBe('');
  const text = clipboard.readText();
  hasFocus = true;
  expect(await text).toBe('copied');
});
