import type { Route } from 'playwright';
import { expect, test } from 'vitest';
import { openPicker } from './panel';
import { press, pressAndHear, takePageErrors } from './phone';
import { type Card, createFamily, openAlbum } from './shared_album';

test('a server in trouble loses no word and no photo, and doubles none', async () => {
  const { mother, familyId, getCards } = await createFamily(['13370000007', '13370000008']);
  const { phone, app, page } = await openAlbum(mother);
  const diary = page.getByRole('textbox');
  const choose = async (...places: number[]) => {
    for (const place of places) {
      await page.getByRole('button', { name: new RegExp(`^选择(照片|视频)${place}$`) }).click();
    }
  };
  /** What becomes of the calls of that address from now on. */
  const answer = async (address: string, handle: (route: Route) => Promise<void>) => {
    await phone.unrouteAll();
    await phone.route(address, handle);
  };
  const beDown = () => answer('**/api/**', (route) => route.abort());
  /** The server does the work, but its answer gets lost. */
  const loseAnswer = (address: string) =>
    answer(address, async (route) => {
      await route.fetch();
      await route.abort();
    });

  const hear = async (button: string, words: string) => {
    // The same words may still be there from the last time.
    await app.getByRole('alert').waitFor({ state: 'detached' });
    await pressAndHear(app, button, words);
  };

  await openPicker(phone, { family_id: familyId, group_type: 'parent' });
  await choose(2, 3, 4);
  await press(app, '完成(3)');
  await diary.fill('早');
  await beDown();
  await hear('发布', '发布失败，请重试');
  await diary.fill('早安');
  await loseAnswer('**/precreate/multi?*');
  await hear('发布', '发布失败，请重试');
  await diary.fill('早安，小禾');
  await page.getByRole('button', { name: /^删除(照片|视频)1$/ }).click();
  await phone.unrouteAll();
  await page.getByRole('button', { name: '发布', exact: true }).dblclick();
  await page.getByRole('tab', { name: '小禾' }).waitFor();

  const getIds = async () => {
    const { items } = await mother.call<{ items: Card[] }>(
      'GET',
      `/1/vog/moment?family_id=${familyId}&method=down`,
    );
    return items.filter(({ status }) => status).map(({ id }) => id);
  };
  // What was given up leaves the album soon after.
  await expect.poll(getIds).toHaveLength(1);
  const [id = ''] = await getIds();
  const expectMoment = async (text: string, mediaCount: number) => {
    const getCard = async () => (await getCards([id]))[0];
    await expect.poll(async () => (await getCard())?.status).toBe(1);
    const { content, thumbnails = [] } = (await getCard()) ?? {};
    expect(content).toBe(text);
    expect(new Set(thumbnails.map(({ client_id }) => client_id)).size).toBe(mediaCount);
    expect(thumbnails).toHaveLength(mediaCount);
  };
  await expectMoment('早安，小禾', 2);

  await app.getByText('早安，小禾').waitFor();
  await press(app, '更多');
  await press(app, '编辑');
  await page.getByRole('heading', { name: '编辑记录' }).waitFor();
  await press(app, '添加照片或视频');
  await choose(5, 6);
  await press(app, '完成(2)');
  await diary.fill('晚安');
  await beDown();
  await hear('发布', '发布失败，请重试');
  await diary.fill('晚安，小禾');
  let isLost = false;
  await answer('**/moment/edit?*', async (route) => {
    const response = await route.fetch();
    if (isLost) return route.fulfill({ response });
    isLost = true;
    // Meanwhile the user types, taps again, and wants to leave.
    await phone.keyboard.type('!');
    await hear('发布', '正在发布中，请稍等');
    await press(phone, 'Back');
    await press(app, '取消');
    await route.abort();
  });
  await page.getByRole('button', { name: '发布', exact: true }).click();
  await page.getByRole('tab', { name: '小禾' }).waitFor();
  await phone.unrouteAll();
  await expectMoment('晚安，小禾', 4);

  await press(app, '更多');
  await press(app, '编辑');
  await page.getByRole('heading', { name: '编辑记录' }).waitFor();
  const remove = async (words: string) => {
    await press(app, '删除记录');
    await hear('确定', words);
  };
  await beDown();
  await remove('记录删除失败');
  await loseAnswer('**/1/vog/moment?*');
  await remove('记录删除失败');
  await phone.unrouteAll();
  await remove('记录删除成功');
  await page.getByRole('tab', { name: '小禾' }).waitFor();
  expect(await getIds()).toEqual([]);
  await expect.poll(() => app.getByText('晚安，小禾').count()).toBe(0);
  for (const error of takePageErrors()) expect(error).toContain('net::ERR_FAILED');
});
