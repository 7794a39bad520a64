import type { ReactNode } from 'react';
import { countColumns } from '../../feed/cards/grid_image';
import type { MomentItem } from '../../moments/media/moment_item';
import { TextureMediaProvider } from '../../moments/media/texture_media_provider';
import { TextureImage } from '../../ui/texture_image/texture_image';
import { LazyBox } from './lazy_box';
import { MediaRemainCount } from './media_remain_count';
import styles from './moment_grid.module.css';
import { VideoBottomDuration } from './video_bottom_duration';

interface MomentGridProps {
  momentItem?: MomentItem;
  /** Shows all medias. Otherwise there are three rows at most. */
  expand: boolean;
  /** Has so many columns, however many medias there are. */
  crossAxisCount?: number;
  /** Draws what lies on a tile. It can be placed anywhere on it. */
  maskBuilder?: (index: number, columnCount: number, isLast: boolean) => ReactNode;
}

/** So many tiles show when not all do. The last one tells how many more there are. */
const tileLimit = 9;

/** So many rows come and go together. */
const rowsPerBlock = 10;

/** The photos and videos of a moment as the phone has them, as wide as there is room. */
export function MomentGrid({ momentItem, expand, crossAxisCount, maskBuilder }: MomentGridProps) {
  const medias = momentItem?.medias ?? [];
  const columns = crossAxisCount ?? countColumns(medias.length, 3);
  const shown = expand ? medias : medias.slice(0, 3 * columns);
  const blockSize = columns * rowsPerBlock;
  const localSize = getTileSize(columns);

  const buildTile = (index: number) => {
    const media = medias[index];
    const hasMore = !expand && index === tileLimit - 1 && medias.length > tileLimit;
    return (
      <div key={index} className={styles.tile}>
        <TextureImage
          provider={new TextureMediaProvider(media, undefined, { localSize })}
          fit="cover"
        />
        {hasMore && <MediaRemainCount count={medias.length - tileLimit} showAll={false} />}
        {media?.isVideo && !hasMore && <VideoBottomDuration duration={media.duration ?? 0} />}
        {maskBuilder?.(index, columns, index === medias.length - 1)}
      </div>
    );
  };

  if (shown.length === 0) return null;
  return (
    <div className={styles.blocks}>
      {Array.from({ length: Math.ceil(shown.length / blockSize) }, (_, block) => {
        const first = block * blockSize;
        const count = Math.min(blockSize, shown.length - first);
        const rows = Math.ceil(count / columns);
        return (
          <LazyBox
            // biome-ignore lint/suspicious/noArrayIndexKey: a block is known by its place
            key={block}
            height={`calc((100% + 5px) * ${rows / columns} - 5px)`}
            build={() => (
              <div
                className={styles.block}
                style={{ gridTemplateColumns: `repeat(${columns}, 1fr)` }}
              >
                {Array.from({ length: count }, (_, place) => buildTile(first + place))}
              </div>
            )}
          />
        );
      })}
    </div>
  );
}

/** How wide a picture is drawn, in pixels. */
function getTileSize(columns: number) {
  if (columns === 1) return 1000;
  return columns === 2 ? 800 : 400;
}
