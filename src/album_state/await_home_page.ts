import { pageNavigatorObserver } from '../shell/router/page_navigator_observer';

/** Before a family may go from the album: other pages can hold what the user is writing. */
export function awaitHomePage() {
  if (pageNavigatorObserver.getCurrRouterName() === '/') return;
  return new Promise<void>((resolve) => {
    const stop = pageNavigatorObserver.notifier.subscribe(({ data }) => {
      if (data.routeName !== '/') return;
      stop();
      resolve();
    });
  });
}
