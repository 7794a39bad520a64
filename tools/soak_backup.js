// A phone backs up photos for two families while everything around it fails at random moments, and
// nothing may get lost. `npm run soak:backup 7` plays it once more from the seed 7, as far as kills
// allow, and `npm run soak:backup 7 20` also the 19 seeds after it.
import { runnerImport } from 'vite';
import { serveApp } from './serve_app.js';

const [, , seed = String(Math.trunc(Math.random() * 1e6)), count = '1'] = process.argv;
/** @type {{ module: typeof import('./soak_backup/play') }} */
const { module } = await runnerImport('tools/soak_backup/play.ts');
const app = await serveApp('steps');
let faultyCount = 0;
for (let i = 0; i < Number(count); i++) {
  const storm = { seed: Number(seed) + i, photos: 24, videos: 3, rounds: 2, duration: 30_000 };
  console.log(`Seed ${storm.seed}`);
  const start = Date.now();
  const { faults, log } = await module.play(storm, app.url);
  if (faults.length > 0) {
    faultyCount++;
    console.error([...log, ...faults].join('\n'));
  }
  const time = Math.round((Date.now() - start) / 1000);
  console.log(
    `${faults.length === 0 ? 'Nothing lost' : `${faults.length} faults`} after ${time} s`,
  );
}
await app.close();
process.exitCode = faultyCount > 0 ? 1 : 0;
