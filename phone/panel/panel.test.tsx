/*
 * Puts the panel into a box of 200 pixels and checks that it scrolls inside, without making the
 * page longer than the window.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { Phone } from '../phone';
import { Panel } from './panel';

test('the panel scrolls, and not the page around it', async () => {
  await page.viewport(400, 300);
  const { container } = await render(<Panel phone={new Phone()} />);
  container.style.cssText = 'display: grid; height: 200px';
  // A click first scrolls its target into view, here one far down, so the panel has to move.
  await page.getByText('Never').last().click();
  expect(container.firstElementChild?.scrollTop).toBeGreaterThan(0);
  expect(document.documentElement.scrollHeight).toBe(innerHeight);
});
