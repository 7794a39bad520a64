import { useEffect, useState } from 'react';
import { MomentManager } from '../engine/moment_manager';
import styles from './retry_status.module.css';

interface RetryStatusProps {
  familyId: string;
  momentId: string;
}

/** Says on a moment's card that its backup has failed, and tries again. */
export function RetryStatus({ familyId, momentId }: RetryStatusProps) {
  const [status, setStatus] = useState(() =>
    hasFailed(familyId, momentId) ? 'failed' : undefined,
  );

  useEffect(
    () =>
      MomentManager.momentNotifier.subscribe(({ code, data }) => {
        if (code !== 15 || data.momentItem.momentId !== momentId) return;
        setStatus(data.upload_success ? undefined : 'failed');
      }),
    [momentId],
  );

  const retry = () => {
    setStatus('retrying');
    MomentManager.retryMomentItem(familyId, momentId);
  };

  if (status === 'retrying') return <span className={styles.retrying}>重新备份中</span>;
  if (!status) return null;
  return (
    <button type="button" className={styles.failed} onClick={retry}>
      备份失败，点击重试
    </button>
  );
}

/** A card may come into view long after that. */
function hasFailed(familyId: string, momentId: string) {
  const moment = MomentManager.findMomentItem(familyId, momentId);
  return moment && MomentManager.momentQueueModel.getMomentItemUploadState(moment) === -1;
}
