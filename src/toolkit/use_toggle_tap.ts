import { type MouseEvent, useRef } from 'react';

/** How soon the second tap of a double tap follows the first one, in milliseconds. */
const doubleTapTime = 400;

/**
 * For a button such as a like, which one tap switches on and the next one off: the second tap of a double
 * tap doesn't take back what the first one has done.
 */
export function useToggleTap(isOn = false, onTap = () => {}) {
  const last = useRef({ time: Number.NEGATIVE_INFINITY, isOn });
  return ({ timeStamp: time }: MouseEvent) => {
    const isSecond = time - last.current.time < doubleTapTime && isOn !== last.current.isOn;
    if (isSecond) return;
    last.current = { time, isOn };
    onTap();
  };
}
