import { connectWorker } from '../../src/platform/worker_calls';
import type { PainterWorks } from './painter_worker';

export type Painter = ReturnType<typeof hirePainter>;

/** Works for whoever waits for a picture: the app, and the phone's owner. */
export const askPainter = hirePainter();

/** Works for the uploads, so that nobody else waits for them. */
export const askUploadPainter = hirePainter();

/** A thread that draws and reads pictures, since the phone shares the app's. */
function hirePainter() {
  const ask = connectWorker<{ name: string; args: unknown[] }, unknown>(
    () => new Worker(new URL('./painter_worker.ts', import.meta.url), { type: 'module' }),
  );
  return <Name extends keyof PainterWorks>(name: Name, ...args: Parameters<PainterWorks[Name]>) =>
    ask({ name, args }) as Promise<Awaited<ReturnType<PainterWorks[Name]>>>;
}
