import { type PointerEvent, useEffectEvent, useId, useLayoutEffect, useRef } from 'react';
import styles from './wheel.module.css';

interface WheelProps {
  /** Stands behind each number, and names the wheel. */
  unit: string;
  first: number;
  last: number;
  /** The number that stood in the middle when the wheel last came to rest. */
  value: number;
}

/** Numbers to turn through: a list that scrolls from row to row, also with the keys. */
export function Wheel({ unit, first, last, value }: WheelProps) {
  const id = useId();
  const wheel = useRef<HTMLDivElement>(null);
  const start = useEffectEvent(() => turn(wheel.current, value - first, 'instant'));
  useLayoutEffect(() => start(), []);

  /** Where a mouse has taken hold of the wheel. A finger scrolls it by itself. */
  const hold = useRef<{ y: number; row: number }>(null);

  const takeHold = ({ pointerType, clientY, currentTarget }: PointerEvent) => {
    hold.current = pointerType === 'mouse' ? { y: clientY, row: getRow(currentTarget) } : null;
  };

  const pull = ({ buttons, clientY, pointerId, currentTarget }: PointerEvent) => {
    if (!hold.current || buttons === 0) return;
    const rows = Math.round((hold.current.y - clientY) / getRowHeight(currentTarget));
    if (rows === 0 && !currentTarget.hasPointerCapture(pointerId)) return;
    // From here on it is no click on the row under it.
    currentTarget.setPointerCapture(pointerId);
    turn(currentTarget, hold.current.row + rows);
  };

  const numbers = Array.from({ length: last - first + 1 }, (_, row) => first + row);
  return (
    <div
      ref={wheel}
      className={styles.wheel}
      role="listbox"
      aria-label={unit}
      aria-activedescendant={id + value}
      tabIndex={0}
      onPointerDown={takeHold}
      onPointerMove={pull}
    >
      {numbers.map((number, row) => (
        // biome-ignore lint/a11y: the wheel has the focus and the keys
        <div
          key={number}
          id={id + number}
          className={styles.row}
          role="option"
          aria-selected={number === value}
          onClick={() => turn(wheel.current, row)}
        >
          {number}
          {unit}
        </div>
      ))}
    </div>
  );
}

/** The row in the middle, counted from 0. */
export function getRow(wheel: Element) {
  return Math.round(wheel.scrollTop / getRowHeight(wheel));
}

function turn(wheel: Element | null, row: number, behavior?: ScrollBehavior) {
  wheel?.scrollTo({ top: row * getRowHeight(wheel), behavior });
}

function getRowHeight({ firstElementChild: row }: Element) {
  return row?.getBoundingClientRect().height ?? 0;
}
