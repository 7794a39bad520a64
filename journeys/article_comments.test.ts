/*
 * Reads, sorts, likes and answers the comments of the sample article, on a phone without a log-in.
 * Calls for content are cut off twice, once while reading on and once while answering, and each
 * time the same action has to work afterwards. At the end the page is reloaded and a second phone
 * opens the article, to tell what belongs to one reader from what everybody sees.
 */
import { expect, test } from 'vitest';
import { openPage } from './panel';
import { openPhone, press, pressAndHear, takePageErrors } from './phone';

/** A phone on which nobody has logged in, with the sample article. */
async function openArticle() {
  const { phone, app } = await openPhone();
  await press(app, '同意');
  return { phone, ...(await reopenArticle(phone, app)) };
}

type Phone = Awaited<ReturnType<typeof openPhone>>;

/**
 * The log-in button shows that the app has started, which has to come before opening a page in it.
 * This serves a first start and a reload alike.
 */
async function reopenArticle(phone: Phone['phone'], app: Phone['app']) {
  await app.getByRole('button', { name: '手机号登录' }).waitFor();
  await openPage(phone, '/flarn/article', { id: '17666474540323656139' });
  const comments = app.getByRole('region', { name: '评论' });
  return { app, comments, all: comments.getByRole('article') };
}

test('comments are read, liked and answered, also after the server was out of reach, and others read that', async () => {
  const { phone, app, comments, all } = await openArticle();
  const end = comments.getByRole('status');
  await expect.poll(() => all.count()).toBe(10);

  await phone.route('**/content/**', (route) => route.abort());
  await end.scrollIntoViewIfNeeded();
  await end.getByText('加载失败').waitFor();
  expect(await all.count()).toBe(10);
  await phone.unrouteAll();
  await phone.mouse.move(200, 400);
  // Scrolls up a little first, so that there is a way down again even when the list already stands
  // at its end. Polling repeats this until all 25 comments are there.
  const readOn = async () => {
    await phone.mouse.wheel(0, -300);
    await phone.mouse.wheel(0, 5000);
    return all.count();
  };
  await expect.poll(readOn).toBe(25);
  await end.getByText('没有更多了').waitFor();
  await press(app, '按热度');
  // Another order starts the list anew with its first 10.
  await expect.poll(() => all.count()).toBe(10);
  const first = all.first();
  await first.getByText('我蹲不下去喽').waitFor();
  await expect.poll(readOn).toBe(25);

  await first.getByRole('button', { name: '赞 64' }).click();
  await first.getByRole('button', { name: '赞 65', pressed: true }).waitFor();
  await phone.route('**/content/**', (route) => route.abort());
  await first.getByRole('button', { name: '回复' }).click();
  await app.getByRole('textbox', { name: '评论' }).fill('我也是');
  await app.getByRole('button', { name: '[捂嘴巴]' }).first().click();
  await pressAndHear(app, '发送', '评论失败请重试');
  expect(await first.getByText('我也是').count()).toBe(0);
  await phone.unrouteAll();
  for (const error of takePageErrors()) expect(error).toContain('net::ERR_FAILED');
  // Nothing is filled in again: the text and the emoji from the failed try must still be there to
  // be sent.
  await first.getByRole('button', { name: '回复' }).click();
  await press(app, '发送');
  const answer = '待接入账号：我也是';
  await first.getByText(answer).getByRole('img', { name: '[捂嘴巴]' }).waitFor();

  await phone.reload();
  const [again, other] = await Promise.all([reopenArticle(phone, app), openArticle()]);
  await Promise.all([press(again.app, '按热度'), press(other.app, '按热度')]);
  // The count of 65 is the same for both readers, but only the one who liked the comment sees the
  // button pressed.
  await again.all.first().getByRole('button', { name: '赞 65', pressed: true }).waitFor();
  await again.all.first().getByText(answer).waitFor();
  await other.all.first().getByRole('button', { name: '赞 65', pressed: false }).waitFor();
  await other.all.first().getByText(answer).waitFor();
});
