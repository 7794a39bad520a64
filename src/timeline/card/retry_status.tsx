import { useEffect, useState } from 'react';
import { MomentEvent, momentNotifier } from '../../moments/engine/moment_notifier';
import { findMomentItem, momentQueue } from '../../moments/engine/moment_stores';
import { MomentUploadState } from '../../moments/queue/queue_state';
import { loadCode } from '../../toolkit/load_code';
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
      momentNotifier.subscribe(({ code, data }) => {
        if (code !== MomentEvent.ON_MOMENT_UPLOAD_STATE) return;
        if (data.momentItem.momentId !== momentId) return;
        setStatus(data.upload_success ? undefined : 'failed');
      }),
    [momentId],
  );

  const retry = async () => {
    setStatus('retrying');
    // Few cards need the engine, which is big.
    const { MomentManager } = await loadCode(() => import('../../moments/engine/moment_manager'));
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
  const moment = findMomentItem(familyId, momentId);
  return moment && momentQueue.getMomentItemUploadState(moment) === MomentUploadState.failed;
}
