import { setTimeout as sleep } from 'node:timers/promises';
import type { FastifyRequest } from 'fastify';

/** The work for the request that begins now, and as much time for others. */
async function rest() {
  const start = performance.now();
  // That comes only after the work.
  await new Promise<void>(process.nextTick);
  await sleep(performance.now() - start);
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
