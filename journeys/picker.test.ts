import type { FrameLocator } from 'playwright';
import { expect, test } from 'vitest';
import { choose, logIn, openPicker, setMediaCount } from './panel';
import { load, openPhone, press } from './phone';

type Steps = typeof import('./picker_steps');

/** A phone with so many photos and videos, whose user may open the picker. */
async function openPhoneOf(phoneNumber: string, mediaCount: number, system = 'Android') {
  const { phone, app } = await openPhone();
  await choose(phone, 'System', system);
  await choose(phone, 'Photos', 'Allowed');
  await setMediaCount(phone, mediaCount);
  await logIn(phone, phoneNumber);
  await press(app, '同意');
  await app.getByRole('textbox', { name: '宝贝名字' }).waitFor();
  const steps = await load<Steps>(app, 'picker_steps.ts');
  await steps.evaluate((editor) => editor.awaitMoments());
  return {
    phone,
    app,
    getIds: () => steps.evaluate((editor) => editor.getIds()),
    hasFiles: () => steps.evaluate((editor) => editor.hasFiles()),
    /** Opens the picker for new moments. */
    openPicker: () => openPicker(phone, { family_id: '1' }),
    /** Opens the picker for the moment that has what was picked last. Completes with the picker. */
    addToMoment: () => steps.evaluate((editor) => editor.addToMoment()),
  };
}

/** Goes down by less than there is to see, and waits until that is there. */
async function scrollOn(grid: Element) {
  grid.scrollTop += 600;
  for (let frame = 0; frame < 2; frame++) await new Promise(requestAnimationFrame);
}

/** Taps a button of the page on top. Others can still be seen on their way out. */
const tap = (app: FrameLocator, name: string) =>
  app.getByRole('button', { name, exact: true }).last().click();

test('of 20,000 photos the editors get those that were chosen in the grid and the viewer', async () => {
  const { app, openPicker, addToMoment, getIds } = await openPhoneOf('13700000061', 20_000);
  await openPicker();
  await app.getByRole('heading', { name: '所有文件(20000)' }).waitFor();
  await tap(app, '完成');
  await tap(app, '选择照片1');
  const far = app.getByRole('button', { name: /^(照片|视频)401$/ });
  const grid = app.locator('[class*="_scroller_"]').last();
  // A turned wheel would still go on, and leave it behind.
  while ((await far.count()) === 0) await grid.evaluate(scrollOn);
  await far.click();
  await tap(app, '选择');
  await app.getByText('401/20000').waitFor();
  await tap(app, '完成(2)');
  await expect.poll(getIds).toHaveLength(2);
  const ids = await getIds();

  const cancelled = addToMoment();
  await tap(app, '选择照片1');
  await tap(app, '选择照片2');
  await tap(app, '取消');
  await cancelled;
  expect(await getIds()).toEqual(ids);

  const confirmed = addToMoment();
  await tap(app, '选择照片1');
  await tap(app, '照片2');
  await tap(app, '选择');
  await tap(app, '完成(2)');
  await confirmed;
  expect((await getIds())[0]).toBe(ids[1]);
  expect(await getIds()).not.toContain(ids[0]);
});

test('photos that are gone or not allowed, and an empty gallery, leave the user a way on', async () => {
  const { phone, app, openPicker } = await openPhoneOf('13700000062', 12);
  await choose(phone, 'Photos', 'Never');
  await openPicker();
  await app.getByText('无法读取相册').waitFor();
  await choose(phone, 'Photos', 'Allowed');
  await tap(app, '重试');
  // A file that is still being made goes only later.
  await app.getByRole('button', { name: '照片1', exact: true }).locator('img').waitFor();
  await press(phone, 'Delete');
  await tap(app, '照片1');
  await app.getByText('照片已删除或无法打开').waitFor();
  await tap(app, '关闭');
  await tap(app, '取消');

  await openPicker();
  await app.getByRole('heading', { name: '所有文件(11)' }).waitFor();
  await tap(app, '取消');
  await setMediaCount(phone, 0);
  await openPicker();
  await app.getByRole('heading', { name: '所有文件(0)' }).waitFor();
  await tap(app, '完成');
  await tap(app, '取消');
});

test("an iPhone's photos and videos can be looked at and chosen", async () => {
  const { app, openPicker, getIds, hasFiles } = await openPhoneOf('13700000063', 40, 'iOS');
  await openPicker();
  const video = app.getByRole('button', { name: /^视频/ }).first();
  await app.getByRole('button', { name: '照片1', exact: true }).locator('img').waitFor();
  await video.locator('img').waitFor();
  await tap(app, '选择照片1');
  await video.click();
  await app.locator('video').waitFor();
  await tap(app, '选择');
  await tap(app, '完成(2)');
  await expect.poll(getIds).toHaveLength(2);
  await expect.poll(hasFiles).toBeTruthy();
});
