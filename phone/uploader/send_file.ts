import { type UploadCalls, UploadFailure, usualPatience } from './upload_calls';

/** As many bytes as the server takes at a time. */
const pieceSize = 4 * 1024 * 1024;

/** Of a slow server, in bytes per millisecond. */
const readingSpeed = 100_000;

/** How often the server may leave a file without an answer. */
const tries = 3;

/** From one try to the next, in milliseconds. */
const pause = 3000;

interface Content {
  /** The moment that gets it. */
  readonly parent_id: string;
  /** Its SHA-256. */
  readonly hash: string;
}

interface Upload {
  /** What the server is to know of the file before it comes. */
  readonly description: Content;
  readonly file: Blob;
  /** Told under which id the server takes the file. */
  onBegin(uploadId: string): Promise<void>;
  /** Told after each piece. */
  onProgress(): void;
}

/** Sends what the server lacks of a file, from wherever it says. Gives the file's id there. */
export function sendFile(
  calls: UploadCalls,
  { description, file, onBegin, onProgress }: Upload,
  signal: AbortSignal,
) {
  return navigator.locks.request(getLock(description), { signal }, async () => {
    const begun = await calls.call<{ fid?: string; upload_id: string; offset: number }>(
      'CONFIG_PRE_URL',
      description,
      { signal },
    );
    if (begun.fid) return begun.fid;
    const { upload_id } = begun;
    await onBegin(upload_id);
    for (let { offset } = begun; offset < file.size; ) {
      const piece = file.slice(offset, offset + pieceSize);
      const query = { upload_id, offset: String(offset) };
      const next = await calls.call<{ offset: number }>('CONFIG_AUTH_URL', piece, {
        query,
        signal,
      });
      if (next.offset <= offset) throw new Error('The server has not taken the piece');
      offset = next.offset;
      onProgress();
    }
    // The server reads the whole file once more.
    const patience = usualPatience + file.size / readingSpeed;
    const finish = { signal, patience };
    const { fid } = await calls.call<{ fid: string }>('CONFIG_FINISH_URL', { upload_id }, finish);
    return fid;
  });
}

/** Has the server drop what it has of a file, unless another record needs it meanwhile. */
export function dropFile(calls: UploadCalls, content: Content, upload_id: string) {
  return navigator.locks.request(getLock(content), () =>
    calls.call('CONFIG_ABORT_URL', { upload_id }),
  );
}

/** A moment can have the same picture twice. The server takes it once. */
const getLock = ({ parent_id, hash }: Content) => `upload ${parent_id} ${hash}`;

/** Tries again what the server leaves without an answer, until it has done so three times in a row. */
export async function keepTrying<Result>(
  attempt: (onProgress: () => void) => Promise<Result>,
  signal: AbortSignal,
) {
  for (let failures = 0; ; ) {
    const rest = new Promise((resolve) => setTimeout(resolve, pause));
    try {
      signal.throwIfAborted();
      return await attempt(() => {
        failures = 0;
      });
    } catch (error) {
      failures++;
      if (error instanceof UploadFailure || signal.aborted || failures === tries) throw error;
    }
    await rest;
  }
}
