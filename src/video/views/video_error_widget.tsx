import { JUXIcon, JUXIcons } from '../../ui/icons/jux_icon';
import styles from './end_views.module.css';
import { useVideoManager, useVideoState } from './use_video_manager';

/** Covers a video that can't play, and tries again. */
export function VideoErrorWidget() {
  const manager = useVideoManager();
  const { playerState, errorInfo } = useVideoState();
  const code = errorInfo?.type === 'vps' ? `(${errorInfo.code})` : '';
  // It is there from the start: once the network has gone, its icon can't be loaded any more.
  const visibility = playerState === 'error' ? undefined : 'hidden';
  const retry = () => {
    console.info('onError click');
    manager.retry();
  };
  return (
    <div className={styles.cover} style={{ visibility }}>
      <button type="button" className={styles.icon} aria-label="刷新重试" onClick={retry}>
        <JUXIcon item={JUXIcons.refresh} width={32} height={32} color="var(--jux-white)" />
      </button>
      {`播放出错，刷新重试${code}`}
    </div>
  );
}
