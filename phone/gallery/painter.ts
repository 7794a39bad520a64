import { connectWorker } from '../../src/platform/worker_calls';
import type { PainterWorks } from './painter_worker';

const ask = connectWorker<{ name: string; args: unknown[] }, unknown>(
  () => new Worker(new URL('./painter_worker.ts', import.meta.url), { type: 'module' }),
);

/** Asks the thread that draws and reads pictures for one of its works: the phone shares the app's. */
export function askPainter<Name extends keyof PainterWorks>(
  name: Name,
  ...args: Parameters<PainterWorks[Name]>
) {
  return ask({ name, args }) as Promise<Awaited<ReturnType<PainterWorks[Name]>>>;
}
