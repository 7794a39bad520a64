import { type ReactNode, useLayoutEffect, useState } from 'react';
import { useRoute } from '../../toolkit/navigator/use_route';

interface PathItemProps<Item> {
  /** As the path has it. */
  json: string | undefined;
  read: (json: unknown) => Item;
  children: (item: Item) => ReactNode;
}

/** A page about something that its path holds as JSON. Where that can't be read, the page closes. */
export function PathItem<Item extends object>({ json = '', read, children }: PathItemProps<Item>) {
  const route = useRoute();
  const [item] = useState(() => {
    try {
      return read(JSON.parse(json));
    } catch (error) {
      console.info(error);
      return undefined;
    }
  });
  useLayoutEffect(() => {
    if (!item) route.close();
  }, [item, route]);
  return item && children(item);
}
