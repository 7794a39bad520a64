import { ChangeNotifier } from './change_notifier';
import type { Download, DownloadStep } from './downloads_worker';
import { files, inTurn } from './files';

export interface DownloadReport {
  readonly id: string;
  readonly state: 'running' | 'complete' | 'failed';
  /** Percent. */
  readonly progress: number;
}

interface Task {
  readonly path: string;
  readonly stop: AbortController;
  /** Completes when nothing is written any more, with whether the file is there. */
  readonly end: Promise<boolean>;
}

/**
 * Brings files from the network to the phone, also such as are larger than its memory. They end with
 * the app. Nobody finds a file before it is whole.
 */
class Downloads extends ChangeNotifier<DownloadReport> {
  readonly #tasks = new Map<string, Task>();

  /** Gives the id that the reports name. The first one comes after that. */
  start(url: string, path: string) {
    const id = crypto.randomUUID();
    const stop = new AbortController();
    const download = { url: new URL(url, location.href).href, path };
    this.#tasks.set(id, { path, stop, end: this.#run(id, download, stop.signal) });
    return id;
  }

  /** Ends the reports, and the download too if it still runs. One that is complete can lose its file. */
  async stop(id: string, { deletesFile = false } = {}) {
    const task = this.#tasks.get(id);
    if (!task) return;
    this.#tasks.delete(id);
    task.stop.abort();
    if ((await task.end) && deletesFile) await files.delete(task.path);
  }

  async #run(id: string, download: Download, signal: AbortSignal) {
    let progress = 0;
    const tell = (state: DownloadReport['state']) => {
      if (this.#tasks.has(id)) this.notify({ id, state, progress });
    };
    const follow = (percent: number) => {
      progress = percent;
      tell('running');
    };
    try {
      await inTurn(download.path, 'exclusive', () => load(download, signal, follow));
    } catch (error) {
      console.info(error);
      tell('failed');
      return false;
    }
    tell('complete');
    return true;
  }
}

export const downloads = new Downloads();

/** A worker loads the file and writes what arrives at once. */
async function load(download: Download, signal: AbortSignal, follow: (percent: number) => void) {
  signal.throwIfAborted();
  const worker = new Worker(new URL('./downloads_worker.ts', import.meta.url), { type: 'module' });
  try {
    await new Promise<void>((resolve, reject) => {
      worker.onmessage = ({ data }: MessageEvent<DownloadStep>) => {
        if ('progress' in data) follow(data.progress);
        else if ('isComplete' in data) resolve();
        else reject(data.error);
      };
      worker.onerror = () => reject(new Error("A worker's code can not be loaded"));
      signal.addEventListener('abort', () => worker.postMessage('stop'));
      worker.postMessage(download);
    });
  } finally {
    worker.terminate();
  }
}
