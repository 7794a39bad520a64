import { type RefObject, useEffect } from 'react';
import type { Launcher } from './components/launcher';

/** The state of the entry that lies ahead of the phone's own in the browser's history. */
const ahead = 'ahead';

/**
 * Makes the browser's back the phone's back key while the phone shows none. That needs an entry to
 * go back from, which is added after a tap: browsers pass over what a page adds by itself.
 */
export function useBrowserBack(launcher: Launcher, keys: RefObject<HTMLElement | null>) {
  useEffect(() => {
    const hasKeys = () => Boolean(keys.current?.offsetHeight);
    const addEntry = () => {
      if (hasKeys() || !navigator.userActivation.hasBeenActive) return;
      if (history.state !== ahead) history.pushState(ahead, '');
    };
    const follow = ({ state }: PopStateEvent) => {
      if (state === ahead) return;
      // From the home screen it leads out of the phone.
      if (hasKeys() || launcher.isHome) {
        history.back();
      } else {
        // Adding another entry would take another tap.
        history.forward();
        launcher.goBack();
      }
    };
    const stopHearing = launcher.taps.subscribe(addEntry);
    addEventListener('click', addEntry);
    addEventListener('resize', addEntry);
    addEventListener('popstate', follow);
    return () => {
      stopHearing();
      removeEventListener('click', addEntry);
      removeEventListener('resize', addEntry);
      removeEventListener('popstate', follow);
    };
  }, [launcher, keys]);
}
