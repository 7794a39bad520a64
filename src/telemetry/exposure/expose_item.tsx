import { Fragment, type FragmentInstance, type ReactNode, useEffect, useRef } from 'react';
import { useExposeChecker } from './expose_checker';
import type { ExposeItemSettings } from './expose_controller';

interface ExposeItemProps<Data> extends ExposeItemSettings<Data> {
  /** One element, which is measured. */
  children: ReactNode;
}

/**
 * An item of a list that hears when it comes into view and when it leaves it. It does so by the
 * callbacks, and with the data, that it was first rendered with.
 */
export function ExposeItem<Data>({ children, ...settings }: ExposeItemProps<Data>) {
  const { id } = settings;
  const checker = useExposeChecker();
  const view = useRef<FragmentInstance>(null);
  // With each rendering, since the checker may have forgotten the item.
  useEffect(() => {
    if (view.current) checker?.add(settings as ExposeItemSettings, view.current);
  });
  useEffect(() => () => checker?.remove(id), [checker, id]);
  return <Fragment ref={view}>{children}</Fragment>;
}
