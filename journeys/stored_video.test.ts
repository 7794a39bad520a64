/*
 * Publishes one long video, plays it from a server that the test stops and starts, and then plays
 * two sources that cannot work. The server is the test's own, so stopping it cuts off no other
 * test. Each failure has to end in the same error text.
 */
import { expect, inject, onTestFinished, test } from 'vitest';
import type { VideoSource } from '../src/video/video_source';
import { serveBuild } from '../tools/serve_app.js';
import { openReadyPhone } from './panel';
import { load, press, takePageErrors } from './phone';

type FamilySteps = typeof import('./family_steps');
type MediaSteps = typeof import('./media_steps');
type BackupSteps = typeof import('./backup_steps');
type Steps = typeof import('./video_steps');

test('a stored video whose server goes down offers to try again, as does one that nobody can play', async () => {
  const server = await serveBuild(inject('outDir'));
  onTestFinished(server.close);
  const { phone, app } = await openReadyPhone('13910000007', server.url);
  const families = await load<FamilySteps>(app, 'family_steps.ts');
  const familyId = await families.evaluate((user) => user.createFamily('小米'));
  // Ends the handles loaded so far, which is why the later steps are loaded anew.
  await phone.reload();
  const backup = await load<BackupSteps>(app, 'backup_steps.ts');
  await expect.poll(() => backup.evaluate((user) => user.getFamilyIds())).toHaveLength(1);
  const gallery = await load<MediaSteps>(app, 'media_steps.ts');
  const videos = await gallery.evaluate((user) => user.findMedias(3, 10));
  // More than a player loads ahead.
  const medias = videos.filter(({ duration = 0 }) => duration > 60_000).slice(0, 1);
  const args = { familyId, medias };
  await backup.evaluate((user, args) => user.publish(args.familyId, args.medias), args);
  const getTimeline = () => backup.evaluate((user, id) => user.getTimeline(id), familyId);
  await expect.poll(getTimeline).toEqual([[1, 1]]);

  const steps = await load<Steps>(app, 'video_steps.tsx');
  const getValue = () => steps.evaluate((user) => user.getValue());
  // Without a value the position counts as 0, so polling can begin before the player is ready.
  const hasPlayed = async (time: number) => ((await getValue())?.position ?? 0) > time;
  const errorView = app.getByText('播放出错，刷新重试');
  const play = (source: VideoSource) => steps.evaluate((user, source) => user.play(source), source);

  const url = await steps.evaluate((user, id) => user.findStoredVideo(id), familyId);
  await play({ url, dataSourceType: 'network', panelType: 'loadingPanel' });
  await expect.poll(() => hasPlayed(1000)).toBe(true);
  await server.stop();
  // Jumps beyond what has been loaded, so the player has to ask the stopped server. The loading
  // sign must come before the error.
  await steps.evaluate((user) => user.seekTo(140_000));
  await app.getByRole('progressbar', { name: '加载中' }).waitFor();
  await errorView.waitFor();
  await server.start();
  await press(app, '刷新重试');
  // Passes both when playback goes on from 140,000 and when it starts over and gets beyond 1,000.
  await expect.poll(() => hasPlayed(1000)).toBe(true);
  expect(await errorView.isVisible()).toBe(false);

  const [video] = medias;
  // Tells the compiler that there is a video, as medias may be empty.
  if (!video) throw new Error('The phone has no long video');
  const silent = await steps.evaluate((user, path) => user.breakPictures(path), video.path);
  // One is a file made from the long video, the other a picture given as a video.
  for (const source of [
    { url: silent, dataSourceType: 'file' },
    { url: 'assets/welcome.svg', package: 'user', dataSourceType: 'asset' },
  ] as const) {
    await play(source);
    await errorView.waitFor();
  }
  // Drops the errors that these failures have caused.
  takePageErrors();
});
