import { useRef, useState } from 'react';

/**
 * For a button whose work takes time: gives the function to call on a tap, and whether the work still
 * runs. Until it has completed or failed, further taps do nothing.
 */
export function useSingleRun<Args extends unknown[]>(work: (...args: Args) => unknown) {
  const [isRunning, setRunning] = useState(false);
  /** Known at once: a second tap may come before React has rendered. */
  const isTaken = useRef(false);

  const run = async (...args: Args) => {
    if (isTaken.current) return;
    isTaken.current = true;
    setRunning(true);
    try {
      await work(...args);
    } finally {
      isTaken.current = false;
      setRunning(false);
    }
  };

  return [run, isRunning] as const;
}
