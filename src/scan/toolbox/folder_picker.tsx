/*
 * Opens a dialog that walks the phone's folders, beginning at `folders.external`, and hands the
 * chosen path to the caller's callback. The current path is the state that drives the rest: a
 * change of it clears the list, loads that folder and draws it anew. Tapping a name goes into the
 * folder, while the button beside it picks it and closes the dialog. Leaving the dialog without
 * picking calls nothing here.
 */
import { useEffect, useState } from 'react';
import { folders } from '../../platform/folders';
import { DialogPanel } from '../../ui/dialog/dialog_panel';
import { showZQDialog } from '../../ui/dialog/show_zq_dialog';
import { AssetIcon } from '../../ui/icons/asset_icon';
import styles from './folder_picker.module.css';

const folderIcon = { asset: 'assets/folder.svg', package: 'scan_detect' };

/** Lets the developer choose a folder of the phone. */
export function pickFolder(showAllFiles: boolean, onPick: (path: string) => void) {
  // The callback below may use `dialog` although it stands inside the call that creates it,
  // because it runs on a tap, long after the constant is set.
  const dialog = showZQDialog({
    builder: () => (
      <DialogPanel label="指定文件夹" className={styles.picker}>
        <FolderPicker
          showAllFiles={showAllFiles}
          onPick={(path) => {
            // Closes first, so that whatever the callback opens comes after the picker was told to
            // go.
            dialog.close();
            onPick(path);
          }}
        />
      </DialogPanel>
    ),
  });
}

interface FolderPickerProps {
  /** Also files, and what is hidden. */
  showAllFiles: boolean;
  onPick: (path: string) => void;
}

function FolderPicker({ showAllFiles, onPick }: FolderPickerProps) {
  // Grows by `/name` on the way in and loses its last part on the way back: `/a/b` becomes `/a`.
  // The way back is missing at `folders.external`, so the path can't climb above it.
  const [path, setPath] = useState(folders.external);
  // Undefined while the folder is being read; then just the way back can be shown.
  const [content, setContent] = useState<Awaited<ReturnType<typeof folders.list>>>();
  useEffect(() => {
    // Each run of the effect has its own flag. If A is left for B before A is read, A's late
    // answer finds its flag set and can't replace B's list.
    let isLeft = false;
    // Without this the old names would stay beside the new path, and a second tap on `a` would
    // lead to `a/a`.
    setContent(undefined);
    void folders.list(path).then((found) => isLeft || setContent(found));
    return () => {
      isLeft = true;
    };
  }, [path]);

  // Applied to folders alone, since files are listed just when everything is shown.
  const isShown = (name: string) => showAllFiles || !name.startsWith('.');
  return (
    <>
      <p className={styles.path}>{path}</p>
      <ul className={styles.list}>
        {path !== folders.external && (
          <li className={styles.entry}>
            <button
              type="button"
              className={styles.name}
              onClick={() => setPath(path.slice(0, path.lastIndexOf('/')))}
            >
              返回上一级
            </button>
          </li>
        )}
        {content?.folders.filter(isShown).map((name) => (
          <li key={name} className={styles.entry}>
            <button
              type="button"
              className={styles.name}
              onClick={() => setPath(`${path}/${name}`)}
            >
              <AssetIcon item={folderIcon} color="orange" />
              {name}
            </button>
            <button
              type="button"
              className={styles.pick}
              aria-label={`选择 ${name}`}
              onClick={() => onPick(`${path}/${name}`)}
            >
              选择
            </button>
          </li>
        ))}
        {showAllFiles &&
          content?.files.map((name) => (
            <li key={name} className={styles.entry}>
              <span className={styles.name}>{name}</span>
            </li>
          ))}
      </ul>
    </>
  );
}
