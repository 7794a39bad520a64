/*
 * Feeds made-up pointer events to `followFingers` and checks how many fingers it counts.
 */
import { expect, test } from 'vitest';
import { followFingers } from './follow_fingers';

test('a finger whose end nobody has told does not count with the next one', () => {
  const view = document.createElement('div');
  const counts: number[] = [];
  const listener = {
    hold() {},
    begin() {},
    move: ({ fingers }: { fingers: number }) => counts.push(fingers),
    end() {},
    zoom() {},
  };
  followFingers(view, listener, new AbortController().signal);
  // The browser knows no pointers with these ids and would throw.
  view.setPointerCapture = () => {};
  const tell = (type: string, pointerId: number, clientX: number) =>
    view.dispatchEvent(
      new PointerEvent(type, { pointerId, clientX, isPrimary: true, button: 0, buttons: 1 }),
    );
  tell('pointerdown', 1, 0);
  tell('pointerdown', 2, 0);
  tell('pointermove', 2, 20);
  // The move to 20 passes the slop of 10 and only begins the drag; this one is reported.
  tell('pointermove', 2, 40);
  expect(counts).toEqual([1]);
});
