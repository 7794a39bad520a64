/*
 * Renders the whole gallery with the text scale doubled and looks for buttons whose content
 * overflows their box.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { showTestPage } from '../toolkit/navigator/show_test_page';
import { GalleryPage } from './gallery_page';

test('no button is smaller than its words, however large the text', async () => {
  for (const level of ['info', 'log', 'debug', 'warn'] as const) {
    vi.spyOn(console, level).mockReturnValue();
  }
  const { style } = document.documentElement;
  style.setProperty('--text-scale', '2');
  // The property sits on the document element, outside the rendered page, so it is taken off even
  // when the test fails.
  onTestFinished(() => void style.removeProperty('--text-scale'));
  const { container } = await showTestPage(() => <GalleryPage />);
  const buttons = [...container.querySelectorAll('button')];
  // With no buttons found, the check below would pass without testing anything.
  expect(buttons.length).toBeGreaterThan(50);
  const small = buttons.filter(
    ({ scrollWidth, clientWidth, scrollHeight, clientHeight }) =>
      scrollWidth > clientWidth || scrollHeight > clientHeight,
  );
  // Comparing the words instead of a count names the failing buttons in the message.
  expect(small.map(({ textContent }) => textContent)).toEqual([]);
});
