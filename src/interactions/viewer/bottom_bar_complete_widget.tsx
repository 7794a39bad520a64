import { useEffect, useState } from 'react';
import styles from './bottom_bar_complete_widget.module.css';
import { filePickerNotifier } from './file_picker_notifier';
import type { GalleryController } from './gallery_controller';

interface BottomBarCompleteWidgetProps {
  gallery: GalleryController;
  title: string;
  /** How many photos are chosen. */
  count: number;
  completeCallBack?: () => void;
}

/** Closes the viewer and goes on with the photos that are chosen. */
export function BottomBarCompleteWidget({
  gallery,
  title,
  count,
  completeCallBack,
}: BottomBarCompleteWidgetProps) {
  const [selection, setSelection] = useState({ title, total_count: count });
  useEffect(() => filePickerNotifier.subscribe(({ data }) => setSelection(data)), []);
  useEffect(() => setSelection({ title, total_count: count }), [title, count]);

  const complete = () => {
    gallery.close();
    completeCallBack?.();
  };

  return (
    <div className={styles.bar}>
      <button
        type="button"
        className={styles.button}
        disabled={selection.total_count <= 0}
        onClick={complete}
      >
        {selection.title}
      </button>
    </div>
  );
}
