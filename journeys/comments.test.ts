/*
 * Takes two phones through a conversation about one photo, then checks the list of notices that it
 * leaves behind. The steps run on each app's own page and bring codes and counts back here to be
 * compared. The order counts: the family, the published photo and the listening for unread counts
 * must be there before the grandmother joins and talks, and the list is opened after all 20
 * notices have come.
 */
import { expect, test } from 'vitest';
import { openPage, openReadyPhone } from './panel';
import { load, takePageErrors } from './phone';

type BackupSteps = typeof import('./backup_steps');
type CommentSteps = typeof import('./comment_steps');
type FamilySteps = typeof import('./family_steps');
type MediaSteps = typeof import('./media_steps');

test('a mother reads what a grandmother says of a photo, also after the server was gone, and saves it', async () => {
  const mother = await openReadyPhone('13700000021');
  const families = await load<FamilySteps>(mother.app, 'family_steps.ts');
  const familyId = await families.evaluate((user) => user.createFamily('小米'));
  await mother.phone.reload();
  // The reload ends what was loaded into the page before, so these steps are loaded after it.
  const backup = await load<BackupSteps>(mother.app, 'backup_steps.ts');
  await expect.poll(() => backup.evaluate((user) => user.getFamilyIds())).toEqual([familyId]);
  const gallery = await load<MediaSteps>(mother.app, 'media_steps.ts');
  const medias = await gallery.evaluate((user) => user.findMedias(1, 1));
  const args = { familyId, medias };
  await backup.evaluate((user, args) => user.publish(args.familyId, args.medias), args);
  const getTimeline = () => backup.evaluate((user, id) => user.getTimeline(id), familyId);
  await expect.poll(getTimeline).toEqual([[1, 1]]);

  const own = await load<CommentSteps>(mother.app, 'comment_steps.ts');
  await own.evaluate((user) => user.watch());
  const inviteId = await own.evaluate((user, id) => user.invite(id), familyId);
  const momentId = await own.evaluate((user, id) => user.getMomentId(id), familyId);
  const place = { familyId, inviteId, momentId };

  const grandmother = await openReadyPhone('13700000022');
  const other = await load<CommentSteps>(grandmother.app, 'comment_steps.ts');
  const joined = other.evaluate((user, place) => user.join(place.familyId, place.inviteId), place);
  expect(await joined).toBe(0);
  const shown = await other.evaluate(
    (user, place) => user.talk(place.familyId, place.momentId, '真棒[点赞]'),
    place,
  );
  expect(shown).toEqual({ codes: [0, 0, 0, 0], likes: ['奶奶'], comments: ['真棒[点赞]'] });

  const getUnread = () => own.evaluate((user) => user.getLastUnread());
  // The like that was taken back leaves nothing: one like and one comment make 2.
  await expect.poll(getUnread).toEqual([familyId, 2, '奶奶']);
  const thanks = own.evaluate(
    (user, place) => user.comment(place.familyId, place.momentId, '谢谢'),
    place,
  );
  expect(await thanks).toBe(0);
  const answers = Array.from({ length: 18 }, (_, index) => `第${index + 1}句`);
  const answered = other.evaluate(
    (user, { place, answers }) => user.answer(place.familyId, place.momentId, '谢谢', answers),
    { place, answers },
  );
  expect(await answered).toEqual(answers.map(() => 0));
  // 18 answers on top of 2 make 20. The mother's own comment isn't counted among her unread ones.
  await expect.poll(getUnread).toEqual([familyId, 20, '奶奶']);

  const { phone, app } = mother;
  await openPage(phone, '/flarn/noticeListPage', { familyId });
  await app.getByRole('heading', { name: '消息' }).waitFor();
  const page = app.getByRole('main').last();
  const notices = page.getByRole('button');
  const footer = page.getByRole('status');
  await expect.poll(() => notices.count()).toBe(8);
  // Opening the list marks all 20 as read, also those that its first 8 rows don't show yet.
  await expect.poll(getUnread).toEqual([familyId, 0, undefined]);
  await phone.route('**/api/**', (route) => route.abort());
  // A failed load must not end the list: the next tap on the footer still brings rows 9 to 16.
  await footer.click();
  await app.getByText('加载失败！点击重试！').waitFor();
  await phone.unrouteAll();
  for (const error of takePageErrors()) expect(error).toContain('net::ERR_FAILED');
  await footer.click();
  await expect.poll(() => notices.count()).toBe(16);
  await footer.click();
  await app.getByText('没有更多数据了...').waitFor();
  // Each row ends with a date that depends on the day of the run, so the text is cut at the month.
  // The newest comes first: the 18th answer down to the 1st, then the comment, then the like.
  const texts = (await notices.allTextContents()).map((text) => text.replace(/\d+月.*$/, ''));
  expect(texts).toEqual([
    ...answers.map((answer) => `奶奶回复妈妈：${answer}`).reverse(),
    '奶奶真棒',
    '奶奶赞了你的记录',
  ]);

  const saved = own.evaluate(
    (user, place) => user.savePhoto(place.familyId, place.momentId),
    place,
  );
  expect(await saved).toEqual({ states: ['running', 'complete'], isPhoto: true });
});
