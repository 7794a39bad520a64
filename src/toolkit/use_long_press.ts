import { type MouseEvent, type PointerEvent, useEffect, useRef } from 'react';

/** How long a finger rests until that is more than a tap, in milliseconds. */
export const pressTime = 500;

/** A finger never rests wholly still. */
const slack = 10;

/** Handlers for an element on which a finger may rest. The tap with which that ends doesn't count. */
export function useLongPress(onLongPress = () => {}) {
  const timer = useRef<number>(undefined);
  const start = useRef({ x: 0, y: 0 });
  const isLong = useRef(false);

  const end = () => clearTimeout(timer.current);
  useEffect(() => () => clearTimeout(timer.current), []);

  return {
    onPointerDown({ isPrimary, button, clientX: x, clientY: y }: PointerEvent) {
      end();
      isLong.current = false;
      if (!isPrimary || button !== 0) return;
      start.current = { x, y };
      timer.current = window.setTimeout(() => {
        isLong.current = true;
        onLongPress();
      }, pressTime);
    },
    onPointerMove({ clientX, clientY }: PointerEvent) {
      const { x, y } = start.current;
      if (Math.hypot(clientX - x, clientY - y) > slack) end();
    },
    onPointerUp: end,
    // A fast mouse is gone before it has moved on here.
    onPointerLeave: end,
    onPointerCancel: end,
    onClickCapture(event: MouseEvent) {
      if (isLong.current) event.stopPropagation();
      isLong.current = false;
    },
  };
}
