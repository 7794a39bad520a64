import { useCallback, useEffect, useEffectEvent, useState } from 'react';
import type { MediaItem } from '../../moments/media/media_item';
import { RouteAwareUserTrackWidget } from '../../telemetry/page_track/route_aware_user_track_widget';
import { useBackGuard } from '../../toolkit/navigator/use_back_guard';
import { useRoute } from '../../toolkit/navigator/use_route';
import { useChanges } from '../../toolkit/use_changes';
import { GalleryGrid } from '../media_loading/gallery_grid';
import { MediaPickerFrame } from '../media_loading/media_picker_frame';
import { useGalleryMedias } from '../media_loading/use_gallery_medias';
import { FilePicker, type FilePickerOptions } from './file_picker';
import { FilePickerItem } from './file_picker_item';
import styles from './file_picker_page.module.css';
import { openPickerViewer } from './open_picker_viewer';

/** All photos and videos of the phone. The user picks some of them by hand. */
export function FilePickerPage(props: FilePickerOptions) {
  const route = useRoute();
  const gallery = useGalleryMedias();
  const total = useChanges(gallery, () => gallery.state.total);
  const [picker] = useState(() => new FilePicker(route, props));
  const count = useChanges(picker, () => picker.count);
  const [message, setMessage] = useState<Message>();
  useBackGuard(() => {
    picker.cancel();
    return false;
  });

  const buildItem = useCallback(
    (media: MediaItem, index: number) => (
      <FilePickerItem
        picker={picker}
        media={media}
        index={index}
        onTap={() => openPickerViewer(picker, gallery, index)}
        say={(text) => setMessage({ text })}
      />
    ),
    [picker, gallery],
  );

  return (
    <RouteAwareUserTrackWidget delegate={picker.stat.delegate}>
      <MediaPickerFrame title={`所有文件(${total})`} onCancel={() => picker.cancel()}>
        <footer className={styles.bar}>
          <button
            type="button"
            className={styles.complete}
            data-empty={count === 0 || undefined}
            onClick={() => picker.complete()}
          >
            {picker.completeTitle}
          </button>
        </footer>
        <main className={styles.medias}>
          <GalleryGrid gallery={gallery} itemBuilder={buildItem} />
          {message && <SnackBar message={message} onEnd={() => setMessage(undefined)} />}
        </main>
      </MediaPickerFrame>
    </RouteAwareUserTrackWidget>
  );
}

interface Message {
  readonly text: string;
}

/** Says something for three seconds. */
function SnackBar({ message, onEnd }: { message: Message; onEnd: () => void }) {
  const end = useEffectEvent(onEnd);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each message has its own time
  useEffect(() => {
    const timer = setTimeout(() => end(), 3000);
    return () => clearTimeout(timer);
  }, [message]);
  return (
    <p role="alert" className={styles.message}>
      {message.text}
    </p>
  );
}
