import type { ReactNode } from 'react';
import styles from './grid_image.module.css';

interface GridImageProps {
  /** Draws one cell. The last is that of the last item, which may be beyond those that show. */
  itemBuilder: (index: number, columnCount: number, isLast: boolean) => ReactNode;
  itemCount: number;
  /** Between the rows. */
  mainAxisSpacing: number;
  /** Between the columns. */
  crossAxisSpacing: number;
  /** The most columns there may be. */
  columnCount: number;
  /** The size of a cell in CSS, which can follow the screen: "calc((100vw - 42px) / 3)". */
  itemWidth: string;
  /** The most rows there may be, unless all items show. */
  maxRowCount: number;
  expand: boolean;
  /** Has so many columns, however many items there are. */
  crossAxisCount?: number;
}

/**
 * Square cells side by side, smaller ones where there is less room. Its size is known before any
 * picture is there.
 */
export function GridImage({
  itemBuilder,
  itemCount,
  mainAxisSpacing,
  crossAxisSpacing,
  itemWidth,
  maxRowCount,
  expand,
  ...props
}: GridImageProps) {
  const columns = props.crossAxisCount ?? countColumns(itemCount, props.columnCount);
  const shown = expand ? itemCount : Math.min(itemCount, maxRowCount * columns);
  if (shown === 0) return null;
  return (
    <div
      className={styles.grid}
      style={{
        gap: `${mainAxisSpacing}px ${crossAxisSpacing}px`,
        gridTemplateColumns: `repeat(${columns}, minmax(0, ${itemWidth}))`,
      }}
    >
      {Array.from({ length: shown }, (_, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a cell is known by its place
        <div key={index} className={styles.cell}>
          {itemBuilder(index, columns, index === itemCount - 1)}
        </div>
      ))}
    </div>
  );
}

/** Of at most so many columns. Four items make a square. */
export function countColumns(itemCount: number, columnCount: number) {
  if (itemCount === 4) return 2;
  return itemCount > 4 ? columnCount : itemCount;
}
