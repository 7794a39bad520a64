/*
 * Turns items into entries one below the other, and wraps each only in what its callbacks call
 * for: a tap area inside, an exposure item outside. The list itself keeps no state between
 * renderings; what an entry holds lives on through its key.
 */
import type { ReactNode } from 'react';
import type { ExposeItemInfo } from '../../telemetry/exposure/expose_controller';
import { ExposeItem } from '../../telemetry/exposure/expose_item';
import styles from './extend_list_view_builder.module.css';
import { TapArea } from './tap_area';

export interface ExtendListViewConfig<Item> {
  readonly itemBuilder: (item: Item, index: number, items: readonly Item[]) => ReactNode;
  /** Tells items apart wherever they stand. Without it they are known by their place. */
  readonly itemIdBuilder?: (item: Item, index: number) => string;
  readonly onItemAppear?: (item: Item, info: ExposeItemInfo<number>, index: number) => void;
  readonly onItemDisappear?: (item: Item, info: ExposeItemInfo<number>, index: number) => void;
  readonly onItemTap?: (item: Item, index: number) => void;
}

interface ExtendListViewBuilderProps<Item> extends ExtendListViewConfig<Item> {
  /**
   * Undefined counts as an empty list, and both draw nothing, not even the surrounding element.
   */
  items: readonly Item[] | undefined;
}

/** Items one below the other, in a page that scrolls. */
export function ExtendListViewBuilder<Item>({
  items = [],
  itemBuilder,
  itemIdBuilder = (_item, index) => `${index}`,
  ...callbacks
}: ExtendListViewBuilderProps<Item>) {
  if (items.length === 0) return null;
  // Begins at zero in each rendering, so the same items in the same order get the same keys.
  const counts = new Map<string, number>();
  const entries = items.map((item, index) => {
    const id = itemIdBuilder(item, index);
    // The same item can stand in a list twice.
    const count = (counts.get(id) ?? 0) + 1;
    counts.set(id, count);
    // The ids a, b, a give the keys "1 a", "1 b" and "2 a". With the id alone two siblings would
    // share a key, and React could mix up their state.
    return (
      <Entry key={`${count} ${id}`} id={id} item={item} index={index} {...callbacks}>
        {itemBuilder(item, index, items)}
      </Entry>
    );
  });
  return <div className={styles.list}>{entries}</div>;
}

interface EntryProps<Item>
  extends Pick<ExtendListViewConfig<Item>, 'onItemAppear' | 'onItemDisappear' | 'onItemTap'> {
  id: string;
  item: Item;
  index: number;
  children: ReactNode;
}

function Entry<Item>(props: EntryProps<Item>) {
  const { id, item, index, onItemAppear, onItemDisappear, onItemTap, children } = props;
  // Without a handler there is no tap area, so a tap here still counts for an entry around this
  // list.
  const entry = onItemTap ? (
    <TapArea onTap={() => onItemTap(item, index)}>{children}</TapArea>
  ) : (
    children
  );
  // Whether there are callbacks decides the shape of the tree. When they come or go between
  // renderings, React builds the content anew and its state is lost.
  if (!onItemAppear && !onItemDisappear) return entry;
  return (
    <ExposeItem
      id={id}
      data={index}
      onAppear={(info) => onItemAppear?.(item, info, index)}
      onDisappear={(info) => onItemDisappear?.(item, info, index)}
    >
      {entry}
    </ExposeItem>
  );
}
