import { connectWorker } from '../../src/platform/worker_calls';

/** The SHA-256 of a file of any size, in hexadecimal. */
export const hashFile = connectWorker<Blob, string>(
  () => new Worker(new URL('./hash_worker.ts', import.meta.url), { type: 'module' }),
);
