import { type ReactNode, useEffect, useState } from 'react';

interface DelayWidgetProps {
  /** In milliseconds, from when the view first shows. */
  delay: number;
  children: ReactNode;
}

/** Holds something back that would only flash up if all goes fast. */
export function DelayWidget({ delay, children }: DelayWidgetProps) {
  const [isShown, setShown] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setShown(true), delay);
    return () => clearTimeout(timer);
  }, [delay]);
  return isShown && children;
}
