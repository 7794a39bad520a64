/*
 * Shows the widgets of the album page side by side, with made-up children and backup states
 * instead of a real scan. Only the two progress numbers live in React state: the buttons set them
 * and UploadAni draws them. The rows of children are built from constants, each state being a few
 * fields laid over idle. To show a further state, an entry in states is enough.
 */
import { useState } from 'react';
import { KidsRow } from '../album/kids/kids_row';
import type { BackupState } from '../album/kids/use_backup_state';
import { FloatBtn } from '../backup/publish/float_btn';
import { ScanGuide } from '../backup/publish/scan_guide';
import { FamilyItem, KidItem } from '../family/family_item';
import { MomentQueueActiveState, SwitchCode } from '../moments/queue/queue_state';
import { ManualScanFinishAnim } from '../ui/badges/manual_scan_finish_anim';
import { ScanCircularProgress } from '../ui/badges/scan_circular_progress';
import { UploadAni } from '../ui/badges/upload_ani';
import { Actions, Sample, Samples } from './sample';
import styles from './state_samples.module.css';

/**
 * Months count from zero, so the indexes 0, 1 and 2 give birthdays on 14 January, 14 March and 14
 * May 2024.
 */
const kids = ['果果', '小核桃', '安娜贝尔'].map((nickname, index) =>
  KidItem.of({ kidId: String(index), nickname, bornedDate: Date.UTC(2024, 2 * index, 14) }),
);
/**
 * The resting state that the samples start from. It has no queueState, so a sample shows a queue
 * only if it names one.
 */
const idle: BackupState = {
  isScanRunning: false,
  scanPercent: 0,
  hasPendingResult: false,
};
/**
 * Each entry holds just what differs from idle. Its label also becomes the React key and part of
 * the sample's name, so labels must stay distinct.
 */
const states: Record<string, Partial<BackupState>> = {
  扫描中: { isScanRunning: true, scanPercent: 37 },
  备份中: { queueState: MomentQueueActiveState.processing },
  失败: { queueState: MomentQueueActiveState.waitFailConfirm },
  暂停: { queueState: SwitchCode.mobileNetwork },
  待确认: { hasPendingResult: true },
};
const ignore = () => {};
const uncle = FamilyItem.of({ familyId: 'sample', groupType: 'friend' });

export function AlbumSamples() {
  // Both numbers share one state, so a button changes them in a single update.
  const [[scanProgress, uploadProgress], setProgress] = useState([37, 0]);
  return (
    <Samples title="相册首页">
      <Sample name="UploadAni, ManualScanFinishAnim, ScanCircularProgress">
        <div className={styles.row}>
          <UploadAni scanProgress={scanProgress} uploadProgress={uploadProgress} />
          <ManualScanFinishAnim />
          <ScanCircularProgress />
          <ScanCircularProgress size={16} />
        </div>
      </Sample>
      <Actions
        actions={{
          // The four buttons follow a backup from start to end: 37 and 0, 100 and 0, 100 and 1,
          // 100 and 100. Each sets both numbers, so they work in any order.
          扫描: () => setProgress([37, 0]),
          扫描结束: () => setProgress([100, 0]),
          备份: () => setProgress([100, 1]),
          备份结束: () => setProgress([100, 100]),
        }}
      />
      {Object.entries(states).map(([name, state]) => {
        // The later spread wins; the other way round, idle would reset isScanRunning to false in
        // the scanning sample.
        const backupState = { ...idle, ...state };
        // Every state is drawn for one child and for all three. The lengths 1 and 3 differ, so
        // they can serve as keys.
        return (
          <Sample key={name} name={`FeedsKids: ${name}`} height={140}>
            <div className={styles.row} style={{ height: '100%', padding: 0, gap: 0 }}>
              {[kids.slice(0, 1), kids].map((some) => (
                <KidsRow
                  key={some.length}
                  tabType="Normal"
                  kids={some}
                  hasNews
                  backupState={backupState}
                  onUploaded={ignore}
                />
              ))}
            </div>
          </Sample>
        );
      })}
      {[idle, { ...idle, hasPendingResult: true }].map((backupState) => (
        <Sample key={String(backupState.hasPendingResult)} name="FeedsKids: Big" height={140}>
          <KidsRow
            tabType="Big"
            kids={kids}
            hasNews={false}
            backupState={backupState}
            onUploaded={ignore}
          />
        </Sample>
      ))}
      <Sample name="FloatBtn, ScanGuide">
        <div className={styles.row}>
          <FloatBtn family={uncle} />
          <ScanGuide guide={{ type: 'fisttime' }} onClick={ignore} />
          <ScanGuide guide={{ type: 'addscan' }} onClick={ignore} />
        </div>
      </Sample>
    </Samples>
  );
}
