/*
 * Puts two progress views of the backup queue in one row; the bar stands at 0.6 and takes the
 * width that the other leaves.
 */
import { LineProgress } from '../backup/queue_page/line_progress';
import { UploadingProgress } from '../backup/queue_page/uploading_progress';
import { Sample, Samples } from './sample';
import styles from './state_samples.module.css';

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
    </Samples>
  );
}
