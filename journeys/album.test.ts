/*
 * Tests the album in a browser: a random walk through several families, restarts with and without
 * a network, and the playing of videos. The walk takes a step and checks the album after it, over
 * and over, and reports the steps taken if something fails. The other two tests publish moments
 * through the server first, then open a phone and compare what it shows. Page errors are collected
 * on the side, and two of the tests take them to make sure that only expected ones came up.
 */
import type { FrameLocator } from 'playwright';
import { expect, test } from 'vitest';
import { Owner } from './account';
import { AlbumWalk } from './album_walk';
import { choose, logIn } from './panel';
import { holdCalls, openPhone, press, takePageErrors } from './phone';
import { publishMoments } from './publish_moments';
import { openTimeline } from './timeline_page';

// `npm run soak:album` walks further.
const { ALBUM_STEPS = '40', ALBUM_SEED = String(Math.trunc(Math.random() * 1e6)) } = process.env;

// The time limit grows with the walk: 40 steps get 600,000 + 40 × 3000 = 720,000 ms, which is 12
// minutes.
test(
  'tabs, cards and whatever the user does belong to one family, whatever happens',
  async () => {
    // The same seed repeats the walk's own choices, but not the delays of the server's answers,
    // which are random on the page.
    const walk = await AlbumWalk.start(Number(ALBUM_SEED));
    const done = [`Seed ${ALBUM_SEED}`];
    console.info(done[0]);
    try {
      for (let step = 1; step <= Number(ALBUM_STEPS); step++) {
        // Noted before the check, so that the last line of the report names the step after which
        // the check failed. A step that throws itself isn't in the list.
        done.push(await walk.step());
        await walk.check();
      }
    } catch (error) {
      throw new Error(done.join('\n'), { cause: error });
    }
    // What it still asks for may fail, too.
    await walk.end();
    // The phone asks for families that the user has left elsewhere.
    for (const error of takePageErrors()) expect(error).toContain('status of 403');
  },
  600_000 + Number(ALBUM_STEPS) * 3000,
);

/** Moments a day apart, the newest first. */
const makeMoments = (name: string, count: number, medias: object = {}) =>
  Array.from({ length: count }, (_, index) => ({
    time: Date.now() - index * 86_400_000,
    text: `${name}${index}`,
    ...medias,
  }));

/** Notes on the starting page what there is to see, whenever that changes. */
function watchStart() {
  // Playwright sends this function to the page as text, so it can use nothing from outside its own
  // body.
  const parts = { tabs: '[data-tab]', cards: 'article', ring: '[role="progressbar"]' };
  const screens: string[] = [];
  const look = () => {
    const shown = Object.entries(parts).filter(([, part]) => document.querySelector(part));
    const screen = shown.map(([name]) => name).join(' ');
    // Only changes are kept. The first look is always noted, even if it is empty, because
    // `screens.at(-1)` is undefined then.
    if (screen !== screens.at(-1)) screens.push(screen);
    // A frame begins with an empty document, which may give way to the app's before it is drawn.
    if (document.URL === 'about:blank') setTimeout(look);
    else requestAnimationFrame(look);
  };
  look();
  // The page shares the array itself, so later looks show up in it without another assignment.
  Object.assign(window, { screens });
}

test('a restart shows the album at once, and the next user sees nothing of it', async () => {
  const [mother, other] = await Promise.all([
    Owner.logIn('13380000003'),
    Owner.logIn('13380000004'),
  ]);
  await publishMoments(
    mother,
    await mother.createFamily('小禾'),
    makeMoments('禾', 20, { photos: 1 }),
  );
  await publishMoments(other, await other.createFamily('小苗'), makeMoments('苗', 3));
  const timeline = await openTimeline(mother);
  const { phone, app } = timeline;
  const page = app.locator('body');
  await app.getByText('禾0').waitFor();
  // Init scripts run from the next load on, so the watching begins with the first restart.
  await phone.addInitScript(watchStart);

  const restart = async () => {
    await phone.reload();
    await app.getByText('禾0').waitFor();
    // The next frame notes what there is now.
    const getScreens = () =>
      page.evaluate(() => (window as never as { screens: string[] }).screens);
    // An empty page, then tabs, then cards join to ",tabs,tabs cards"; tabs and cards together
    // give ",tabs cards". Since nothing is ever removed from the list, a progress ring that showed
    // for just one noted frame fails this for good.
    await expect.poll(async () => (await getScreens()).join()).toMatch(/^(,tabs)?,tabs cards$/);
    return timeline.readScreen();
  };
  await choose(phone, 'Network', 'None');
  await timeline.answer((route) => route.abort());
  const offline = await restart();
  // Gives late changes time to appear; the screen has to stay as it was right after the restart.
  await phone.waitForTimeout(500);
  expect(await timeline.readScreen()).toEqual(offline);

  await choose(phone, 'Network', 'Wi-Fi');
  await phone.unrouteAll();
  const release = await holdCalls(phone);
  const silent = await restart();
  expect(silent).toEqual(offline);
  // Waiting has to begin before the calls are released, or the answer could slip by unnoticed.
  const answer = phone.waitForResponse('**/api/1/vog/families*');
  release();
  await answer;
  await phone.waitForTimeout(500);
  expect(await timeline.readScreen()).toEqual(silent);
  for (const error of takePageErrors()) expect(error).toMatch(/net::ERR_|Feed error/);

  await press(phone, 'Log out');
  await app.getByRole('button', { name: '手机号登录' }).waitFor();
  // The handle keeps the array alive on the page while `look` goes on filling it frame by frame.
  // Inside, `page` is the body element. A reload before the array is read would lose it.
  const traces = await page.evaluateHandle((page) => {
    const traces: string[] = [];
    const look = () => {
      // Takes up to nine characters before the sign as well, so that a failure tells where it
      // stood. The sign doesn't count when 苗册 follows it.
      const [trace] = /[^ ]{0,9}禾(?!苗册)/.exec(page.textContent ?? '') ?? [];
      if (trace) traces.push(trace);
      requestAnimationFrame(look);
    };
    look();
    return traces;
  });
  await logIn(phone, '13380000004');
  await app.getByText('苗0').waitFor();
  expect(await traces.jsonValue()).toEqual([]);
});

/** The moments whose videos play, though they be out of sight. */
const findPlaying = (app: FrameLocator) =>
  app.locator('video').evaluateAll((videos) =>
    (videos as HTMLVideoElement[])
      .filter(({ paused, readyState }) => !paused && readyState > 1)
      .map((video) => {
        const { top, bottom } = video.getBoundingClientRect();
        const text = video.closest('article')?.querySelector('p')?.textContent;
        // A video that is partly in view counts as in sight. Otherwise the text becomes, say, "禾3
        // out of sight", which no expectation here accepts.
        return bottom > 0 && top < innerHeight ? text : `${text} out of sight`;
      }),
  );

test('one video plays after the other, in sight and on Wi-Fi only', async () => {
  const mother = await Owner.logIn('13380000005');
  const [first, second] = [await mother.createFamily('小禾'), await mother.createFamily('小苗')];
  await publishMoments(mother, first, makeMoments('禾', 12, { hasVideo: true }));
  await publishMoments(mother, second, makeMoments('苗', 1, { hasVideo: true }));
  const { phone, app } = await openPhone(mother);
  const expectPlaying = (...texts: string[]) => expect.poll(() => findPlaying(app)).toEqual(texts);
  // Playwright's `evaluate` on a locator fails if several elements match, so this needs a single
  // video on the page. Jumping to 0.2 seconds before the end lets the video end by itself.
  const finishVideo = () =>
    app.locator('video').evaluate((video: HTMLVideoElement) => {
      video.currentTime = video.duration - 0.2;
    });
  await expectPlaying('禾0');
  // The next one is in sight, too.
  await phone.mouse.move(240, 500);
  await phone.mouse.wheel(0, 250);
  await app.getByRole('button', { name: '赞', exact: true }).first().click();
  await app.getByRole('button', { name: '赞', pressed: true }).waitFor();
  await expectPlaying('禾0');
  await finishVideo();
  await expectPlaying('禾1');

  for (let i = 0; i < 20; i++) await phone.mouse.wheel(0, 150);
  // Scrolling 20 × 150 = 3000 pixels must leave exactly one video playing, and neither of the
  // first two: the pattern takes 禾2 but not 禾0 or 禾1.
  await expect.poll(() => findPlaying(app)).toEqual([expect.stringMatching(/^禾([2-9]|1\d)$/)]);
  await app.getByRole('tab', { name: '小苗' }).click();
  await expectPlaying('苗0');
  await choose(phone, 'Network', 'Mobile');
  await expectPlaying();
  await app.getByRole('tab', { name: '小禾' }).click();
  await phone.mouse.wheel(0, 500);
  // An empty list would satisfy a poll at once, before a video had the chance to start. Hence the
  // wait and a single look.
  await phone.waitForTimeout(500);
  expect(await findPlaying(app)).toEqual([]);
});
