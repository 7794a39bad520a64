/*
 * Publishes moments straight to the server and checks what the timeline page shows of them. Most
 * tests collect the texts of overlapping screens while scrolling; a Set then keeps each text where
 * it was first seen, so the result can be compared with the published order. Routes stand in for a
 * server that is slow, failing or gone. Errors caused on purpose are taken by forgiveFailures,
 * which lets no other kind pass.
 */
import type { Route } from 'playwright';
import { expect, test } from 'vitest';
import { Owner } from './account';
import { choose } from './panel';
import { holdCalls, openPhone, press, pressAndHear, takePageErrors } from './phone';
import { publishMoments } from './publish_moments';
import { openTimeline } from './timeline_page';

const hour = 3_600_000;
/**
 * Fixed once, so that series made at different moments of a test keep their exact distances.
 */
const start = Date.now();

/** Moments six hours apart, the newest first. Each text begins with its day. */
const makeMoments = (count: number, name: string, photos = 0, newest = start) =>
  Array.from({ length: count }, (_, index) => {
    // Four moments make a day: index 4 lies 24 hours before index 0.
    const time = newest - index * 6 * hour;
    // The time zone is given so that the day does not depend on the machine.
    const day = new Date(time).toLocaleDateString('zh-CN', {
      dateStyle: 'long',
      timeZone: 'Asia/Shanghai',
    });
    // With photos 3 the counts run 0, 1, 2, 0 and so on. With 0 the left side wins, as index % 0
    // would be NaN.
    return { time, text: `${day} ${name}${index}`, photos: photos && index % photos };
  });

async function createFamily(phoneNumber: string) {
  const mother = await Owner.logIn(phoneNumber);
  return { mother, familyId: await mother.createFamily('小禾') };
}

/** What a phone may tell of while it has no server. */
function forgiveFailures() {
  for (const error of takePageErrors()) expect(error).toMatch(/net::ERR_|Feed error/);
}

test('a first opening without the server says so, and a tap loads the days down to the end', async () => {
  const { mother, familyId } = await createFamily('13340000001');
  // Days that are known by their dates.
  const moments = makeMoments(50, '第', 3, start - 72 * hour);
  await publishMoments(mother, familyId, moments);
  const timeline = await openTimeline(mother);
  const { phone, app } = timeline;
  await timeline.answer((route) => route.abort());
  await timeline.show();
  const retry = app.getByRole('button', { name: '网络出错，点击重新加载' });
  await retry.waitFor();
  forgiveFailures();
  await phone.unrouteAll();
  await retry.click();
  await app.getByText('第0').waitFor();

  const screens = await timeline.readToEnd();
  // Goes back up in smaller steps than a whole jump, so that pinned days are also read on the way
  // up. The texts met again do not change the Set.
  while ((await timeline.getTexts())[0] !== moments[0]?.text) {
    await timeline.scroll(-600);
    screens.push(await timeline.readScreen());
  }
  const texts = screens.flatMap(({ moments }) => moments.map(({ text }) => text));
  expect([...new Set(texts)]).toEqual(moments.map(({ text }) => text));
  const pinned = screens.filter(({ day }) => day);
  // Keeps the loop below from passing with hardly anything to check.
  expect(pinned.length).toBeGreaterThan(10);
  // The space after the day makes sure that the pinned text is the whole date and not just its
  // beginning.
  for (const { day, moments } of pinned) expect(moments[0]?.text).toContain(`${day} `);
});

test('an old cache is there before any answer, and what is being read stays in its place', async () => {
  const { mother, familyId } = await createFamily('13340000002');
  await publishMoments(mother, familyId, makeMoments(30, '第', 4));
  const timeline = await openTimeline(mother);
  const { phone, app } = timeline;
  await timeline.show();
  await app.getByText('第0').waitFor();
  // These fall among the known ones: 新0 is an hour newer than 第0, and 新1 lies an hour above 第1.
  await publishMoments(mother, familyId, makeMoments(10, '新', 4, start + hour));

  // Runs in each document before its own scripts, so after the restart the cache seems an hour
  // older. Only Date.now is moved; new Date() still tells the real time.
  await phone.addInitScript(() => {
    const now = Date.now;
    Date.now = () => now() + 3_600_000;
  });
  // Must come before the restart, so that whatever appears there cannot stem from an answer.
  const release = await holdCalls(phone);
  await timeline.restart();
  await app.getByText('第0').waitFor();
  await timeline.scroll(1500);
  const before = await timeline.readScreen();
  // Waiting starts before the release, or a quick answer could be missed.
  const answer = phone.waitForResponse('**/api/1/vog/moment?*');
  release();
  await answer;
  await phone.waitForTimeout(300);
  // The screens include the top of each card, so even a small shift would show.
  expect(await timeline.readScreen()).toEqual(before);
  await timeline.goToTop();
  await app.getByText('新0').waitFor();
});

test('what another phone has published comes by a pull, and each moment is there once', async () => {
  const { mother, familyId } = await createFamily('13340000003');
  const known = makeMoments(30, '第', 3);
  await publishMoments(mother, familyId, known);
  const timeline = await openTimeline(mother);
  const { app } = timeline;
  await timeline.show();
  await app.getByText('第0').waitFor();

  // Runs from 150 hours after start down to 6 hours after it, 24 steps of 6 hours, and so ends
  // just above 第0.
  const first = makeMoments(25, '早', 3, start + 150 * hour);
  await publishMoments(mother, familyId, first);
  await timeline.pullByFinger();
  await app.getByText('早0').waitFor();
  // Starts 3 hours below 第0, so each of these falls between two moments that the phone already
  // has.
  const between = makeMoments(25, '中', 3, start - 3 * hour);
  await publishMoments(mother, familyId, between);
  const top = makeMoments(1, '顶', 3, start + 160 * hour);
  await publishMoments(mother, familyId, top);
  await timeline.pullByMouse();
  await app.getByText('顶0').waitFor();

  // Only the first request for older moments is cut off; later ones go through, so one tap is
  // enough to go on.
  let isCutOff = false;
  await timeline.answer(async (route) => {
    const isOlder = route.request().url().includes('method=up');
    if (isCutOff || !isOlder) return route.continue();
    isCutOff = true;
    await route.abort('connectionreset');
  });
  const screens = await timeline.readToEnd('加载失败，点击重试');
  forgiveFailures();
  await app.getByText('加载失败，点击重试').click();
  // The failure text has to go before the reading continues to the real end.
  await app.getByText('加载失败，点击重试').waitFor({ state: 'hidden' });
  screens.push(...(await timeline.readToEnd()));
  const texts = new Set(screens.flatMap(({ moments }) => moments.map(({ text }) => text)));
  // All 81 times differ, so the order is unambiguous.
  const all = [...known, ...first, ...between, ...top].toSorted((a, b) => b.time - a.time);
  expect([...texts]).toEqual(all.map(({ text }) => text));
});

test('a clean reload while older cards load never empties the list', async () => {
  const { mother, familyId } = await createFamily('13340000004');
  const moments = makeMoments(60, '第', 3);
  await publishMoments(mother, familyId, moments);
  const timeline = await openTimeline(mother);
  const { phone, app } = timeline;
  await timeline.show();
  await app.getByText('第0').waitFor();
  const countFrames = await timeline.watchForGaps();

  // Each round meets another timing: older cards that come at once, late, or not at all.
  const servers = {
    fast: (route: Route) => route.continue(),
    async slow(route: Route) {
      await phone.waitForTimeout(700);
      await route.continue();
    },
    async failing(route: Route) {
      await phone.waitForTimeout(300);
      await route.abort();
    },
  };
  for (const answer of Object.values(servers)) {
    const requests: (string | null)[] = [];
    // Also removes the command route that the previous round's reload has set.
    await timeline.answer((route) => {
      const { searchParams } = new URL(route.request().url());
      const isReload = searchParams.get('include_rank') === '1';
      requests.push(isReload ? 'reload' : searchParams.get('method'));
      return answer(route);
    });
    // Far enough to reach the end of what is loaded, which must lead to exactly one request for
    // older cards.
    await timeline.scroll(30_000);
    await expect.poll(() => requests).toEqual(['up']);
    await timeline.goToTop();
    // Comes right after that request, so with the slow server both are under way together.
    await timeline.reload(familyId);
    await expect.poll(() => requests).toContain('reload');
    // Longer than the 700 ms of the slow server, so the delayed answers have time to arrive.
    await phone.waitForTimeout(1000);
    expect(await timeline.getTexts()).toContain(moments[0]?.text);
  }
  forgiveFailures();
  expect(await countFrames()).toEqual({ empty: 0, all: expect.any(Number) });
  // The failing round has left its failure text at the end of the list. A tap there must still
  // lead down to the oldest moment.
  await phone.unrouteAll();
  await timeline.readToEnd('加载失败，点击重试');
  await app.getByText('加载失败，点击重试').click();
  const screens = await timeline.readToEnd();
  expect(screens.at(-1)?.moments.at(-1)?.text).toBe(moments.at(-1)?.text);
});

test('deleted moments are gone from the phone', async () => {
  const { mother, familyId } = await createFamily('13340000005');
  const ids = await publishMoments(mother, familyId, makeMoments(25, '第'));
  const timeline = await openTimeline(mother);
  const { phone, app } = timeline;
  // Requests are cut off before the restart, so a moment that appeared now could only come from
  // the phone itself.
  const restartOffline = async () => {
    await timeline.answer((route) => route.abort());
    await timeline.restart();
    await app.getByText('网络出错，点击重新加载').waitFor();
    expect(await timeline.getTexts()).toEqual([]);
    forgiveFailures();
  };
  await timeline.show();
  await app.getByText('第0').waitFor();
  for (const id of ids) {
    const query = `family_id=${familyId}&moment_id=${id}`;
    await mother.call('DELETE', `/1/vog/moment?${query}`, {});
  }
  await timeline.pullByMouse();
  await press(app, '智能备份更多照片');
  await press(app, '取消');
  await restartOffline();

  await phone.unrouteAll();
  const moments = makeMoments(25, '新');
  await publishMoments(mother, familyId, moments);
  // No pull and no tap comes before this: the phone has to find the new moments by itself.
  await app.getByText('新0').waitFor();
  const screens = await timeline.readToEnd();
  const texts = screens.flatMap(({ moments }) => moments.map(({ text }) => text));
  expect([...new Set(texts)]).toEqual(moments.map(({ text }) => text));
});

test('what a grandmother says reaches the mother, also after the server was gone, and a link shows it to friends', async () => {
  const { mother, familyId } = await createFamily('13340000006');
  const grandma = await Owner.logIn('13340000007');
  await grandma.join(familyId, await mother.inviteByLink(familyId));
  const moments = [{ time: start, text: '会走路了', photos: 1 }];
  const [momentId] = await publishMoments(mother, familyId, moments);
  const path = `moment/interactions/comment?family_id=${familyId}&moment_id=${momentId}`;
  await mother.post(path, { content: '奶奶快看', parent_msg: {} });

  const openAlbum = async (owner: Owner) => {
    const { phone, app } = await openPhone(owner);
    await app.getByText('会走路了').waitFor();
    // Or the app asks for them once the moment is liked.
    await choose(phone, 'Notifications', 'Allowed');
    return { phone, app };
  };
  const own = await openAlbum(mother);
  const { phone, app } = await openAlbum(grandma);
  const field = app.getByRole('textbox');

  // With all calls failing, like and comment must each say so and leave no trace in the card.
  await phone.route('**/api/**', (route) => route.abort());
  await pressAndHear(app, '赞', '点赞失败请重试');
  await press(app, '评论');
  await field.fill('真棒');
  await pressAndHear(app, '发送', '评论失败请重试');
  await expect.poll(() => app.getByText(/点了赞|真棒/).count()).toBe(0);
  await phone.unrouteAll();
  forgiveFailures();

  await press(app, '赞');
  await app.getByText('奶奶 点了赞').waitFor();
  await press(app, '评论');
  // The text that could not be sent is still in the field.
  await expect.poll(() => field.textContent()).toBe('真棒');
  await press(app, '发送');
  await app.getByText('奶奶：真棒').waitFor();
  // Tapping the mother's comment turns the next text into a reply to her.
  await app.getByText('奶奶快看').click();
  await field.fill('看到了');
  await press(app, '发送');
  await app.getByText('奶奶回复妈妈：看到了').waitFor();

  // The like, the comment and the reply make three.
  await own.app.getByText('3条新消息').waitFor();
  await own.app.getByRole('tab', { name: '禾苗册' }).dblclick();
  await own.app.getByText('奶奶回复妈妈：看到了').waitFor();
  await own.app.getByText('奶奶：真棒').waitFor();
  await own.app.getByText('奶奶 点了赞').waitFor();
  await press(own.app, '分享');
  const link = await own.phone.getByText(/^https?:/).textContent();
  // Or the album might not scroll after this.
  expect(await own.phone.locator('[inert] iframe').count()).toBe(0);
  // Still the keyboard stays out of it.
  const getFocused = () => own.phone.evaluate(() => document.activeElement?.tagName);
  await expect.poll(getFocused).not.toBe('IFRAME');
  await own.phone.keyboard.press('Shift+Tab');
  expect(await getFocused()).not.toBe('IFRAME');
  await press(own.phone, 'Send');

  const friend = await openPhone(undefined, link ?? '');
  await friend.phone.getByText('会走路了').waitFor();
  const photo = friend.phone.getByRole('img');
  const getWidth = () => photo.evaluate((img: HTMLImageElement) => img.naturalWidth);
  // A width above 0 means that the picture itself has arrived, not just its element.
  await expect.poll(getWidth).toBeGreaterThan(0);
  // Checked last, since count does not wait and would also give 0 on an empty page.
  expect(await friend.phone.getByText('真棒').count()).toBe(0);
});
