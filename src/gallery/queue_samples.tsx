import { LineProgress } from '../backup/queue_page/line_progress';
import { MomentQueuePage } from '../backup/queue_page/moment_queue_page';
import { UploadingProgress } from '../backup/queue_page/uploading_progress';
import { appNavigator } from '../toolkit/navigator/app_navigator';
import { getNativePage } from '../toolkit/navigator/transitions';
import { Actions, Sample, Samples } from './sample';
import styles from './state_samples.module.css';

const openRun = () =>
  appNavigator.push({ transition: getNativePage(), view: () => <MomentQueuePage /> });

export function QueueSamples() {
  return (
    <Samples title="备份队列">
      <Sample name="UploadingProgress, LineProgress">
        <div className={styles.row}>
          <UploadingProgress />
          <div style={{ flex: 1, marginLeft: 16 }}>
            <LineProgress progress={0.6} />
          </div>
        </div>
      </Sample>
      <Actions actions={{ 当前备份任务情况: openRun }} />
    </Samples>
  );
}
