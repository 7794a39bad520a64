import type { MomentItem } from '../media/moment_item';

/** The end of what is done with each moment. */
const ends = new Map<MomentItem, Promise<void>>();

/** Hand-overs, edits and what goes on after a pause take turns with a moment. */
export const momentsAtWork = {
  has: (moment: MomentItem) => ends.has(moment),

  /** Does something once nobody else is busy with these moments. */
  async hold<Result>(moments: readonly MomentItem[], work: () => Promise<Result>) {
    for (let busy = moments.find(momentsAtWork.has); busy; ) {
      await ends.get(busy);
      busy = moments.find(momentsAtWork.has);
    }
    let free = () => {};
    const end = new Promise<void>((resolve) => {
      free = resolve;
    });
    for (const moment of moments) ends.set(moment, end);
    try {
      return await work();
    } finally {
      for (const moment of moments) ends.delete(moment);
      free();
    }
  },
};
