/*
 * Opens a moment from a link, a notice and the timeline, and follows what its page shows when
 * others write, when the server is out of reach and when the moment is deleted. Owner talks to the
 * server without the phone's page, so it plays the other people and makes moments that the phone
 * hasn't seen yet. The address that publish gives serves both as the end of a link and as the
 * query of the server's calls.
 */
import { expect, test } from 'vitest';
import { Owner } from './account';
import { choose, openLink, openPage } from './panel';
import { openPhone, press, pressAndHear, takePageErrors } from './phone';
import { publishMoments } from './publish_moments';

/** Gives the address of a new moment, as links have it. */
async function publish(owner: Owner, familyId: string, text: string) {
  const moment = { time: Date.now(), text, photos: 1 };
  const [momentId = ''] = await publishMoments(owner, familyId, [moment]);
  return `family_id=${familyId}&moment_id=${momentId}`;
}

/** A mother's phone with an album in which a grandmother has a moment, too. */
async function openAlbum(phoneNumbers: [string, string]) {
  const [mother, grandma] = await Promise.all(phoneNumbers.map((number) => Owner.logIn(number)));
  // The type checker takes each entry of an array as possibly undefined, although two numbers give
  // two owners.
  if (!mother || !grandma) throw new Error('Two phones are needed');
  const familyId = await mother.createFamily('小禾');
  await grandma.join(familyId, await mother.inviteByLink(familyId));
  const own = await publish(mother, familyId, '会走路了');
  const others = await publish(grandma, familyId, '在外婆家');
  const { phone, app } = await openPhone(mother);
  await app.getByText('会走路了').waitFor();
  // Or the app asks for them just when there is something else to tap.
  await choose(phone, 'Notifications', 'Allowed');

  return {
    mother,
    grandma,
    familyId,
    own,
    others,
    phone,
    app,
    /** What lies on top. */
    page: app.locator('[data-opaque]').last(),
    openMoment: (address: string) => openLink(phone, `biztype=moment_detail&${address}`),
  };
}

test('a moment is liked from a link, answered from a notice, shared, and deleted on both phones of its author', async () => {
  const album = await openAlbum(['13360000001', '13360000002']);
  // The page is looked up anew at each use, so this one name means the moment, the notices or the
  // timeline, whichever lies on top.
  const { mother, grandma, familyId, own, phone, app, page } = album;
  // The same account on a second phone, which gets no taps and must still lose the card.
  const tablet = await openPhone(mother);
  await tablet.app.getByText('会走路了').waitFor();
  await grandma.post(`moment/interactions/comment?${own}`, { content: '真棒', parent_msg: {} });

  await album.openMoment(own);
  await page.getByRole('button', { name: '说点什么' }).waitFor();
  await page.getByRole('button', { name: '赞', exact: true }).click();
  await page.getByText('妈妈 点了赞').waitFor();
  await press(phone, 'Back');

  await openPage(phone, '/flarn/noticeListPage', { familyId });
  await app.getByRole('button', { name: '真棒' }).click();
  await page.getByRole('button', { name: '回复 奶奶' }).click();
  await app.getByRole('textbox').last().fill('谢谢');
  await press(app, '发送');
  await page.getByText('妈妈回复奶奶').waitFor();
  await page.getByRole('button', { name: '说点什么' }).waitFor();

  await page.getByRole('button', { name: '分享', exact: true }).click();
  await press(app, '分享朋友圈');
  await phone.getByText('To your own timeline').waitFor();
  await press(phone, 'Send');
  await press(app, '取消');
  // The first goes from the moment to the notices, the second from there to the timeline.
  await press(phone, 'Back');
  await press(phone, 'Back');

  await page.getByText('会走路了').click();
  await page.getByRole('button', { name: '说点什么' }).waitFor();
  await page.getByRole('button', { name: '更多' }).click();
  await press(app, '删除');
  await pressAndHear(app, '确定', '记录删除成功');
  await page.getByRole('tab', { name: '小禾' }).waitFor();
  // The second phone has to hear of the deletion by itself, which takes a while, so the count is
  // polled.
  for (const place of [app, tablet.app]) {
    await expect.poll(() => place.getByText('会走路了').count()).toBe(0);
  }
});

test('without the server a moment is there if the album has it, and a deleted one is gone', async () => {
  const album = await openAlbum(['13360000003', '13360000004']);
  const { grandma, familyId, others, phone, page } = album;
  await phone.route('**/api/**', (route) => route.abort());
  await album.openMoment(others);
  await page.getByRole('button', { name: '说点什么' }).waitFor();
  await press(phone, 'Back');
  // This reaches the server past the phone's blocked route, so the link leads to a moment that the
  // album doesn't have.
  await album.openMoment(await publish(grandma, familyId, '下雨了'));
  await page.getByText('网络异常').waitFor();
  // The retry and one more. The page of a deleted moment, at the end, has just one.
  expect(await page.getByRole('button').count()).toBe(2);
  await phone.unrouteAll();
  for (const error of takePageErrors()) expect(error).toContain('net::ERR_FAILED');
  await page.getByRole('button', { name: '重试' }).click();
  await page.getByText('下雨了').waitFor();
  await press(phone, 'Back');

  await album.openMoment(others);
  await page.getByText('在外婆家').waitFor();
  // It is deleted while its page is open, and the phone must come back to the timeline without a
  // tap.
  await grandma.call('DELETE', `/1/vog/moment?${others}`, {});
  await page.getByRole('tab', { name: '小禾' }).waitFor();
  await album.openMoment(others);
  await page.getByText('这个记录已被删除').waitFor();
  expect(await page.getByRole('button').count()).toBe(1);
});
