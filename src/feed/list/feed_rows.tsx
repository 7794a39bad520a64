import { useVirtualizer } from '@tanstack/react-virtual';
import { memo, useCallback, useEffect, useLayoutEffect, useRef } from 'react';
import { useChanges } from '../../toolkit/use_changes';
import type { BaseItem } from '../base_item';
import type { CardController } from './card_controller';
import { CardFactory } from './card_factory';
import type { FeedListState } from './feed_list_state';
import styles from './feed_rows.module.css';
import type { AnyListConfig } from './list_config';
import { groupRows } from './row_groups';
import { useKeptPlace } from './use_kept_place';

/** About the height of a card, for those that nobody has seen yet. */
const usualHeight = 400;

interface FeedRowsProps {
  list: FeedListState;
  config: AnyListConfig;
  items: readonly BaseItem[];
  scroller: HTMLElement;
  /** How far below the scroller's top the rows begin. */
  top: number;
}

/** The cards of a list. Only those in sight are there, and a few around them. */
export function FeedRows({ list, config, items, scroller, top }: FeedRowsProps) {
  const { store, cardController } = list;
  const isAtTop = useChanges(store, () => store.state.isAtTop);
  const view = useRef<HTMLDivElement>(null);
  const virtualizer = useVirtualizer({
    count: items.length,
    getItemKey: useCallback((index: number) => items[index]?.id ?? index, [items]),
    getScrollElement: () => scroller,
    estimateSize: () => usualHeight,
    measureElement: getHeight,
    scrollMargin: top,
    overscan: 2,
    // New rows on top come into sight there. Elsewhere what is being read stays in its place.
    anchorTo: isAtTop ? 'start' : 'end',
    // Whoever is at the end doesn't stick to it.
    scrollEndThreshold: Number.NEGATIVE_INFINITY,
  });
  const rows = virtualizer.getVirtualItems();
  useKeptPlace(virtualizer, scroller, items, isAtTop);

  useEffect(() => {
    const fade = () => fadePushedHeaders(scroller, view.current);
    scroller.addEventListener('scroll', fade, { passive: true });
    return () => scroller.removeEventListener('scroll', fade);
  }, [scroller]);
  useLayoutEffect(() => fadePushedHeaders(scroller, view.current));

  const { stickyHeader2Builder = undefined, stickyHeaderSize = { height: 0 } } =
    'stickyHeader2Builder' in config ? config : {};
  return (
    <div ref={view} className={styles.list} style={{ height: virtualizer.getTotalSize() }}>
      <div style={{ paddingTop: (rows[0]?.start ?? top) - top }}>
        {groupRows(rows, items, stickyHeader2Builder).map(({ key, header, rows }) => (
          <section key={key} className={styles.group}>
            {header && (
              <div className={styles.header} style={stickyHeaderSize}>
                <div>{header}</div>
              </div>
            )}
            <div className={styles.rows}>
              {rows.map(({ row: { key, index }, isFirst }) => (
                <Row
                  key={key}
                  item={items[index] as BaseItem}
                  previous={items[index - 1]}
                  next={items[index + 1]}
                  index={index}
                  space={isFirst ? stickyHeaderSize.height : 0}
                  config={config}
                  cardController={cardController}
                  measure={virtualizer.measureElement}
                />
              ))}
            </div>
          </section>
        ))}
      </div>
    </div>
  );
}

interface RowProps {
  item: BaseItem;
  previous: BaseItem | undefined;
  next: BaseItem | undefined;
  index: number;
  /** For a header above the row. */
  space: number;
  config: AnyListConfig;
  cardController: CardController;
  measure: (row: HTMLElement | null) => void;
}

const Row = memo(function Row(props: RowProps) {
  const { item, previous, next, index, space, config, cardController, measure } = props;
  return (
    <div ref={measure} data-index={index} style={{ paddingTop: space }}>
      {CardFactory.createBaseCard(item, item.styleType, index, previous, next, cardController)}
      {next && config.separatorBuilder?.(index, item, previous, next)}
    </div>
  );
});

/** With the parts of pixels, or the rows would shift as others above them come and go. */
function getHeight(element: Element) {
  return Number.parseFloat(getComputedStyle(element).height) || 0;
}

/** Makes a header pale that the next one pushes away. */
function fadePushedHeaders(scroller: HTMLElement, list: HTMLElement | null) {
  const { top } = scroller.getBoundingClientRect();
  for (const header of list?.querySelectorAll(`.${styles.header}`) ?? []) {
    const { bottom, height } = header.getBoundingClientRect();
    const rest = bottom - top;
    const [content] = header.children as HTMLCollectionOf<HTMLElement>;
    if (!content) continue;
    content.style.opacity = rest < height ? String(Math.abs(rest - height / 2) / (2 * height)) : '';
  }
}
