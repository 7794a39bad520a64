import {
  type CSSProperties,
  memo,
  type ReactNode,
  useEffect,
  useEffectEvent,
  useMemo,
  useRef,
  useState,
} from 'react';
import { followHolds } from './follow_holds';
import styles from './sortable_grid_view.module.css';
import { type DropTarget, isIn, type Point, TileDrag } from './tile_drag';
import { type Blocks, useNearBlocks } from './use_near_blocks';

interface SortableGridViewProps<Item extends object> {
  /** The owner's list. What the user drags to another place gets that place in it. */
  dataList: Item[];
  /** Only so many items are there for the user. */
  shownCount?: number;
  itemBuilder: (item: Item, index: number) => ReactNode;
  /** Comes after the items, and always stays there. */
  lastTile?: ReactNode;
  onDragStart: () => void;
  /** The list has its new order, or the item of that index was dropped on the `DeleteArea`. */
  onDragCompleted: (deletedIndex?: number) => void;
  /** All is as it was before. */
  onDragCancel: () => void;
}

const columns = 3;
const gap = 5;
const rowsPerBlock = 3;
const blockSize = columns * rowsPerBlock;

/** Square tiles, three in a row. The user holds one, drags it, and sees the order that it would give. */
export function SortableGridView<Item extends object>({
  dataList,
  shownCount = dataList.length,
  itemBuilder,
  lastTile,
  onDragStart,
  onDragCompleted,
  onDragCancel,
}: SortableGridViewProps<Item>) {
  const grid = useRef<HTMLDivElement>(null);
  const [move, setMove] = useState<Move>();
  const rowCount = Math.ceil((shownCount + (lastTile ? 1 : 0)) / columns);
  const blockCount = Math.ceil(rowCount / rowsPerBlock);
  const near = useNearBlocks(grid, blockCount);

  const begin = useEffectEvent((touched: Element, x: number, y: number) => {
    const tile = touched.closest<HTMLElement>('[data-index]');
    const from = Number(tile?.dataset.index);
    const item = dataList[from];
    if (!tile || !item) return undefined;
    const items = [...dataList];
    onDragStart();
    setMove({ from, to: from });
    return new TileDrag(tile, {
      content: itemBuilder(item, from),
      start: { x, y },
      findPlace(point) {
        const place = grid.current ? findPlace(grid.current, point) : -1;
        return place >= 0 && place < shownCount && place !== from ? place : undefined;
      },
      onTarget: (target) => setMove({ from, to: typeof target === 'number' ? target : from }),
      onEnd: (target) => end(items, from, target),
    });
  });

  const end = useEffectEvent((items: readonly Item[], from: number, target: DropTarget) => {
    setMove(undefined);
    // Meanwhile a late answer may have brought other items.
    const isSame =
      items.length === dataList.length && items.every((item, index) => item === dataList[index]);
    if (!isSame || target === undefined) {
      onDragCancel();
    } else if (target === 'deleteArea') {
      onDragCompleted(from);
    } else {
      dataList.splice(target, 0, ...dataList.splice(from, 1));
      onDragCompleted();
    }
  });

  useEffect(() => (grid.current ? followHolds(grid.current, begin) : undefined), []);

  const buildTile = (index: number) => {
    const item = dataList[index];
    const place = findNewPlace(index, move);
    const isHeld = index === move?.from;
    return item && <Tile key={getKey(item)} {...{ item, index, place, isHeld, itemBuilder }} />;
  };

  return (
    <div ref={grid} className={styles.grid} style={{ '--rows': rowCount } as CSSProperties}>
      <BlockPlaces count={blockCount} />
      {findIndexes(near, shownCount, move?.from).map(buildTile)}
      {lastTile && (
        <div className={styles.tile} style={getPosition(shownCount)}>
          {lastTile}
        </div>
      )}
    </div>
  );
}

/** Tell where the blocks are, also of those that aren't drawn. */
const BlockPlaces = memo(function BlockPlaces({ count }: { count: number }) {
  return (
    <div className={styles.blocks}>
      {Array.from({ length: count }, (_, block) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a block is known by its place
        <div key={block} className={styles.block} data-block={block} />
      ))}
    </div>
  );
});

interface TileProps<Item> {
  item: Item;
  index: number;
  place: number;
  /** Its copy is under the finger. */
  isHeld: boolean;
  itemBuilder: (item: Item, index: number) => ReactNode;
}

/** A drag over a long grid moves many tiles at once, but leaves what is on them. */
const Tile = memo(function Tile({ item, index, place, isHeld, itemBuilder }: TileProps<unknown>) {
  const content = useMemo(() => itemBuilder(item, index), [itemBuilder, item, index]);
  return (
    <div
      className={styles.tile}
      style={getPosition(place)}
      data-index={index}
      data-held={isHeld || undefined}
    >
      {content}
    </div>
  );
}) as <Item>(props: TileProps<Item>) => ReactNode;

/**
 * The items near what the user sees, with one more at each end that may give way to there. The held
 * one stays, and its element isn't moved among the others: it would lose its finger.
 */
function findIndexes({ first, last }: Blocks, count: number, held = -1) {
  const indexes = new Set(held < 0 ? [] : [held]);
  const end = last < first ? 0 : Math.min((last + 1) * blockSize + 1, count);
  for (let index = Math.max(first * blockSize - 1, 0); index < end; index++) indexes.add(index);
  return [...indexes].sort((a, b) => a - b);
}

/** An item is shown at another place, and those between the two give way. */
interface Move {
  readonly from: number;
  readonly to: number;
}

function findNewPlace(index: number, move: Move | undefined) {
  if (!move) return index;
  const { from, to } = move;
  if (index === from) return to;
  if (from < index && index <= to) return index - 1;
  if (to <= index && index < from) return index + 1;
  return index;
}

/** The place at a point of the screen, or -1. Half of a gap belongs to each tile beside it. */
function findPlace(grid: HTMLElement, point: Point) {
  const box = grid.getBoundingClientRect();
  if (!isIn(box, point)) return -1;
  const distance = (box.width + gap) / columns;
  const column = Math.floor((point.x - box.left + gap / 2) / distance);
  const row = Math.floor((point.y - box.top + gap / 2) / distance);
  return row * columns + column;
}

const getPosition = (place: number) =>
  ({ '--column': place % columns, '--row': Math.floor(place / columns) }) as CSSProperties;

const keys = new WeakMap<object, number>();
let lastKey = 0;

/** Items are told apart by identity alone. */
function getKey(item: object) {
  const key = keys.get(item) ?? ++lastKey;
  keys.set(item, key);
  return key;
}
