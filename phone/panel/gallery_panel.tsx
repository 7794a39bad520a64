/*
 * Shows how many media the gallery holds and offers ways to change that: dropped files, new child
 * photos, deletion and a fixed number. Typed numbers pass through one check before the gallery is
 * called, and its errors appear beside the button, since the command catches what its action
 * throws.
 */
import { useCallback, useState } from 'react';
import { useChanges } from '../../src/toolkit/use_changes';
import type { Gallery } from '../gallery/gallery';
import { Command } from './command';
import styles from './gallery_panel.module.css';
import { useDroppedFiles } from './use_dropped_files';

/** Fills and empties the phone's gallery. */
export function GalleryPanel({ gallery }: { gallery: Gallery }) {
  const count = useChanges(gallery, () => gallery.count);
  const [note, setNote] = useState('');
  const importFiles = useCallback(
    async (files: File[]) => {
      const failures: string[] = [];
      // One file after the other, so the note can tell how far it is. A file that fails is only
      // remembered by name, and the next one still gets its turn.
      for (const [index, file] of files.entries()) {
        setNote(`Reading ${index + 1} of ${files.length}`);
        await gallery.importFile(file).catch(() => failures.push(file.name));
      }
      // Replaces the progress with the failures, or clears it if there were none.
      setNote(failures.length > 0 ? `Neither photo nor video: ${failures.join(', ')}` : '');
    },
    [gallery],
  );
  useDroppedFiles(importFiles);
  return (
    <>
      <p className={styles.note}>
        <output>{count.toLocaleString('en')}</output> photos and videos. Drop your own onto the
        phone.
      </p>
      {note && <p className={styles.note}>{note}</p>}
      <Command
        name="Take"
        label="Child photos"
        examples={{ new: '3' }}
        onRun={(text) => gallery.takeChildPhotos(parseCount(text))}
      />
      <Command
        name="Delete"
        label="Newest media"
        examples={{ newest: '1' }}
        onRun={(text) => gallery.deleteNewest(parseCount(text))}
      />
      <Command
        name="Set number"
        label="Media in all"
        examples={{ all: '20000' }}
        onRun={(text) => gallery.setCount(parseCount(text))}
      />
    </>
  );
}

/**
 * Accepts whole numbers from 0 to 100,000, both included. An empty text becomes NaN, because
 * `Number('')` would be 0 and pass for a real answer. `20,000` fails as well, because of its
 * comma.
 */
function parseCount(text: string) {
  const count = Number(text || Number.NaN);
  if (!Number.isInteger(count) || count < 0 || count > 100_000) {
    throw new Error('Give a whole number up to 100,000');
  }
  return count;
}
