import { type MouseEvent, useRef } from 'react';

/** How soon the second tap of a double tap follows the first one, in milliseconds. */
export const doubleTapTime = 400;

/**
 * For a button such as a like, which one tap switches on and the next one off: taps that follow each other
 * like those of a double tap don't take back what the first one has done.
 */
export function useToggleTap(isOn = false, onTap = () => {}) {
  const last = useRef({ time: Number.NEGATIVE_INFINITY, isOn });
  return ({ timeStamp: time }: MouseEvent) => {
    const isRepeated = time - last.current.time < doubleTapTime && isOn !== last.current.isOn;
    last.current = { time, isOn: isRepeated ? last.current.isOn : isOn };
    if (!isRepeated) onTap();
  };
}
