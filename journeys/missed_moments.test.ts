import { expect, test } from 'vitest';
import { choose } from './panel';
import { holdCalls, press } from './phone';
import { publishMoments } from './publish_moments';
import { createFamily, openAlbum } from './shared_album';
import { openTimeline } from './timeline_page';

test('what the mother publishes shows by itself, also what the phone has missed', async () => {
  const { mother, dad, familyId } = await createFamily(['13390000001', '13390000002']);
  let time = Date.now();
  const publish = (photos: number, ...texts: string[]) => {
    const moments = texts.map((text) => ({ text, photos, time: ++time }));
    return publishMoments(mother, familyId, moments);
  };
  const makeTexts = (name: string) => Array.from({ length: 15 }, (_, index) => `${name}${index}.`);

  await publish(1, ...makeTexts('第'));
  const timeline = await openTimeline(dad);
  const { phone, app, readScreen } = timeline;
  await app.getByText('第14.').waitFor();
  const countFrames = await timeline.watchForGaps();
  await publish(1, '打开着');
  await app.getByText('打开着').waitFor();

  await timeline.scroll(1500);
  const before = await readScreen();
  const followed = phone.waitForResponse('**/moment/multi/get*');
  await publish(1, '在上面');
  await followed;
  expect(await readScreen()).toEqual(before);
  await timeline.goToTop();
  await app.getByText('在上面').waitFor();
  expect(await countFrames()).toEqual({ empty: 0, all: expect.any(Number) });

  await choose(phone, 'Network', 'None');
  await publish(1, '没有网络');
  await choose(phone, 'Network', 'Wi-Fi');
  await app.getByText('没有网络').waitFor();

  const url = phone.url();
  await phone.goto('about:blank');
  await publish(0, ...makeTexts('关着'));
  let pages = 0;
  await phone.route('**/api/1/vog/moment?*', (route) => {
    pages++;
    return route.continue();
  });
  await phone.goto(url);
  await app.getByText('关着14.').waitFor();
  // Not one for each moment.
  expect(pages).toBeLessThan(5);
});

test('what the mother changes just before the app ends shows after the next start', async () => {
  const { mother, familyId } = await createFamily(['13390000003', '13390000004']);
  await publishMoments(mother, familyId, [{ text: '早上', photos: 1, time: Date.now() }]);
  const { phone, app } = await openAlbum(mother);
  const moment = app.getByRole('article');
  /** Does something of which the server's answer doesn't reach the app. */
  const endAfter = async (call: string, change: () => Promise<void>) => {
    const done = new Promise<void>((resolve) => {
      void phone.route(call, (route) => void route.fetch().then(() => resolve()));
    });
    await change();
    await done;
    await phone.reload();
  };

  await endAfter('**/interactions/comment?*', async () => {
    await moment.getByRole('button', { name: '评论' }).click();
    await app.getByRole('textbox').fill('真好看');
    await press(app, '发送');
  });
  await moment.getByText('真好看').waitFor();

  // The first tap can come before what looks for such changes.
  const release = await holdCalls(phone, '**/moment_manager-*');
  await endAfter('**/moment/edit?*', async () => {
    await moment.getByRole('button', { name: '更多' }).click();
    await press(app, '编辑');
    await app.getByRole('textbox').fill('晚上');
    await press(app, '发布');
  });
  await press(app, '赞');
  release();
  await moment.getByText('晚上').waitFor();
});
