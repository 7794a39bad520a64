import { expect, onTestFinished, test } from 'vitest';
import { serveSources } from '../tools/serve_sources.js';
import { AlbumWalk } from './album_walk';

// `npm run soak:album` walks further.
const { ALBUM_STEPS = '40', ALBUM_SEED = String(Math.trunc(Math.random() * 1e6)) } = process.env;

test(
  'tabs, cards and whatever the user does belong to one family, whatever happens',
  async () => {
    const server = await serveSources();
    onTestFinished(server.close);
    const walk = await AlbumWalk.start(server.url, Number(ALBUM_SEED));
    const done = [`Seed ${ALBUM_SEED}`];
    for (let step = 1; step <= Number(ALBUM_STEPS); step++) {
      done.push(await walk.step());
      await walk.check().catch((error) => {
        throw new Error(`${done.join('\n')}\n${error}`);
      });
    }
    console.info(done[0]);
    expect(done).toHaveLength(Number(ALBUM_STEPS) + 1);
  },
  60_000 + Number(ALBUM_STEPS) * 3000,
);
