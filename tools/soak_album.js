// Somebody walks about the album at random, far longer than in the tests. `npm run soak:album 7` goes the
// same way once more from the seed 7.
import { startVitest } from 'vitest/node';

const [, , seed] = process.argv;
if (seed) process.env.ALBUM_SEED = seed;
process.env.ALBUM_STEPS = '500';
await startVitest('test', ['journeys/album.test.ts'], {
  project: 'journeys',
  testNamePattern: 'belong to one family',
  watch: false,
});
