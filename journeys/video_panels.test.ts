/*
 * Opens a video from the gallery page and works its controls by mouse, in the page and in full
 * screen. The place is read from the seek bar, while the turn, the darkness and the bars are read
 * from the phone around the app's frame. Three rounds enter full screen alike and leave it in
 * different ways, and each must end with the usual phone and the same place in the video.
 */
import type { Locator } from 'playwright';
import { expect, test } from 'vitest';
import { choose, openPage } from './panel';
import { openPhone, press } from './phone';

test('a video plays, pauses and jumps, and fills the turned screen', async () => {
  const { phone, app } = await openPhone();
  await press(app, '同意');
  await app.getByRole('button', { name: '手机号登录' }).waitFor();
  await choose(phone, 'Photos', 'Allowed');
  await openPage(phone, '/flarn/gallery');
  await press(app, '读取视频');
  await app.getByRole('button', { name: '播放 defaultPanel', exact: true }).first().click();

  /** From 0 to 1, of the view's width and height. */
  const drag = async (view: Locator, from: [number, number], to = from) => {
    const { x = 0, y = 0, width = 0, height = 0 } = (await view.boundingBox()) ?? {};
    await phone.mouse.move(x + from[0] * width, y + from[1] * height);
    await phone.mouse.down();
    // Moves in four steps, so that the view sees a drag and not one leap. Without a second point
    // it is a tap.
    await phone.mouse.move(x + to[0] * width, y + to[1] * height, { steps: 4 });
    await phone.mouse.up();
  };
  const seekBar = app.getByRole('slider', { name: '播放进度', includeHidden: true }).first();
  // The bar counts to 10,000: a value of 7000 is 0.7.
  const getPlace = async () => Number(await seekBar.inputValue()) / 10_000;

  const surfaces = app.getByRole('button', { name: /^(显示|隐藏)控制栏$/ });
  /** Those of the last time may still be there, and about to go. */
  const showControls = async (surface = surfaces.first()) => {
    const tap = () => surface.click({ position: { x: 9, y: 99 } });
    await tap();
    // The label names what the next tap does. If it offers to show the controls, the first tap has
    // just hidden them, and a second brings them back.
    if ((await surface.getAttribute('aria-label')) === '显示控制栏') await tap();
  };
  const control = async (name: string) => {
    await showControls();
    await press(app, name);
  };

  const frame = phone.locator('iframe[title="禾苗册"]');
  const film = phone.locator('[class*="film"]');
  const getPhone = async () => {
    const { width = 0, height = 0 } = (await frame.boundingBox()) ?? {};
    const darkness = await film.evaluate((film) => Number(getComputedStyle(film).opacity));
    // The text is sought outside the frame, so the player's own times are not mistaken for the
    // clock.
    const hasBars = await phone.getByText(/^\d\d:\d\d$/).isVisible();
    return { isTurned: width > height, isDark: darkness > 0, hasBars };
  };
  const usual = { isTurned: false, isDark: false, hasBars: true };
  expect(await getPhone()).toEqual(usual);

  // The phone may still be drawing the video.
  await seekBar.waitFor({ state: 'attached' });
  // Paused, or the place would run on between a drag and its check.
  await control('暂停');
  for (const [system, leave] of [
    ['Android', () => press(app, '返回')],
    ['Android', () => press(phone, 'Back')],
    ['iOS', () => press(app, '退出全屏')],
  ] as const) {
    await phone.getByText(system, { exact: true }).click();
    await showControls();
    await drag(seekBar, [0.2, 0.5]);
    // One digit allows a difference of less than 0.05.
    await expect.poll(getPlace).toBeCloseTo(0.2, 1);
    await control('播放');
    await control('暂停');
    await showControls();
    await drag(seekBar, [0.2, 0.5], [0.7, 0.5]);
    await expect.poll(getPlace).toBeCloseTo(0.7, 1);

    await control('全屏');
    const exit = app.getByRole('button', { name: '退出全屏', includeHidden: true });
    await exit.waitFor({ state: 'attached' });
    // One drag down on the left and one on the right; the darkness shows at once, the other is
    // checked after the loop.
    await drag(frame, [0.2, 0.3], [0.2, 0.6]);
    await drag(frame, [0.8, 0.3], [0.8, 0.6]);
    await expect.poll(getPhone).toEqual({ isTurned: true, isDark: true, hasBars: false });
    // Both views may have a surface now, and the last one belongs to the full screen.
    await showControls(surfaces.last());
    await leave();
    await expect.poll(getPhone).toEqual(usual);
    expect(await getPlace()).toBeCloseTo(0.7, 1);
  }
  // What has been slid down stays so.
  expect(await phone.getByRole('radio', { name: '100%' }).last().isChecked()).toBe(false);
});
