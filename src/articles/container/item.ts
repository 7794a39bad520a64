import { createContext, use } from 'react';
import { ChangeNotifier } from '../../platform/change_notifier';

export type ItemStatus = 'loading';

/** What a detail page is about, for all of its sections. */
export class Item<Value> extends ChangeNotifier<void> {
  status: ItemStatus = 'loading';
  value?: Value;
}

export const ItemContext = createContext<Item<unknown> | undefined>(undefined);

/** The item of the detail page that a view lies in. */
export function useItem<Value>() {
  return use(ItemContext) as Item<Value> | undefined;
}
