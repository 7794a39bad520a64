/*
 * Tests in a real browser that `PageView` builds pages lazily, keeps their state while they are
 * hidden, and confines a failure to its own page.
 */
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { PageController } from './page_controller';
import { PageView } from './page_view';

function List({ onBuild }: { onBuild: () => void }) {
  // React calls an initializer only when it mounts the component, so `built` records mounts and
  // not renders.
  useState(onBuild);
  return (
    <div data-testid="list" style={{ height: 100, overflow: 'auto' }}>
      <div style={{ height: 500 }}>Moments</div>
    </div>
  );
}

test('a page is built when it is first shown, and is kept as it was left', async () => {
  const built: string[] = [];
  const controller = new PageController(1);
  const pages = ['a', 'b', 'c'].map((name) => <List key={name} onBuild={() => built.push(name)} />);
  await render(<PageView controller={controller} pages={pages} />);
  expect(built).toEqual(['b']);
  const list = screen.getByTestId('list').element();
  // The content is 400 pixels taller than its box, so 40 is within reach. A list built anew would
  // start at 0.
  list.scrollTop = 40;

  controller.jumpToPage(2);
  await expect.poll(() => built).toEqual(['b', 'c']);
  expect(list.checkVisibility()).toBe(false);
  expect(list.closest('[inert]')).toHaveAttribute('data-offstage');

  controller.jumpToPage(1);
  await expect.poll(() => list.checkVisibility()).toBe(true);
  expect(list.closest('[inert]')).toBeNull();
  expect(list.scrollTop).toBe(40);
  // Coming back to page 1 adds no second 'b', and 'a' was never shown.
  expect(built).toEqual(['b', 'c']);
});

function Broken(): never {
  throw new Error('broken');
}

test('a page that breaks leaves the others alive', async () => {
  // React logs errors that a boundary catches, which would clutter the output.
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const controller = new PageController();
  // The broken page is the first one shown, so it has failed before the jump.
  await render(<PageView controller={controller} pages={[<Broken key="a" />, 'Relatives']} />);
  controller.jumpToPage(1);
  await expect.element(screen.getByText('Relatives')).toBeVisible();
});
