import {
  MomentQueueActiveState,
  type QueueState,
  SwitchCode,
} from '../../moments/queue/queue_state';
import { assetUrl } from '../../ui/asset_url';
import { ManualScanFinishAnim } from '../../ui/badges/manual_scan_finish_anim';
import { UploadAni } from '../../ui/badges/upload_ani';
import styles from './backup_badge.module.css';
import type { BackupState } from './use_backup_state';

interface BackupBadgeProps {
  state: BackupState;
  onUploaded: () => void;
}

/** Lies on an avatar and tells what matters most of the family's scan and backup. */
export function BackupBadge({ state, onUploaded }: BackupBadgeProps) {
  const { isScanRunning, scanPercent, hasPendingResult, queueState } = state;
  if (hasPendingResult) {
    return (
      <span className={styles.result}>
        <ManualScanFinishAnim />
      </span>
    );
  }
  const trouble = troubles.get(queueState);
  if (trouble) {
    const src = assetUrl(`assets/upload/${trouble.picture}`, 'scan_detect');
    return <img className={styles.badge} src={src} alt={trouble.text} />;
  }
  const isUploading = queueState === MomentQueueActiveState.processing;
  const isFinished = queueState === MomentQueueActiveState.finished;
  if (!isScanRunning && !isUploading && (scanPercent !== 100 || isFinished)) return null;
  return (
    <span className={styles.badge}>
      <UploadAni
        scanProgress={isUploading ? 100 : scanPercent}
        uploadProgress={isUploading ? 1 : 0}
        callback={onUploaded}
      />
    </span>
  );
}

const paused = { picture: 'stop2.svg', text: '备份已暂停' };

const troubles = new Map<QueueState | undefined, typeof paused>([
  [MomentQueueActiveState.waitFailConfirm, { picture: 'wrong2.svg', text: '备份失败' }],
  [SwitchCode.mobileNetwork, paused],
  [SwitchCode.noNetwork, paused],
]);
