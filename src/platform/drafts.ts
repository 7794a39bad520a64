import { findPlace } from './files_place';

/** Missing among the types of a page: only a worker can open a file for writing at once. */
declare global {
  interface FileSystemFileHandle {
    createSyncAccessHandle(): Promise<SyncAccess>;
    move(folder: FileSystemDirectoryHandle, name: string): Promise<void>;
  }
}

interface SyncAccess {
  write(piece: Uint8Array, options: { at: number }): number;
  flush(): void;
  close(): void;
}

type Pieces = AsyncIterable<Uint8Array>;

const drafts = '.drafts';

/** Held while somebody writes a draft. */
const draftsLock = 'drafts';

/** Removes what an app that was killed has left behind, unless somebody writes. */
async function clearDrafts(lock: Lock | null) {
  if (!lock) return;
  const root = await navigator.storage.getDirectory();
  // Usually there are none.
  await root.removeEntry(drafts, { recursive: true }).catch(() => {});
}

/** Writes a file piece by piece. It takes the old one's place in one step, once it is whole. */
export function writeDraft(path: string, pieces: Pieces): Promise<void> {
  return navigator.locks.request(draftsLock, { mode: 'shared' }, async () => {
    const draft = await findPlace(`${drafts}/${crypto.randomUUID()}`, { create: true });
    const file = await draft.folder.getFileHandle(draft.name, { create: true });
    try {
      await fill(file, pieces);
      const { folder, name } = await findPlace(path, { create: true });
      await file.move(folder, name).catch(async (error) => {
        if (!isRefused(error)) throw error;
        await copy(file, folder, name);
        await draft.folder.removeEntry(draft.name);
      });
    } catch (error) {
      await draft.folder.removeEntry(draft.name);
      throw error;
    }
  });
}

/** In Android's web views, Chromium moves no files before 127. */
const isRefused = (error: unknown) =>
  error instanceof DOMException && error.name === 'NotAllowedError';

/**
 * Replaces a file in one step, too. A new one is empty until then, and stays so if the app is killed:
 * readers take it for missing.
 */
async function copy(file: FileSystemFileHandle, folder: FileSystemDirectoryHandle, name: string) {
  // An old Chromium keeps the piece that it has written when the app is killed or the disk is full.
  const removePiece = () => folder.removeEntry(`${name}.crswap`).catch(() => {});
  await removePiece();
  const place = await folder.getFileHandle(name, { create: true });
  const writable = await place.createWritable();
  try {
    await writable.write(await file.getFile());
    await writable.close();
  } catch (error) {
    await removePiece();
    throw error;
  }
}

async function fill(file: FileSystemFileHandle, pieces: Pieces) {
  const access = await file.createSyncAccessHandle();
  try {
    let at = 0;
    for await (const piece of pieces) {
      // Chromium doesn't fail on a full disk, but writes less.
      if (access.write(piece, { at }) !== piece.length) throw new Error('The disk is full');
      at += piece.length;
    }
    access.flush();
  } finally {
    access.close();
  }
}

void navigator.locks.request(draftsLock, { ifAvailable: true }, clearDrafts);
