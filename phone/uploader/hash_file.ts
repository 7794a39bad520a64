let hasher: Promise<Worker> | undefined;

function startHasher() {
  const worker = new Worker(new URL('./hash_worker.ts', import.meta.url), { type: 'module' });
  return new Promise<Worker>((resolve, reject) => {
    worker.onmessage = () => resolve(worker);
    worker.onerror = () => {
      hasher = undefined;
      reject(new Error('The code that hashes files can not be loaded'));
    };
  });
}

interface Answer {
  readonly hash?: string;
  readonly failure?: string;
}

/** The SHA-256 of a file of any size, in hexadecimal. */
export async function hashFile(file: Blob) {
  hasher ??= startHasher();
  const worker = await hasher;
  const { port1, port2 } = new MessageChannel();
  const { hash, failure } = await new Promise<Answer>((resolve) => {
    port1.onmessage = ({ data }) => resolve(data);
    worker.postMessage(file, [port2]);
  });
  port1.close();
  if (hash === undefined) throw new Error(failure);
  return hash;
}
