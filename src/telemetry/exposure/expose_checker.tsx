import {
  createContext,
  type ReactNode,
  useContext,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useState,
} from 'react';
import { type ScrollNotification, scrollNotifications } from '../../toolkit/scroll_notifications';
import { ExposeController, type ExposeSettings } from './expose_controller';

const ExposeContext = createContext<ExposeController | undefined>(undefined);

/** Knows which items are in view in the list that a view lies in, if somebody checks it. */
export function useExposeChecker() {
  return useContext(ExposeContext);
}

interface ExposeCheckerProps extends Partial<ExposeSettings> {
  viewport: ExposeSettings['viewport'];
  /** For those who have to forget what has been in view. */
  controller?: ExposeController;
  /** When to check, as something in the viewport scrolls. */
  detectScrollType?: readonly ScrollNotification['type'][];
  children: ReactNode;
}

/** Tells the `ExposeItem`s of a list when they come into view and when they leave it. */
export function ExposeChecker({
  viewport,
  ratio = 0.5,
  disappearRatio = 0,
  initialCheck = true,
  repeat = false,
  controller: givenController,
  detectScrollType = ['end'],
  children,
}: ExposeCheckerProps) {
  const [ownController] = useState(() => new ExposeController());
  const controller = givenController ?? ownController;
  // Items come in effects, so they find the settings of this very rendering.
  useLayoutEffect(() => {
    controller.settings = { viewport, ratio, disappearRatio, initialCheck, repeat };
  }, [controller, viewport, ratio, disappearRatio, initialCheck, repeat]);
  useEffect(() => () => controller.reset(), [controller]);

  const follow = useEffectEvent(({ type, scroller }: ScrollNotification) => {
    if (detectScrollType.includes(type) && viewport.current?.contains(scroller)) controller.check();
  });
  useEffect(() => scrollNotifications.subscribe((notification) => follow(notification)), []);

  return <ExposeContext value={controller}>{children}</ExposeContext>;
}
