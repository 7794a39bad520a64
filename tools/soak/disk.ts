import { open, rm, statfs } from 'node:fs/promises';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';

const block = Buffer.alloc(2 ** 20);

/** The disk that the servers write to. */
export class Disk {
  /** When there was last too little room for uploads, and for anything, in epoch milliseconds. */
  #scarceUntil = 0;
  #fullUntil = 0;

  constructor(private readonly folder: string) {}

  /** Whether what began then may have failed for it. A bit of room is left for all but uploads. */
  wasFull(since: number, isUpload = false) {
    return since <= (isUpload ? this.#scarceUntil : this.#fullUntil);
  }

  /** Leaves no more room than that for a while, however much is deleted meanwhile. */
  async fill(room: number, duration: number) {
    const path = join(this.folder, 'ballast');
    const ballast = await open(path, 'w');
    this.#scarceUntil = Infinity;
    if (room === 0) this.#fullUntil = Infinity;
    try {
      for (const end = Date.now() + duration; Date.now() < end; await sleep(20)) {
        for (;;) {
          const { bavail, bsize } = await statfs(this.folder);
          const rest = Math.min(bavail * bsize - room, block.length);
          if (rest <= 0) break;
          // Somebody else may have been faster.
          await ballast.write(block, 0, rest).catch(() => {});
        }
      }
    } finally {
      await ballast.close();
      await rm(path);
      this.#scarceUntil = Date.now();
      if (room === 0) this.#fullUntil = Date.now();
    }
  }
}
