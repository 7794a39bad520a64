import { useLayoutEffect } from 'react';
import { lifecycle } from '../../platform/lifecycle';
import { systemBars } from '../../platform/system_bars';

/** Has the phone write its bars in white as long as the viewer is there, or hide the upper one. */
export function useLightBars(isHidden: boolean) {
  useLayoutEffect(() => {
    const before = systemBars.style ?? 'dark';
    const set = () => {
      systemBars.setStyle('light');
      if (isHidden) systemBars.setVisible(['bottom']);
    };
    set();
    const unsubscribe = lifecycle.subscribe((state) => state === 'resumed' && set());
    return () => {
      unsubscribe();
      systemBars.setStyle(before);
      if (isHidden) systemBars.setVisible(['top', 'bottom']);
    };
  }, [isHidden]);
}
