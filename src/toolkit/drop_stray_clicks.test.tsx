import { expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { dropStrayClicks } from './drop_stray_clicks';

test('after a drag only its own element is clicked', async () => {
  dropStrayClicks();
  const tap = vi.fn();
  await render(
    <main>
      <button type="button" onClick={tap}>
        关闭
      </button>
    </main>,
  );
  const view = screen.getByRole('main').element();
  const button = screen.getByRole('button').element() as HTMLElement;
  const send = (target: Element, type: string) =>
    target.dispatchEvent(new MouseEvent(type, { bubbles: true, detail: 1 }));

  send(button, 'pointerdown');
  send(view, 'gotpointercapture');
  send(button, 'click');
  expect(tap).not.toHaveBeenCalled();
  // By a key.
  button.click();
  expect(tap).toHaveBeenCalledTimes(1);

  // As a finger taps.
  send(button, 'pointerdown');
  send(button, 'gotpointercapture');
  send(button, 'click');
  expect(tap).toHaveBeenCalledTimes(2);
});
