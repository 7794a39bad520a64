import { elementScroll, useVirtualizer } from '@tanstack/react-virtual';
import { type CSSProperties, memo, useEffect, useLayoutEffect, useMemo, useRef } from 'react';
import { shiftScroll } from '../../toolkit/scroll_shift';
import { useChanges } from '../../toolkit/use_changes';
import { JUXTheme } from '../../ui/theme/jux_theme';
import type { BaseItem } from '../base_item';
import type { CardController } from './card_controller';
import { CardFactory } from './card_factory';
import type { FeedListState } from './feed_list_state';
import styles from './feed_rows.module.css';
import type { AnyListConfig } from './list_config';
import { findGroups, groupRows } from './row_groups';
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
  /** The room that the scroller has below that. */
  room: number;
}

/** The cards of a list. Only those in sight are there, and a few around them. */
export function FeedRows({ list, config, scroller, top, room, ...props }: FeedRowsProps) {
  const { store, cardController } = list;
  const isAtTop = useChanges(store, () => store.state.isAtTop);
  const view = useRef<HTMLDivElement>(null);
  const { items, buildGroup } = useMemo(
    () => findGroups(config, props.items),
    [config, props.items],
  );
  const { lanes, gap, cell } = useMemo(() => getLayout(config, room), [config, room]);
  const headerSize = 'stickyHeaderSize' in config ? config.stickyHeaderSize : { height: 0 };

  const virtualizer = useVirtualizer({
    count: items.length,
    getItemKey: useItemKeys(items),
    getScrollElement: () => scroller,
    estimateSize: () => usualHeight,
    measureElement: getHeight,
    // It scrolls only to even out what has changed above.
    scrollToFn: (...move) => shiftScroll(scroller, () => elementScroll(...move)),
    scrollMargin: top,
    lanes,
    gap,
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

  const columns = Array.from({ length: lanes }, (_, lane) => ({
    lane,
    rows: rows.filter((row) => row.lane === lane),
  }));
  return (
    <div ref={view} className={styles.list} style={{ height: virtualizer.getTotalSize(), gap }}>
      {columns.map(({ lane, rows }) => (
        <div
          key={lane}
          className={styles.column}
          style={{ paddingTop: (rows[0]?.start ?? top) - top }}
        >
          {groupRows(rows, items, buildGroup).map(({ key, header, rows }) => (
            <section key={key} className={styles.group}>
              {header && (
                <div className={styles.header} style={headerSize}>
                  <div>{header}</div>
                </div>
              )}
              <div className={styles.rows} style={{ gap }}>
                {rows.map(({ row: { key, index }, isFirst }) => (
                  <Row
                    key={key}
                    item={items[index] as BaseItem}
                    previous={items[index - 1]}
                    next={items[index + 1]}
                    index={index}
                    space={isFirst ? headerSize.height : 0}
                    cell={cell}
                    config={config}
                    cardController={cardController}
                    measure={virtualizer.measureElement}
                  />
                ))}
              </div>
            </section>
          ))}
        </div>
      ))}
    </div>
  );
}

/**
 * Tells the rows apart. It stays the same function while the ids do: at another one the virtualizer goes
 * through all rows, and a like would take longer the longer the list is.
 */
function useItemKeys(items: readonly BaseItem[]) {
  const known = useRef({ items, getKey: createKeyGetter(items) });
  if (known.current.items !== items) {
    const { items: last, getKey } = known.current;
    known.current = { items, getKey: hasSameIds(items, last) ? getKey : createKeyGetter(items) };
  }
  return known.current.getKey;
}

const createKeyGetter = (items: readonly BaseItem[]) => (index: number) =>
  items[index]?.id ?? index;

/** Most are the same objects, and a callback for each would take ten times as long. */
function hasSameIds(items: readonly BaseItem[], others: readonly BaseItem[]) {
  if (items.length !== others.length) return false;
  for (let index = 0; index < items.length; index += 1) {
    if (items[index] !== others[index] && items[index]?.id !== others[index]?.id) return false;
  }
  return true;
}

interface Layout {
  readonly lanes: number;
  /** Between the cards, in both directions. */
  readonly gap: number;
  /** For cards whose height the list sets. */
  readonly cell?: CSSProperties;
}

/** How the cards of a list lie. */
function getLayout(config: AnyListConfig, room: number): Layout {
  if ('scrollDirection' in config) {
    const cell = { height: room, scrollSnapAlign: 'start', scrollSnapStop: 'always' } as const;
    return { lanes: 1, gap: 0, cell };
  }
  const { type, childAspectRatio = 0.5625 } = config;
  if (type === 'gridList') {
    return { lanes: 2, gap: JUXTheme.gridMargin, cell: { aspectRatio: childAspectRatio } };
  }
  return type === 'waterfallsFlowList' ? { lanes: 2, gap: 2 } : { lanes: 1, gap: 0 };
}

interface RowProps {
  item: BaseItem;
  previous: BaseItem | undefined;
  next: BaseItem | undefined;
  index: number;
  /** For a header above the row. */
  space: number | string;
  cell: CSSProperties | undefined;
  config: AnyListConfig;
  cardController: CardController;
  measure: (row: HTMLElement | null) => void;
}

const Row = memo(function Row(props: RowProps) {
  const { item, previous, next, index, space, cell, config, cardController, measure } = props;
  return (
    <div
      ref={measure}
      data-index={index}
      className={cell && styles.cell}
      style={{ ...cell, paddingTop: space }}
    >
      {CardFactory.createBaseCard(item, item.styleType, index, previous, next, cardController)}
      {next && !config.type && config.separatorBuilder?.(index, item, previous, next)}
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
    // It stays that far below the top.
    const cover = Number.parseFloat(getComputedStyle(header).top);
    const rest = bottom - top - cover;
    const [content] = header.children as HTMLCollectionOf<HTMLElement>;
    if (!content) continue;
    content.style.opacity = rest < height ? String(Math.abs(rest - height / 2) / (2 * height)) : '';
  }
}
