/*
 * Sends a pointer down and then one more event to an element with the `useLongPress` handlers,
 * lets the faked time run out and counts the long presses.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { render } from 'vitest-browser-react';
import { useLongPress } from './use_long_press';

beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }));
afterEach(() => void vi.useRealTimers());

/**
 * The events must bubble, since React listens at the root of its tree.
 */
const finger = (type: string, clientX = 50, init: PointerEventInit = {}) =>
  new PointerEvent(type, { bubbles: true, isPrimary: true, clientX, clientY: 50, ...init });

function Target({ onLongPress }: { onLongPress: () => void }) {
  return <div {...useLongPress(onLongPress)} />;
}

// The finger lands at x = 50. Moving to 55 stays within the slack of 10, while 65 is 15 away and
// ends the press. React makes `onPointerLeave` out of `pointerout`.
test.each([
  ['rests, not quite still', [finger('pointermove', 55)], 1],
  ['moves on', [finger('pointermove', 65)], 0],
  ['leaves at once', [finger('pointerout', 200)], 0],
  ['is lifted', [finger('pointerup')], 0],
  ['scrolls', [finger('pointercancel')], 0],
  ['gets company', [finger('pointerdown', 90, { isPrimary: false })], 0],
])('a finger that %s', async (_, events, presses) => {
  const onLongPress = vi.fn();
  const { container } = await render(<Target onLongPress={onLongPress} />);
  const target = container.firstElementChild;
  target?.dispatchEvent(finger('pointerdown'));
  for (const event of events) target?.dispatchEvent(event);
  // Well past `pressTime`, so a timer that was not cleared has fired.
  vi.advanceTimersByTime(1000);
  expect(onLongPress).toHaveBeenCalledTimes(presses);
});
