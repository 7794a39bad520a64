import type { ReactNode } from 'react';
import { useChanges } from '../../toolkit/use_changes';
import { ConfirmDialog } from '../../ui/dialog/confirm_dialog';
import { showZQDialog } from '../../ui/dialog/show_zq_dialog';
import { AssetIcon } from '../../ui/icons/asset_icon';
import { LineProgress } from './line_progress';
import { SmartScan } from './smart_scan';
import styles from './status_header.module.css';
import { StatusRow } from './status_row';
import type { UploadQueue } from './upload_queue';
import type { UploadStatus } from './upload_status';
import { UploadingProgress } from './uploading_progress';

interface QueueProps {
  queue: UploadQueue;
}

/** What the backup is doing, how far it is, and what the user can do about it. */
export function StatusHeader({ queue }: QueueProps) {
  const status = useChanges(queue, () => queue.status);
  const hasProgress = status !== 'NOCONTENT' && status !== 'UPLOADCOMPLETE';
  return (
    <section className={styles.header} data-complete={status === 'UPLOADCOMPLETE' || undefined}>
      <Status queue={queue} status={status} />
      {hasProgress && <Progress queue={queue} />}
    </section>
  );
}

function Progress({ queue }: QueueProps) {
  const progress = useChanges(queue, () => queue.progress);
  return <LineProgress progress={progress / 100} />;
}

function Status({ queue, status }: QueueProps & { status: UploadStatus }) {
  switch (status) {
    case 'NOCONTENT':
      return null;
    case 'SCANING':
      return <SmartScan />;
    case 'PROCESSING':
      return <StatusRow icon={<UploadingProgress />} title="正在备份中..." />;
    case 'PAUSE':
      return (
        <StatusRow icon={<Mark name="stop" />} title="等待WiFi..." text="未连接WiFi，备份暂停">
          <Action onTap={() => askForMobileNetwork(queue)}>流量备份</Action>
          <StopButton queue={queue} />
        </StatusRow>
      );
    case 'DISCONNECT':
      return (
        <StatusRow
          icon={<Mark name="stop" />}
          title="等待网络连接..."
          text="未连接网络，备份暂停"
        />
      );
    case 'SCANDETECT':
      return (
        <StatusRow icon={<Mark name="stop" />} title="等待备份中.." text="备份暂停">
          <StopButton queue={queue} />
        </StatusRow>
      );
    case 'WAITFAILCONFIRM':
      return <Failure queue={queue} />;
    case 'UPLOADCOMPLETE':
      return <Result queue={queue} />;
  }
}

function Failure({ queue }: QueueProps) {
  const count = useChanges(queue, () => queue.failedCount);
  return (
    <StatusRow icon={<Mark name="wrong" />} title="网络错误..." text={`${count}条记录备份失败`}>
      <Action color="#f44336" onTap={() => queue.retryAll()}>
        重试
      </Action>
      <StopButton queue={queue} />
    </StatusRow>
  );
}

function Result({ queue }: QueueProps) {
  const { momentCount, photoCount, videoCount } = useChanges(queue, () => queue.result);
  if (momentCount === 0) return null;
  const videos = videoCount > 0 ? `｜${videoCount}个视频` : '';
  return (
    <StatusRow
      icon={<Mark name="right" />}
      title={`${momentCount}条记录已备份 `}
      text={`其中有${photoCount}张照片${videos}`}
    />
  );
}

const markColors = { stop: '#2276f2', wrong: '#f44336', right: 'var(--green)' };

function Mark({ name }: { name: keyof typeof markColors }) {
  const item = { asset: `assets/upload/${name}.svg`, package: 'scan_detect' };
  return (
    <span className={styles.mark} style={{ background: markColors[name] }}>
      <AssetIcon item={item} width={16} height={16} color="var(--white)" />
    </span>
  );
}

interface ActionProps {
  color?: string;
  onTap: () => void;
  children: ReactNode;
}

function Action({ color, onTap, children }: ActionProps) {
  return (
    <button type="button" className={styles.action} style={{ color }} onClick={onTap}>
      {children}
    </button>
  );
}

const closeIcon = { asset: 'assets/close.svg', package: 'vog_invitation' };

function StopButton({ queue }: QueueProps) {
  const ask = () =>
    showZQDialog({
      child: (
        <ConfirmDialog
          title="是否停止备份这些文件？"
          desc="未备份的记录会从相册中删除，手机里的照片不受影响"
          onClickConfirm={() => void queue.stop()}
        />
      ),
    });
  return (
    <button type="button" className={styles.stop} aria-label="停止备份" onClick={ask}>
      <AssetIcon item={closeIcon} width={16} height={16} color="var(--emphasis40)" />
    </button>
  );
}

function askForMobileNetwork(queue: UploadQueue) {
  showZQDialog({
    child: (
      <ConfirmDialog
        desc="确定使用流量备份？"
        confirmText="流量备份"
        onClickConfirm={() => queue.allowMobileNetwork()}
      />
    ),
  });
}
