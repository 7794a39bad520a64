/*
 * Plays one small seeded storm and, should it report faults, shows its log with them.
 */
import { expect, inject, test } from 'vitest';
import { play } from '../tools/soak_backup/play';

test('no photo gets lost or doubled, whatever happens to app, network, server, disk and account', async () => {
  const storm = { seed: 1, photos: 13, videos: 1, rounds: 1, duration: 4000 };
  const { faults, log } = await play(storm, inject('url'));
  expect(faults, log.join('\n')).toEqual([]);
});
