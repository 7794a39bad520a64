import { useEffect, useRef, useState } from 'react';

/** Counts seconds down to 0. There are none before the first start. */
export function useCountdown(seconds: number) {
  const [secondsLeft, setSecondsLeft] = useState<number>();
  const timer = useRef(0);
  useEffect(() => () => clearInterval(timer.current), []);

  const start = () => {
    const end = Date.now() + seconds * 1000;
    clearInterval(timer.current);
    timer.current = window.setInterval(() => {
      // Who leaves the app to read the message may stop the ticks, but not the time.
      const left = Math.max(0, Math.round((end - Date.now()) / 1000));
      if (left === 0) clearInterval(timer.current);
      setSecondsLeft(left);
    }, 1000);
    setSecondsLeft(seconds);
  };
  return { secondsLeft, start };
}
