import type { MomentModel } from '../stores/moment_model';
import { MomentFetcher } from './moment_fetcher';

/** By their families. */
const running = new Map<string, Promise<void>>();

/** Completes once no withdrawal is under way that could hit moments which are published again. */
export const waitForWithdrawal = (familyId: string) => running.get(familyId);

/**
 * Takes back what the server may have made of moments whose hand-over has failed. Without an answer the
 * next call does so.
 */
export async function withdrawMoments(model: MomentModel) {
  const { familyId } = model;
  if (running.has(familyId) || model.getWithdrawnMomentIds().length === 0) return;
  const run = withdraw(model);
  running.set(familyId, run);
  await run;
  running.delete(familyId);
}

async function withdraw(model: MomentModel) {
  try {
    const ids = model.getWithdrawnMomentIds();
    if (!(await MomentFetcher.deleteFeedMomentList(model.familyId, ids))) return;
    // Some may be open again.
    const withdrawn = model.getWithdrawnMomentIds();
    await model.closeMomentList(ids.filter((id) => withdrawn.includes(id)));
  } catch (error) {
    reportError(error);
  }
}
