import { ChannelError } from './channels/channel_error';
import { MethodChannel } from './channels/method_channel';
import { findPlace } from './files_place';
import type { Draft } from './files_writer';
import { folders } from './folders';
import { connectWorker } from './worker_calls';

const channel = new MethodChannel('host');

/**
 * The phone's files. They lie in the browser's private file system, under the same paths, where
 * both app and phone see them. Steps on one file run in the order in which they were asked for.
 */
export const files = {
  /** Fails when there is no such file. What it gives can't be read once the file is replaced. */
  async open(path: string): Promise<File> {
    if (path.startsWith(`${folders.external}/`)) await fetchFromGallery(path);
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

/** Waits for the earlier steps on that file, also for those of other tabs and of the phone. */
export function inTurn<Result>(path: string, mode: LockMode, step: () => Promise<Result>) {
  return navigator.locks.request(`file ${path}`, { mode }, step);
}

async function getFile(path: string) {
  const { folder, name } = await findPlace(path);
  return (await folder.getFileHandle(name)).getFile();
}

export function ignoreMissing(error: unknown) {
  const isMissing = error instanceof DOMException && error.name === 'NotFoundError';
  if (!isMissing) throw error;
  return undefined;
}

/** The phone puts the file where the page can open it. */
async function fetchFromGallery(path: string) {
  try {
    await channel.invokeMethod('openFile', { path });
  } catch (error) {
    // The phone in the browser opens files too, and has nobody to ask.
    const isAlone = error instanceof ChannelError && error.code === ChannelError.disconnected;
    if (!isAlone) throw error;
  }
}

const writeInWorker = connectWorker<Draft, void>(
  () => new Worker(new URL('./files_writer.ts', import.meta.url), { type: 'module' }),
);
