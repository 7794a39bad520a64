import { MethodChannel } from './channels/method_channel';
import { findPlace } from './files_place';
import type { Draft } from './files_writer';
import { copiesFolder, folders } from './folders';
import { HostFile } from './host_file';
import { connectWorker } from './worker_calls';

const channel = new MethodChannel('host');

/**
 * The files that the page itself keeps. They lie in its private file system, where the phone in the
 * browser sees them, too. Steps on one file run in the order in which they were asked for.
 */
export const files = {
  /** Fails when there is no such file. What it gives can't be read once the file is replaced. */
  open(path: string): Promise<File> {
    return inTurn(path, 'shared', () => getFile(path));
  },

  /** The whole text, or nothing where there is no file. */
  readText(path: string): Promise<string | undefined> {
    return inTurn(path, 'shared', async () => {
      const file = await getFile(path).catch(ignoreMissing);
      return file?.text();
    });
  },

  /** Replaces the whole file. Whoever reads it finds the old content or the new one. */
  write(path: string, content: string | Blob | Uint8Array<ArrayBuffer>): Promise<void> {
    const blob = new Blob([content]);
    return inTurn(path, 'exclusive', () => writeInWorker({ path, content: blob }));
  },

  /** Succeeds for a file that isn't there. */
  delete(path: string): Promise<void> {
    return inTurn(path, 'exclusive', async () => {
      const place = await findPlace(path).catch(ignoreMissing);
      await place?.folder.removeEntry(place.name).catch(ignoreMissing);
    });
  },
};

/**
 * Finds any file of the phone, and loads nothing of it yet. Fails when there is none. With a size, the
 * host may serve a smaller picture, whose shorter side has at least that many pixels.
 */
export async function openFile(path: string, size = 0): Promise<File | HostFile> {
  const file = size > 0 ? { path, size } : { path };
  const address = isOwn(path) ? '' : await channel.invokeMethod('openFile', file);
  return address ? new HostFile(path, address) : files.open(path);
}

/** Whether only the page can have it. What an iPhone copies for the app lies among its own files. */
function isOwn(path: string) {
  const own = [folders.documents, folders.temporary];
  return own.some((folder) => path.startsWith(`${folder}/`)) && !path.includes(copiesFolder);
}

/** Waits for the earlier steps on that file, also for those of other tabs and of the phone. */
export function inTurn<Result>(path: string, mode: LockMode, step: () => Promise<Result>) {
  return navigator.locks.request(`file ${path}`, { mode }, step);
}

async function getFile(path: string) {
  const { folder, name } = await findPlace(path);
  const file = await (await folder.getFileHandle(name)).getFile();
  // Begun, but never filled.
  if (file.size === 0) throw new DOMException(`"${path}" is empty`, 'NotFoundError');
  return file;
}

export function ignoreMissing(error: unknown) {
  const isMissing = error instanceof DOMException && error.name === 'NotFoundError';
  if (!isMissing) throw error;
  return undefined;
}

const writeInWorker = connectWorker<Draft, void>(
  () => new Worker(new URL('./files_writer.ts', import.meta.url), { type: 'module' }),
);
