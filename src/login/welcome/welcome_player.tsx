import { useEffect, useState } from 'react';
import { device } from '../../platform/device';
import { lifecycle } from '../../platform/lifecycle';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { useRoute } from '../../toolkit/navigator/use_route';
import { useChanges } from '../../toolkit/use_changes';
import { VideoManager } from '../../video/video_manager';
import type { VideoSource } from '../../video/video_source';
import { VideoShellWidget } from '../../video/views/video_shell_widget';
import { copyFileToLocal } from './copy_file_to_local';
import styles from './welcome_video.module.css';

const asset = 'assets/welcome.mp4';

/** Plays while its page is in front, once to the end, and then stays on the last picture. */
export function WelcomePlayer() {
  const route = useRoute();
  const isOnTop = useChanges(appNavigator, () => appNavigator.top === route);
  const isAppInFront = useChanges(lifecycle, () => lifecycle.state === 'resumed');
  const [manager, setManager] = useState<VideoManager>();
  const [isOver, setOver] = useState(false);

  useEffect(() => {
    const use = new AbortController();
    const start = async () => {
      const source = await findSource();
      if (use.signal.aborted) return;
      const manager = new VideoManager(source, {
        videoEventListener: ({ eventId }) => eventId === 'onComplete' && setOver(true),
      });
      use.signal.addEventListener('abort', () => manager.destroy());
      manager.startPlay();
      setManager(manager);
    };
    // Without the clip there is still the picture.
    start().catch((error) => console.info(`No welcome video: ${error}`));
    return () => use.abort();
  }, []);

  useEffect(() => {
    if (!manager || isOver) return;
    if (isOnTop && isAppInFront) manager.controller.play();
    else manager.controller.pause();
  }, [manager, isOver, isOnTop, isAppInFront]);

  if (!manager) return null;
  return (
    <div className={styles.player}>
      <VideoShellWidget
        videoManager={manager}
        color="white"
        completeBuilder={null}
        errorBuilder={null}
      />
    </div>
  );
}

/** The player of an Android phone takes only files. */
async function findSource(): Promise<VideoSource> {
  const inlineFit = { alignment: { x: 0, y: -1 }, aspectRatio: -1, sizeFactor: -0.5 };
  if (!device.isAndroid) {
    return { dataSourceType: 'asset', url: asset, package: 'user', inlineFit };
  }
  const url = await copyFileToLocal(asset, 'user', 'welcome.mp4');
  return { dataSourceType: 'file', url, inlineFit };
}
