import { useRef } from 'react';
import { expect, test, vi } from 'vitest';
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

test('a tap on a button far below the field that was typed in reaches it', async () => {
  const tap = vi.fn();
  await render(<Page onTap={tap} />);
  await screen.getByRole('textbox').click();
  await screen.getByRole('button').click();
  expect(tap).toHaveBeenCalledOnce();
});
