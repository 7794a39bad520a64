/*
 * Puts a field and a distant button into a scrolling page that uses `useKeyboardRoom`. One test
 * taps for real, to see that the page holds still under the finger; the others fake the visual
 * viewport's numbers and read the bottom padding that results.
 */
import { useRef } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { useKeyboardRoom } from './use_keyboard_room';

function Page({ onTap }: { onTap: () => void }) {
  const page = useRef<HTMLDivElement>(null);
  const field = useRef<HTMLInputElement>(null);
  useKeyboardRoom(page, field);
  return (
    <div ref={page} style={{ height: 300, overflow: 'auto' }}>
      <input ref={field} aria-label="Name" />
      <div style={{ height: 1000 }} />
      <button type="button" onClick={onTap}>
        Birthday
      </button>
      <div style={{ height: 1000 }} />
    </div>
  );
}

afterEach(() => {
  vi.restoreAllMocks();
});

// The tap moves the focus to the button, which sets off `focusin` on the page. Scrolling back to
// the field then would pull the button away before its click.
test('a tap on a button far below the field that was typed in reaches it', async () => {
  const tap = vi.fn();
  await render(<Page onTap={tap} />);
  await screen.getByRole('textbox').click();
  await screen.getByRole('button').click();
  expect(tap).toHaveBeenCalledOnce();
});

// Each row has a scale, an `offsetTop` and the expected padding. The faked height times the scale
// is always `innerHeight - 200`, so 200 px are covered. An offset of 150 leaves 50, but counts for
// nothing at scale 2.
test.each([
  ['the keyboard lies over the page', 1, 0, 200],
  ['an iPhone has pushed the page up for it', 1, 150, 50],
  ['the user looks closer', 2, 150, 200],
])('the page ends above the keyboard when %s', async (_, scale, offsetTop, room) => {
  const viewport = window.visualViewport as VisualViewport;
  const { container } = await render(<Page onTap={() => {}} />);
  vi.spyOn(viewport, 'height', 'get').mockReturnValue((innerHeight - 200) / scale);
  vi.spyOn(viewport, 'scale', 'get').mockReturnValue(scale);
  viewport.dispatchEvent(new Event('resize'));
  // Changes after the resize, so only the scroll event can bring it into the padding.
  vi.spyOn(viewport, 'offsetTop', 'get').mockReturnValue(offsetTop);
  viewport.dispatchEvent(new Event('scroll'));
  expect(container.firstElementChild).toHaveStyle({ paddingBottom: `${room}px` });
});
