/*
 * Follows the clip behind the first page by asking the video element whether it runs and where it
 * is. The first test covers the clip with a page and sends the app to the background, before and
 * after the clip's end; the second cuts off its file and expects the picture.
 */
import type { FrameLocator } from 'playwright';
import { expect, test } from 'vitest';
import { openPhone, press, takePageErrors } from './phone';

/** Whether the clip plays, and where it is, in seconds. */
const watch = (app: FrameLocator) =>
  app.locator('video').evaluate((video: HTMLVideoElement) => ({
    isPlaying: !video.paused,
    time: video.currentTime,
  }));

test('the welcome video plays while it is in front, once, and stays on its last picture', async () => {
  const { phone, app } = await openPhone();
  await press(app, '同意');
  // Makes a new poll at each call, since the state changes after the press.
  const isPlaying = () => expect.poll(async () => (await watch(app)).isPlaying);
  await isPlaying().toBe(true);

  await press(app, '手机号登录');
  await isPlaying().toBe(false);
  await press(app, '返回');
  await isPlaying().toBe(true);
  await press(phone, 'Home');
  await isPlaying().toBe(false);
  await press(phone, '禾苗册');
  await isPlaying().toBe(true);

  const jump = (video: HTMLVideoElement) => {
    // Half a second before the end, as the clip stops at 10.
    video.currentTime = 9.5;
  };
  await app.locator('video').evaluate(jump);
  const end = { isPlaying: false, time: 10 };
  await expect.poll(() => watch(app)).toEqual(end);
  await press(app, '手机号登录');
  await press(app, '返回');
  await press(phone, 'Home');
  await press(phone, '禾苗册');
  // The expected state is there already, so time is given for a wrong restart to show.
  await phone.waitForTimeout(300);
  expect(await watch(app)).toEqual(end);
});

test('without the welcome video its picture stays', async () => {
  const { phone, app } = await openPhone();
  await phone.route('**/welcome.mp4', (route) => route.abort());
  const isAsked = phone.waitForRequest('**/welcome.mp4');
  await press(app, '同意');
  await isAsked;
  await press(app, '手机号登录');
  await press(app, '返回');
  expect(await app.locator('video').count()).toBe(0);
  await app.locator('img[src$="/welcome.svg"]').waitFor();
  // Exactly one error: a second failed request after coming back would break this.
  expect(takePageErrors()).toEqual([expect.stringContaining('Failed to load resource')]);
});
