/*
 * Draws one scanned media as a row with its number, picture, verdict and key facts, and opens a
 * dialog with the details on a tap. `ItemResult` is the entry: it leaves the verdict to
 * `ResultIcon` and the text to `describe`, and calls `showDetail` when tapped. All of them read
 * the same statistics item and change nothing in it.
 */
import { TextureMediaProvider } from '../../moments/media/texture_media_provider';
import { DateUtil } from '../../shell/utils/date_util';
import { toValueText } from '../../shell/utils/value_text';
import { DialogPanel } from '../../ui/dialog/dialog_panel';
import { showZQDialog } from '../../ui/dialog/show_zq_dialog';
import { AssetIcon } from '../../ui/icons/asset_icon';
import { JUXIcons } from '../../ui/icons/jux_icon';
import { TextureImage } from '../../ui/texture_image/texture_image';
import type { MediaStatisticsItem } from '../stats/media_statistics_item';
import styles from './item_result.module.css';

const timeIcon = { asset: 'assets/time.svg', package: 'scan_detect' };
const rightIcon = { asset: 'assets/upload/right.svg', package: 'scan_detect' };

interface ItemResultProps {
  item: MediaStatisticsItem;
  index: number;
}

/** What a scan has made of one media. A tap tells more. */
export function ItemResult({ item, index }: ItemResultProps) {
  return (
    <button type="button" className={styles.item} onClick={() => showDetail(item)}>
      <span className={styles.row}>
        <strong className={styles.number}>{index + 1}</strong>
        <TextureImage
          provider={new TextureMediaProvider(item.mediaItem, undefined, { localSize: 400 })}
          width={250}
          height={250}
          fit="contain"
        />
        <ResultIcon item={item} />
      </span>
      <span className={styles.info}>{describe(item)}</span>
    </button>
  );
}

function ResultIcon({ item: { method, isBaby } }: { item: MediaStatisticsItem }) {
  // Has to come before the check of `isBaby`: an item passed on by this method shows the clock,
  // even if it also counts as a baby. The text is compared literally, so it must match what the
  // statistics store.
  if (method === '3秒传递') return <AssetIcon item={timeIcon} color="green" />;
  if (isBaby) return <AssetIcon item={rightIcon} color="green" />;
  return <AssetIcon item={JUXIcons.close} color="var(--red)" />;
}

/**
 * Shortens the path and rounds the probability for display: `/storage/emulated/0/DCIM/a.jpg`
 * becomes `DCIM/a.jpg`, and 0.98765 becomes `0.988`. `dateAdded` goes to `Date` as it is, so a
 * number there has to be in milliseconds.
 */
function describe({ path, dateAdded, method, isBaby, prob }: MediaStatisticsItem) {
  return [
    `路径: ${path.replaceAll('/storage/emulated/0/', '')}`,
    `时间: ${DateUtil.toLocalText(new Date(dateAdded))}`,
    `方式: ${method}, 是否宝贝:${isBaby}, 识别率: ${prob.toFixed(3)}`,
  ].join('\n');
}

function showDetail(item: MediaStatisticsItem) {
  // The costs are kept in seconds and shown as whole milliseconds: 0.1234 becomes 123. The order
  // of the names must match the order of the array.
  const [cost, decodeCost, totalCost] = [item.kpxCost, item.kpxDecodeCost, item.kpxTotalCost].map(
    (seconds) => Math.round(seconds * 1000),
  );
  showZQDialog({
    child: (
      <DialogPanel label="识别详情" className={styles.detail}>
        <p>{`MediaItem信息:\n${toValueText(item.mediaItem.toJson())}`}</p>
        <hr />
        <p>
          {`算法耗时=${cost}毫秒\n解码耗时=${decodeCost}\n毫秒总耗时=${totalCost}毫秒\n原始分辨率=${item.mediaResolution}\n解码分辨率=${item.kpxResolution}`}
        </p>
        <hr />
        <p>{`算法详情:\n${item.detectDetail}`}</p>
      </DialogPanel>
    ),
  });
}
