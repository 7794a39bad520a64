/*
 * Replaces `call` on the prototype of `UploadCalls`, so whichever instance an uploader holds ends
 * up here and no request leaves the page. A call is noted first, then waits for `hold`, and
 * changes the stored uploads only after that, which lets a test stop or refuse it in between.
 * Uploads are kept by moment and hash, so one that was interrupted goes on from the bytes it has.
 */
import { vi } from 'vitest';
import { UploadCalls, UploadFailure } from './upload_calls';

interface Taken {
  readonly upload_id: string;
  readonly fid: string;
  readonly size: number;
  readonly pieces: Blob[];
  isFinished: boolean;
}

/** Takes uploads as the album's server does, in place of all calls of the running test. */
export class TestUploadServer {
  /** What has been asked for, a piece by its offset. */
  readonly calls: string[] = [];
  /** By moment and hash. */
  readonly #taken = new Map<string, Taken>();
  /** Comes before each answer, and may refuse. */
  hold: (call: string, signal?: AbortSignal) => unknown = () => {};

  constructor() {
    vi.spyOn(UploadCalls.prototype, 'call').mockImplementation(
      async (name, body, { query = {}, signal } = {}) => {
        // `CONFIG_PRE_URL` is noted as `pre`, a piece that starts at 4194304 as `4194304`.
        const call = query.offset ?? name.split('_')[1]?.toLowerCase() ?? '';
        this.calls.push(call);
        await this.hold(call, signal);
        // A call that was stopped while held fails before its piece is stored, so the next begin
        // gives the same offset again.
        signal?.throwIfAborted();
        if (call === 'abort') return this.#drop(body as Taken) as never;
        return this.#answer(body, query.upload_id) as never;
      },
    );
  }

  /** The files that are there whole. */
  get files() {
    const finished = [...this.#taken.values()].filter(({ isFinished }) => isFinished);
    return finished.map(({ fid, pieces }) => ({ fid, content: new Blob(pieces) }));
  }

  #answer(body: object, uploadId: string | undefined) {
    const taken = [...this.#taken.values()];
    if (body instanceof Blob) {
      const upload = taken.find(({ upload_id }) => upload_id === uploadId);
      if (!upload) throw new UploadFailure(404, '');
      upload.pieces.push(body);
      return { offset: getSize(upload.pieces) };
    }
    if ('hash' in body) return this.#begin(body as never);
    const upload = taken.find((each) => each.upload_id === (body as Taken).upload_id);
    if (!upload || getSize(upload.pieces) !== upload.size) throw new UploadFailure(409, '');
    upload.isFinished = true;
    return { fid: upload.fid };
  }

  #drop({ upload_id }: Taken) {
    for (const [key, upload] of this.#taken) {
      // A finished file stays, because a drop can come after another record has completed the same
      // upload.
      if (upload.upload_id === upload_id && !upload.isFinished) this.#taken.delete(key);
    }
    return {};
  }

  #begin({ parent_id, hash, size }: { parent_id: string; hash: string; size: number }) {
    const key = `${parent_id} ${hash}`;
    const number = this.#taken.size + 1;
    const upload = this.#taken.get(key) ?? {
      upload_id: `upload ${number}`,
      fid: `fid ${number}`,
      size,
      pieces: [],
      isFinished: false,
    };
    this.#taken.set(key, upload);
    // Given a `fid`, `sendFile` returns at once, without pieces or finish.
    if (upload.isFinished) return { fid: upload.fid };
    return { upload_id: upload.upload_id, offset: getSize(upload.pieces) };
  }
}

const getSize = (pieces: readonly Blob[] = []) => new Blob([...pieces]).size;
