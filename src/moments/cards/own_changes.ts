import { preferences } from '../../platform/preferences';
import { MomentControllerManager } from './moment_controller_manager';

/** So long after an answer the cards have it, also those in the cache. In milliseconds. */
const savingTime = 1000;

const storedKey = 'families_with_own_changes';

/** The families whose cards may lack a change of this phone, as after an end of the app. */
const outdated = new Set(preferences.getStringList(storedKey));

/** The families of all calls that are under way, or have only just been answered. */
const called: string[] = [];

const save = () => preferences.set(storedKey, [...outdated, ...called]);

/**
 * Calls the server to change a family's moments. Nobody tells this phone of what it has done itself, so
 * it remembers the family until its cards have the answer.
 */
export async function followOwnChange<Answer extends { readonly code: number }>(
  familyId: string,
  call: () => Promise<Answer>,
) {
  called.push(familyId);
  save();
  try {
    const answer = await call();
    // The server may have done it all the same.
    if (answer.code === -1) outdated.add(familyId);
    return answer;
  } finally {
    setTimeout(() => {
      called.splice(called.indexOf(familyId), 1);
      save();
    }, savingTime);
  }
}

/** Has the timeline ask the server for what its cards may lack. */
export async function findLostChange(familyId: string) {
  if (!outdated.delete(familyId)) return;
  save();
  await MomentControllerManager.outdate(familyId);
}
