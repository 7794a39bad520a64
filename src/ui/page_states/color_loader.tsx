import { useEffect, useState } from 'react';
import { Spinner } from './spinner';

interface ColorLoaderProps {
  size: number;
  strokeWidth: number;
  /** At least one. */
  colors: readonly string[];
  /** How long each of several colours stays, in milliseconds. */
  period?: number;
}

/** A spinner that goes through its colours. */
export function ColorLoader({ size, strokeWidth, colors, period }: ColorLoaderProps) {
  const count = colors.length;
  const [step, setStep] = useState(0);
  useEffect(() => console.info(count), [count]);

  useEffect(() => {
    if (count < 2 || !period) return;
    // The first colour makes way within the first period.
    const first = setTimeout(() => setStep(1), period / count);
    const next = setInterval(() => setStep((current) => current + 1), period);
    return () => {
      clearTimeout(first);
      clearInterval(next);
    };
  }, [count, period]);

  return <Spinner size={size} strokeWidth={strokeWidth} color={colors[step % count] ?? ''} />;
}
