import { preferences } from '../../platform/preferences';
import { MomentControllerManager } from './moment_controller_manager';

/** So long after an answer the cards have it, also those in the cache. In milliseconds. */
const savingTime = 1000;

/** How many calls of each family are under way, or have only just been answered. */
const counts = new Map<string, number>();

const getKey = (familyId: string) => `familyOwnChange_${familyId}`;

/**
 * Calls the server to change a family's moments. Nobody tells this phone of what it has done itself, so
 * a mark stays if the app ends before its cards have the answer.
 */
export async function followOwnChange<Answer>(familyId: string, call: () => Promise<Answer>) {
  const count = (change: number) => {
    const left = (counts.get(familyId) ?? 0) + change;
    counts.set(familyId, left);
    if (left === 0) preferences.remove(getKey(familyId));
  };
  if (!counts.get(familyId)) preferences.set(getKey(familyId), true);
  count(1);
  try {
    return await call();
  } finally {
    // A page that closes fails its calls, and lives on for a moment.
    setTimeout(count, savingTime, -1);
  }
}

/** After a start, has the timeline ask the server for what its cards may have missed so. */
export async function findLostChange(familyId: string) {
  if (counts.get(familyId) || !preferences.getBool(getKey(familyId))) return;
  preferences.remove(getKey(familyId));
  await MomentControllerManager.outdate(familyId);
}
