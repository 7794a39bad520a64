/*
 * Sorts, dates, describes and publishes many photos at once, and lets two parents edit one moment
 * at the same time. Both tests do the work by hand on the mother's phone and then read the cards
 * from the server. Routes bring about the awkward moments: an answer that is lost after the server
 * has done its work, and a request for the details that is held back until the other parent has
 * saved.
 */
import type { Locator, Page } from 'playwright';
import { expect, test } from 'vitest';
import { openPicker } from './panel';
import { openPhone, press, pressAndHear, takePageErrors } from './phone';
import { publishMoments } from './publish_moments';
import { type Card, createFamily, openAlbum } from './shared_album';

/** Holds a tile, and drops it in the middle of something that may come only then. */
async function drag(phone: Page, tile: Locator, target: Locator) {
  const moveTo = async (place: Locator) => {
    // Scrolling comes first, as the box is measured in the viewport. The 5 steps give the page
    // moves on the way, as a real drag does.
    await place.scrollIntoViewIfNeeded();
    const { x = 0, y = 0, width = 0, height = 0 } = (await place.boundingBox()) ?? {};
    await phone.mouse.move(x + width / 2, y + height / 2, { steps: 5 });
  };
  await moveTo(tile);
  await phone.mouse.down();
  const app = phone.frameLocator('iframe[title="禾苗册"]');
  // The drag begins when the tile is held, not when the button goes down, so the next move waits
  // for this mark.
  await app.locator('[data-held]').waitFor({ state: 'attached' });
  await moveTo(target);
  await phone.mouse.up();
}

test('30 photos of three days are sorted, dated and described, and become the moments of a second phone', async () => {
  const { mother, dad, familyId, getCards } = await createFamily(['13370000001', '13370000002']);
  const { phone, app, page } = await openAlbum(mother);
  await openPicker(phone, { family_id: familyId, group_type: 'parent' });
  for (const newest of [1, 13, 33]) {
    for (let place = newest; place < newest + 10; place++) {
      // The end of the pattern keeps 1 from matching 10 as well. Places 1 to 10, 13 to 22 and 33
      // to 42 make 30.
      await page.getByRole('button', { name: new RegExp(`^选择(照片|视频)${place}$`) }).click();
    }
  }
  await press(app, '完成(30)');

  await page.getByRole('heading', { name: '共5条记录' }).waitFor();
  const moments = page.getByRole('article');
  const first = moments.first();
  const tile = (name: string) => first.getByRole('button', { name, exact: true });
  await drag(phone, tile('视频7'), tile('照片1'));
  // A tile's number is its place, not its file: what was 7 is now 1. For the same reason, taking
  // one of 9 away below leaves no 9.
  await tile('视频1').waitFor();
  await drag(phone, tile('照片2'), page.locator('[data-delete-area]'));
  await tile('照片9').waitFor({ state: 'hidden' });

  const last = moments.last();
  await last.getByRole('button', { name: '更改时间' }).click();
  const year = new Date().getFullYear() - 2;
  await app.getByRole('option', { name: `${year}年` }).click();
  await app.getByRole('option', { name: `${year}年`, selected: true }).waitFor();
  await press(app, '确认');
  await last.getByRole('heading', { name: `${year}年` }).waitFor();

  await first.getByRole('textbox').click();
  // The text comes as from an input method: 'xiaohe' gives way to the chosen words, and the last
  // character is still being composed when the button is pressed. It has to be published all the
  // same.
  const keyboard = await phone.context().newCDPSession(phone);
  const compose = (text: string) => {
    const selection = { selectionStart: text.length, selectionEnd: text.length };
    return keyboard.send('Input.imeSetComposition', { text, ...selection });
  };
  await compose('xiaohe');
  await keyboard.send('Input.insertText', { text: '小禾会走路' });
  await compose('了');

  // The server has done all, but nobody hears of it.
  const creation = '**/precreate/multi?*';
  await phone.route(creation, async (route) => {
    // The request is passed on before it is cut off. The second try must therefore end with the
    // same 5 moments, not with 10.
    await route.fetch();
    await route.abort();
  });
  await pressAndHear(app, '全部发布', '发布失败，请重试');
  for (const error of takePageErrors()) expect(error).toContain('net::ERR_FAILED');
  await phone.unroute(creation);
  await press(app, '全部发布');
  await app.getByRole('heading', { name: '共5条记录' }).waitFor({ state: 'detached' });

  const second = await openPhone(dad);
  await second.app.getByText('小禾会走路了').waitFor();
  const timeline = `/1/vog/moment?family_id=${familyId}&method=down`;
  const { items } = await dad.call<{ items: Card[] }>('GET', timeline);
  const ids = items.map(({ id }) => id);
  const getStatuses = async () => (await getCards(ids)).map(({ status }) => status);
  await expect.poll(getStatuses).toEqual([1, 1, 1, 1, 1]);
  const cards = await getCards(ids);
  expect(cards.map(({ content }) => content).join('')).toBe('小禾会走路了');
  const medias = cards.flatMap(({ thumbnails }) => thumbnails);
  // 30 were chosen and one was deleted. The set would be smaller than the list if a photo had been
  // stored twice.
  expect(new Set(medias.map(({ client_id }) => client_id)).size).toBe(29);
  expect(medias).toHaveLength(29);
  const described = cards.find(({ content }) => content);
  // 8 files are left of 9, and the one of another type comes first, where it was dragged.
  expect(described?.thumbnails.map((media) => media.src_file_type)).toEqual([
    3,
    ...Array(7).fill(1),
  ]);
  expect(new Date(cards.at(-1)?.publish_time ?? 0).getFullYear()).toBe(year);
});

test('what a father changes while a mother edits the same moment stays, and so does hers', async () => {
  const { mother, dad, familyId, getCards } = await createFamily(['13370000003', '13370000004']);
  const moment = { time: Date.now() - 86_400_000, text: '早安', photos: 3 };
  const [id = ''] = await publishMoments(mother, familyId, [moment]);
  const { phone, app, page } = await openAlbum(mother);
  await app.getByText('早安').waitFor();

  let release = () => {};
  const hasBegun = new Promise<void>((resolve) => {
    release = resolve;
  });
  // The details arrive after she has typed and he has saved, so she starts writing from what her
  // phone already had.
  await phone.route('**/moment/detail?*', async (route) => {
    await hasBegun;
    await route.continue();
  });
  await press(app, '更多');
  await press(app, '编辑');
  const diary = page.getByRole('textbox');
  await diary.fill('早安，妈妈在');
  const [{ thumbnails = [] } = {}] = await getCards([id]);
  await dad.call('PATCH', `/1/vog/moment/edit?family_id=${familyId}&moment_id=${id}`, {
    content: { text: '早安，爸爸在', files: thumbnails.toReversed() },
  });
  release();

  const publish = page.getByRole('button', { name: '发布', exact: true });
  const words = app.getByRole('alert').getByText('家人刚刚修改过此记录，请确认后再发布');
  await Promise.all([words.waitFor(), publish.click()]);
  for (const error of takePageErrors()) expect(error).toContain('409');
  const both = '早安，爸爸在\n早安，妈妈在';
  await expect.poll(() => diary.inputValue()).toBe(both);
  // The first try was refused as a conflict and has put both texts into the box, his before hers.
  // This one saves them.
  await publish.click();
  await diary.waitFor({ state: 'detached' });
  const [card] = await getCards([id]);
  expect(card?.content).toBe(both);
  // His reversed order of the photos stays, although her publishing came last.
  expect(card?.thumbnails.map(({ index }) => index)).toEqual([2, 1, 0]);
});
