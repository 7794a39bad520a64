import { sha256 } from '@noble/hashes/sha2.js';
import { bytesToHex } from '@noble/hashes/utils.js';
import { answerCalls } from '../../src/platform/worker_calls';

/** As many bytes as are in memory at a time. */
const pieceSize = 4 * 1024 * 1024;

/** Web Crypto can only hash what is in memory whole. */
async function hash(file: Blob) {
  const state = sha256.create();
  for (let at = 0; at < file.size; at += pieceSize) {
    state.update(new Uint8Array(await file.slice(at, at + pieceSize).arrayBuffer()));
  }
  return bytesToHex(state.digest());
}

answerCalls(hash);
