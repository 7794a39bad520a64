import { setImmediate, setTimeout as sleep } from 'node:timers/promises';
import type { FastifyRequest } from 'fastify';

/** In milliseconds. Hardly any request of an honest phone takes longer. */
const longTime = 100;

/** The work for the request that begins now. After a long one, others get as much time. */
async function rest() {
  const start = performance.now();
  // That comes only after the work.
  await new Promise<void>(process.nextTick);
  const time = performance.now() - start;
  await (time < longTime ? setImmediate() : sleep(time));
}

/**
 * Has each account's requests wait for one another, so that many at once hold up nobody else. One that
 * comes alone doesn't wait.
 */
export function shareTime() {
  const busy = new Map<string, Promise<void>>();
  return async ({ account }: FastifyRequest) => {
    if (!account) return;
    const { uid } = account;
    const before = busy.get(uid);
    const turn = Promise.resolve(before).then(rest);
    busy.set(uid, turn);
    void turn.then(() => {
      if (busy.get(uid) === turn) busy.delete(uid);
    });
    await before;
  };
}
