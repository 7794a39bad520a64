import { useLayoutEffect, useRef, useState } from 'react';
import { useLightBars } from '../../interactions/viewer/use_light_bars';
import type { MediaItem } from '../../moments/media/media_item';
import { MediaProvider } from '../../moments/media/media_provider';
import { useBackGuard } from '../../toolkit/navigator/use_back_guard';
import { useRoute } from '../../toolkit/navigator/use_route';
import { followFingers } from '../../toolkit/pan_zoom/follow_fingers';
import { useChanges } from '../../toolkit/use_changes';
import { useSingleRun } from '../../toolkit/use_single_run';
import { assetUrl } from '../../ui/asset_url';
import { showLoadingDialog } from '../../ui/dialog/loading_dialog';
import { Spinner } from '../../ui/page_states/spinner';
import { Toast } from '../../ui/toast/toast';
import { BackButton } from '../../ui/widgets/back_button';
import styles from './avatar_crop_widget.module.css';
import { PhotoCrop } from './photo_crop';

interface AvatarCropWidgetProps {
  media: MediaItem;
  onCloseCropWidget: () => void;
  /** Gets the square as PNG. Gives whether the page may close. */
  onConfirmCropWidget: (png: Uint8Array<ArrayBuffer>) => Promise<boolean>;
}

/** How long the user waits for the new picture to be everywhere, in milliseconds. */
const doneTime = 3000;

/** A photo below a square, in which the user moves and zooms it. */
export function AvatarCropWidget({
  media,
  onCloseCropWidget,
  onConfirmCropWidget,
}: AvatarCropWidgetProps) {
  const route = useRoute();
  const viewRef = useRef<HTMLDivElement>(null);
  const [crop] = useState(() => new PhotoCrop());
  const [photo] = useState(() => new MediaProvider({ mediaItem: media, isOrigin: true }));
  const src = useChanges(photo, () => photo.src);
  const hasFailed = useChanges(photo, () => photo.hasFailed);
  const [isReady, setReady] = useState(false);
  useLightBars(false);
  useBackGuard(() => {
    onCloseCropWidget();
    return false;
  });

  useLayoutEffect(() => {
    const use = new AbortController();
    if (viewRef.current) followFingers(viewRef.current, crop, use.signal);
    return () => use.abort();
  }, [crop]);

  const [confirm] = useSingleRun(async () => {
    const dialog = showLoadingDialog('正在保存头像');
    const isTaken = await crop
      .cut()
      .then(onConfirmCropWidget)
      .catch((error) => console.info(error));
    if (isTaken) await new Promise((resolve) => setTimeout(resolve, doneTime));
    dialog.close();
    if (isTaken) route.close();
    else Toast.show('修改失败');
  });

  return (
    <div className={styles.page}>
      <div ref={viewRef} className={styles.view}>
        <div ref={crop.attach} className={styles.sheet}>
          {src && (
            <img
              className={styles.photo}
              src={src}
              // Or the host's photos could not be cut.
              crossOrigin="anonymous"
              alt="所选照片"
              draggable={false}
              onLoad={() => setReady(true)}
            />
          )}
        </div>
        <img
          className={styles.mask}
          src={assetUrl('assets/avatar_crop_layer.png', 'jux_usercenter')}
          alt=""
        />
      </div>
      {!isReady && (
        <p className={styles.state}>
          {hasFailed ? '无法读取这张照片' : <Spinner size={24} strokeWidth={4} color="white" />}
        </p>
      )}
      <header className={styles.bar}>
        <BackButton color="var(--white)" onTap={onCloseCropWidget} />
        <button type="button" className={styles.confirm} disabled={!isReady} onClick={confirm}>
          确定
        </button>
      </header>
    </div>
  );
}
