/*
 * Turns the state of a gallery into a spinner, an error with a retry, nothing at all, or a
 * scrolling grid. The grid is virtualized by rows: the number of columns follows from the number
 * of medias, and row heights are computed, not measured. A row that mounts reports its last place
 * to the gallery, which loads another batch when too few medias lie ahead. That batch arrives as a
 * new state with a longer list and so adds rows.
 */
import { useVirtualizer } from '@tanstack/react-virtual';
import { memo, type ReactNode, useEffect, useRef } from 'react';
import { countColumns, GridImage } from '../../feed/cards/grid_image';
import type { MediaItem } from '../../moments/media/media_item';
import { useChanges } from '../../toolkit/use_changes';
import { ErrorTipWidget } from '../../ui/page_states/error_tip_widget';
import { VogLoadingWidget } from '../../ui/page_states/vog_loading';
import styles from './gallery_grid.module.css';
import type { GalleryMedias } from './gallery_medias';

interface GalleryGridProps {
  gallery: GalleryMedias;
  /** Draws one cell. Another function draws all of them anew. */
  itemBuilder: (media: MediaItem, index: number) => ReactNode;
}

/** Between the cells, in both directions. */
const gap = 2;

/** The phone's photos and videos side by side, or why there are none. */
export function GalleryGrid({ gallery, itemBuilder }: GalleryGridProps) {
  // The status stays ready while later batches load or fail, so the spinner and the error take the
  // grid's place only after a call of load().
  const { status, medias } = useChanges(gallery, () => gallery.state);
  if (status === 'loading') return <VogLoadingWidget size={24} strokeWidth={4} />;
  if (status === 'failed') {
    return (
      <ErrorTipWidget
        errorIcon="assets/images/moment_list/media_wrong.svg"
        centerTips="无法读取相册"
        showBtn
        onTap={() => void gallery.load()}
      />
    );
  }
  return medias.length > 0 && <Rows {...{ gallery, medias, itemBuilder }} />;
}

interface RowsProps extends GalleryGridProps {
  medias: readonly MediaItem[];
}

/** Only the rows in sight are there, and a few around them. */
function Rows({ gallery, medias, itemBuilder }: RowsProps) {
  const scroller = useRef<HTMLDivElement>(null);
  const columns = countColumns(medias.length, 4);
  const virtualizer = useVirtualizer({
    count: Math.ceil(medias.length / columns),
    getScrollElement: () => scroller.current,
    estimateSize: () => getRowHeight(scroller.current?.clientWidth ?? innerWidth, columns),
    overscan: 3,
  });

  // The virtualizer keeps the heights it has once estimated. Without this, rows would keep their
  // old height and offset when the window gets another width.
  useEffect(() => {
    const measure = () => virtualizer.measure();
    addEventListener('resize', measure);
    return () => removeEventListener('resize', measure);
  }, [virtualizer]);

  const rows = virtualizer.getVirtualItems();
  return (
    <div ref={scroller} className={styles.scroller}>
      <div style={{ height: virtualizer.getTotalSize(), paddingTop: rows[0]?.start }}>
        {rows.map(({ key, index }) => (
          <Row key={key} first={index * columns} {...{ gallery, medias, columns, itemBuilder }} />
        ))}
      </div>
    </div>
  );
}

interface RowProps extends RowsProps {
  /** The place of its first media. */
  first: number;
  columns: number;
}

const Row = memo(function Row({ gallery, medias, itemBuilder, first, columns }: RowProps) {
  const row = medias.slice(first, first + columns);
  const last = first + row.length - 1;
  // Runs again when the end of the row moves, as when a new batch fills up a short last row. Rows
  // mounted out of sight report too, so loading starts a little earlier than the eye would need
  // it.
  useEffect(() => void gallery.showPlace(last), [gallery, last]);

  return (
    <div style={{ paddingBottom: gap }}>
      <GridImage
        itemBuilder={(place) => row[place] && itemBuilder(row[place], first + place)}
        itemCount={row.length}
        mainAxisSpacing={gap}
        crossAxisSpacing={gap}
        columnCount={columns}
        crossAxisCount={columns}
        itemWidth="25vw"
        maxRowCount={1}
        expand
      />
    </div>
  );
});

/** Cells are square and at most a quarter as wide as the screen. */
function getRowHeight(width: number, columns: number) {
  // At a width of 390, four columns give 392 / 4 - 2 = 96, less than the quarter of 97.5, so a row
  // takes 98 with its gap. Two columns would give 194, so the quarter wins and the row takes 99.5.
  return Math.min(width / 4, (width + gap) / columns - gap) + gap;
}
