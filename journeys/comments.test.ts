import type { JSHandle } from 'playwright';
import { expect, onTestFinished, test } from 'vitest';
import { serveSources } from '../tools/serve_sources.js';
import { logIn, openPhone, press } from './phone';

type BackupSteps = typeof import('./backup_steps');
type CommentSteps = typeof import('./comment_steps');
type FamilySteps = typeof import('./family_steps');

test("a grandmother's like and comment reach the mother, who saves the photo", async () => {
  const server = await serveSources();
  onTestFinished(server.close);
  const openApp = async (phoneNumber: string) => {
    const { phone, app } = await openPhone(undefined, server.url);
    await logIn(phone, phoneNumber);
    await phone.getByRole('button', { name: 'Log out' }).waitFor();
    await phone.getByText('Allowed', { exact: true }).first().click();
    await press(app, '同意');
    const page = app.locator('#app > *').first();
    const load = <Steps>(name: string) =>
      page.evaluateHandle(`import('/journeys/${name}.ts')`) as Promise<JSHandle<Steps>>;
    return { phone, load };
  };

  const mother = await openApp('13700000021');
  const families = await mother.load<FamilySteps>('family_steps');
  const familyId = await families.evaluate((user) => user.createFamily('小米'));
  await mother.phone.reload();
  const backup = await mother.load<BackupSteps>('backup_steps');
  await expect.poll(() => backup.evaluate((user) => user.getFamilyIds())).toEqual([familyId]);
  const medias = await backup.evaluate((user) => user.findMedias(1, 1));
  const args = { familyId, medias };
  await backup.evaluate((user, args) => user.publish(args.familyId, args.medias), args);
  const getTimeline = () => backup.evaluate((user, id) => user.getTimeline(id), familyId);
  await expect.poll(getTimeline, { timeout: 30_000 }).toEqual([[1, 1]]);

  const own = await mother.load<CommentSteps>('comment_steps');
  await own.evaluate((user) => user.watch());
  const inviteId = await own.evaluate((user, id) => user.invite(id), familyId);
  const momentId = await own.evaluate((user, id) => user.getMomentId(id), familyId);
  const place = { familyId, inviteId, momentId };

  const grandmother = await openApp('13700000022');
  const other = await grandmother.load<CommentSteps>('comment_steps');
  const joined = other.evaluate((user, place) => user.join(place.familyId, place.inviteId), place);
  expect(await joined).toBe(0);
  const shown = await other.evaluate(
    (user, place) => user.talk(place.familyId, place.momentId, '真棒[点赞]'),
    place,
  );
  expect(shown).toEqual({ codes: [0, 0, 0, 0], likes: ['奶奶'], comments: ['真棒[点赞]'] });

  const getUnread = () => own.evaluate((user) => user.getLastUnread());
  await expect.poll(getUnread).toEqual([familyId, 2, '奶奶']);
  expect(await own.evaluate((user, id) => user.readNotices(id), familyId)).toEqual([
    ['奶奶', '真棒[点赞]'],
    ['奶奶', '赞了你的记录'],
  ]);
  const saved = own.evaluate(
    (user, place) => user.savePhoto(place.familyId, place.momentId),
    place,
  );
  expect(await saved).toEqual({ states: ['running', 'complete'], isPhoto: true });
}, 120_000);
