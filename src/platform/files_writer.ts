import { writeDraft } from './drafts';
import { answerCalls } from './worker_calls';

export interface Draft {
  readonly path: string;
  readonly content: Blob;
}

/** As many bytes as are in memory at a time. */
const pieceSize = 4 * 1024 * 1024;

async function* readPieces(content: Blob) {
  for (let at = 0; at < content.size; at += pieceSize) {
    yield new Uint8Array(await content.slice(at, at + pieceSize).arrayBuffer());
  }
}

answerCalls(async ({ path, content }: Draft) => {
  try {
    await writeDraft(path, readPieces(content));
  } catch (error) {
    throw new Error(`"${path}" can not be written: ${error}`);
  }
});
