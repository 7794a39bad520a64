import { findPlace } from './files_place';
import { answerCalls } from './worker_calls';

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

export interface Draft {
  readonly path: string;
  readonly content: Blob;
}

/** As many bytes as are in memory at a time. */
const pieceSize = 4 * 1024 * 1024;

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

/** The new content takes the old one's place in one step, once it is whole. */
async function write(path: string, content: Blob) {
  const draft = await findPlace(`${drafts}/${crypto.randomUUID()}`, { create: true });
  const file = await draft.folder.getFileHandle(draft.name, { create: true });
  try {
    await fill(file, content);
    const { folder, name } = await findPlace(path, { create: true });
    await file.move(folder, name);
  } catch (error) {
    await draft.folder.removeEntry(draft.name);
    throw error;
  }
}

async function fill(file: FileSystemFileHandle, content: Blob) {
  const access = await file.createSyncAccessHandle();
  try {
    for (let at = 0; at < content.size; at += pieceSize) {
      const piece = new Uint8Array(await content.slice(at, at + pieceSize).arrayBuffer());
      // Chromium doesn't fail on a full disk, but writes less.
      if (access.write(piece, { at }) !== piece.length) throw new Error('The disk is full');
    }
    access.flush();
  } finally {
    access.close();
  }
}

void navigator.locks.request(draftsLock, { ifAvailable: true }, clearDrafts);

answerCalls(async ({ path, content }: Draft) => {
  try {
    await navigator.locks.request(draftsLock, { mode: 'shared' }, () => write(path, content));
  } catch (error) {
    throw new Error(`"${path}" can not be written: ${error}`);
  }
});
