import type { MouseEvent, ReactNode } from 'react';

interface TapAreaProps {
  onTap: () => void;
  children: ReactNode;
}

/** Takes the taps on what it holds, except those on a control or another tap area in there. */
export function TapArea({ onTap, children }: TapAreaProps) {
  const tap = ({ target, currentTarget }: MouseEvent) => {
    const innermost = (target as Element).closest('[data-tap-area], button, a, input, textarea');
    if (innermost === currentTarget) onTap();
  };
  return (
    // biome-ignore lint/a11y: as a button it would hide the buttons in it from assistive technology
    <div data-tap-area onClick={tap}>
      {children}
    </div>
  );
}
