import { AssetIcon } from '../../ui/icons/asset_icon';
import styles from './media_remain_count.module.css';

interface MediaRemainCountProps {
  count: number;
  /** Whether it says that a tap shows them all. */
  showAll?: boolean;
}

/** Lies on the last tile of a grid that has more medias than tiles. */
export function MediaRemainCount({ count, showAll = true }: MediaRemainCountProps) {
  return (
    <span className={styles.cover}>
      <span className={styles.count}>
        {count}
        <AssetIcon item={addIcon} width={12} height={12} color="var(--white)" />
      </span>
      {showAll && '查看全部'}
    </span>
  );
}

const addIcon = { asset: 'assets/add.svg', package: 'scan_detect' };
