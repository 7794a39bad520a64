import { TimeUtils } from '../../shell/utils/time_utils';
import { AssetIcon } from '../../ui/icons/asset_icon';
import styles from './video_bottom_duration.module.css';

/** Tells on a video's tile how long it is, in milliseconds: not yet for 0, as while it is on its way. */
export function VideoBottomDuration({ duration }: { duration: number }) {
  return (
    <span className={styles.band}>
      <AssetIcon item={playIcon} width={12} height={12} />
      {duration !== 0 && TimeUtils.duration2String(duration)}
    </span>
  );
}

const playIcon = { asset: 'assets/play.svg', package: 'scan_detect' };
