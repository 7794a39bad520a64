import type { PainterWorks } from './painter_worker';

let worker: Worker | undefined;

/** Asks the thread that draws and reads pictures for one of its works: the phone shares the app's. */
export function askPainter<Name extends keyof PainterWorks>(
  name: Name,
  ...args: Parameters<PainterWorks[Name]>
) {
  worker ??= new Worker(new URL('./painter_worker.ts', import.meta.url), { type: 'module' });
  const { port1, port2 } = new MessageChannel();
  worker.postMessage({ name, args }, [port2]);
  return new Promise<Awaited<ReturnType<PainterWorks[Name]>>>((resolve, reject) => {
    port1.onmessage = ({ data: { result, failure } }) => {
      port1.close();
      if (failure === undefined) resolve(result);
      else reject(new Error(failure));
    };
  });
}
