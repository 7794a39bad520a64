import { expect, test } from 'vitest';
import { load, openPhone } from './phone';

type Steps = typeof import('./video_steps');

test('of 200 inline videos the last one plays, and no other player is left', async () => {
  const { app } = await openPhone();
  const steps = await load<Steps>(app, 'video_steps.tsx');
  const players = await steps.evaluate((user) => user.playInlineVideos(200));
  expect(players).toEqual([{ isPlaying: true }]);
});
