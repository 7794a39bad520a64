/*
 * Counts the runs of a work that fails only once, which tells a shared promise from a second run.
 */
import { expect, test } from 'vitest';
import { runOnce } from './run_once';

test('all callers share one run, and after a failure the next one tries again', async () => {
  let runs = 0;
  const run = runOnce(async () => {
    runs++;
    if (runs === 1) throw new Error('locked');
    return runs;
  });
  const first = [run(), run()];
  for (const result of first) await expect(result).rejects.toThrow('locked');
  // Two separate runs would give 2 and 3 here.
  expect(await Promise.all([run(), run()])).toEqual([2, 2]);
});
