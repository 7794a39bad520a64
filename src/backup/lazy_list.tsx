import { useVirtualizer } from '@tanstack/react-virtual';
import { type ReactNode, useCallback, useEffect, useEffectEvent, useRef } from 'react';
import styles from './lazy_list.module.css';

interface LazyListProps<Item> {
  items: readonly Item[];
  /** Tells items apart wherever they stand. */
  getKey: (item: Item) => string | number;
  /** About the height of an item that nobody has seen yet. */
  estimateHeight: (item: Item) => number;
  itemBuilder: (item: Item) => ReactNode;
  /** Asked whenever there are other items: whether to scroll to the last one. */
  canFollow?: () => boolean;
}

/** Items one below the other, which scroll. Only those in sight are there, and a few around them. */
export function LazyList<Item>({
  items,
  getKey,
  estimateHeight,
  itemBuilder,
  canFollow,
}: LazyListProps<Item>) {
  const scroller = useRef<HTMLDivElement>(null);
  const virtualizer = useVirtualizer({
    count: items.length,
    getScrollElement: () => scroller.current,
    // biome-ignore lint/correctness/useExhaustiveDependencies: a key depends on nothing but its item
    getItemKey: useCallback((index: number) => getKey(items[index] as Item), [items]),
    estimateSize: (index) => estimateHeight(items[index] as Item),
    overscan: 2,
  });

  const follow = useEffectEvent(() => {
    if (canFollow?.()) virtualizer.scrollToEnd({ behavior: 'smooth' });
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: it follows the items
  useEffect(() => follow(), [items]);

  const rows = virtualizer.getVirtualItems();
  return (
    <div ref={scroller} className={styles.scroller}>
      <div style={{ height: virtualizer.getTotalSize() }}>
        <div style={{ paddingTop: rows[0]?.start }}>
          {rows.map(({ key, index }) => (
            <div key={key} ref={virtualizer.measureElement} data-index={index}>
              {itemBuilder(items[index] as Item)}
            </div>
          ))}
        </div>
      </div>
    </div>
  );
}
