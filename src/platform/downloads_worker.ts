import { writeDraft } from './drafts';

export interface Download {
  readonly url: string;
  readonly path: string;
}

/** What the worker tells the page, one after the other. */
export type DownloadStep =
  | { readonly progress: number } // percent
  | { readonly isComplete: true }
  | { readonly error: unknown };

/** How long nothing may arrive, in milliseconds. */
const patience = 15_000;

const stop = new AbortController();

/** Waits for the next sign of the server. */
async function hear<Sign>(sign: Promise<Sign>) {
  const timer = setTimeout(() => stop.abort(new Error('Nothing arrives any more')), patience);
  try {
    return await sign;
  } finally {
    clearTimeout(timer);
  }
}

async function* load(url: string) {
  const { ok, status, headers, body } = await hear(fetch(url, { signal: stop.signal }));
  if (!ok || !body) throw new Error(`The server answers ${status}`);
  const size = Number(headers.get('Content-Length'));
  const reader = body.getReader();
  let received = 0;
  let last = -1;
  while (true) {
    const progress = size > 0 ? Math.min(Math.floor((received / size) * 100), 100) : 0;
    if (progress !== last) tell({ progress });
    last = progress;
    const { done, value } = await hear(reader.read());
    if (done) return;
    received += value.length;
    yield value;
  }
}

const tell = (step: DownloadStep) => postMessage(step);

/** The first message tells what to load, and whatever comes after it stops that. */
addEventListener(
  'message',
  async ({ data: { url, path } }: MessageEvent<Download>) => {
    addEventListener('message', () => stop.abort(new Error('Stopped')));
    try {
      await writeDraft(path, load(url));
      tell({ isComplete: true });
    } catch (error) {
      tell({ error });
    }
  },
  { once: true },
);
