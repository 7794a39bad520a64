import { afterEach, beforeEach, expect, test } from 'vitest';
import { cdp, page as screen } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { keepTaps } from './keep_taps';

const session = cdp() as unknown as { send(method: string, args: object): Promise<void> };

beforeEach(() => session.send('Emulation.setTouchEmulationEnabled', { enabled: true }));
afterEach(() => session.send('Emulation.setTouchEmulationEnabled', { enabled: false }));

/** The tests run in a frame that may be drawn smaller. The time is in seconds since the epoch. */
function touch(type: string, point?: readonly [x: number, y: number], timestamp?: number) {
  const frame = window.frameElement?.getBoundingClientRect() ?? new DOMRect(0, 0, innerWidth);
  const scale = frame.width / innerWidth;
  const touchPoints = point
    ? [{ x: frame.x + point[0] * scale, y: frame.y + point[1] * scale }]
    : [];
  return session.send('Input.dispatchTouchEvent', { type, touchPoints, timestamp });
}

async function tap(name: string) {
  const { x, y } = screen.getByRole('button', { name }).element().getBoundingClientRect();
  await touch('touchStart', [x + 5, y + 5]);
  await touch('touchEnd');
}

test('a button takes the tap that stops a list, unless it lies in that list', async () => {
  keepTaps();
  const clicks: string[] = [];
  await render(
    <>
      <div data-testid="list" style={{ height: 500, overflow: 'auto' }}>
        <div style={{ height: 100_000 }}>
          <button
            type="button"
            style={{ position: 'sticky', top: 0 }}
            onClick={({ isTrusted }) => clicks.push(isTrusted ? '赞' : 'not by the browser')}
          >
            赞
          </button>
        </div>
      </div>
      <button type="button" onClick={() => clicks.push('发布')}>
        发布
      </button>
    </>,
  );
  const list = screen.getByTestId('list').element();

  const start = Date.now() / 1000;
  await touch('touchStart', [100, 450], start);
  for (const step of [1, 2, 3, 4]) {
    await touch('touchMove', [100, 450 - step * 80], start + step * 0.016);
  }
  await touch('touchEnd', undefined, start + 0.064);
  // Further than the finger went.
  await expect.poll(() => list.scrollTop).toBeGreaterThan(320);
  await tap('发布');
  await expect.poll(() => clicks).toEqual(['发布']);

  // For the browser the list rests now, and it gives these taps a click of its own.
  list.dispatchEvent(new Event('scroll'));
  await tap('发布');
  // Tabs scroll with their pages.
  list.dispatchEvent(new Event('scroll'));
  screen.getByRole('button', { name: '发布' }).element().dispatchEvent(new Event('scroll'));
  await tap('赞');
  await expect.poll(() => clicks).toEqual(['发布', '发布', '赞']);
});
