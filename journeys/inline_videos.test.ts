import { expect, onTestFinished, test } from 'vitest';
import { serveSources } from '../tools/serve_sources.js';
import { load, openPhone } from './phone';

type Steps = typeof import('./video_steps');

test('of 200 inline videos the last one plays, and no other player is left', async () => {
  const server = await serveSources();
  onTestFinished(server.close);
  const { app } = await openPhone(undefined, server.url);
  const steps = await load<Steps>(app, 'video_steps.tsx');
  const players = await steps.evaluate((user) => user.playInlineVideos(200));
  expect(players).toEqual([{ isPlaying: true }]);
});
