import type { FrameLocator, JSHandle } from 'playwright';
import { expect, inject, onTestFinished, test } from 'vitest';
import { serveBuild } from '../tools/serve_app.js';
import { logIn } from './panel';
import { load, openPhone, press, takePageErrors } from './phone';

type Steps = typeof import('./family_steps');

const getSteps = (app: FrameLocator) => load<Steps>(app, 'family_steps.ts');

test('a relative answers two invitations, and all keep their families, at last without the server', async () => {
  const server = await serveBuild(inject('outDir'));
  onTestFinished(server.close);
  async function openPhoneOf(phoneNumber: string) {
    const opened = await openPhone(undefined, server.url);
    await logIn(opened.phone, phoneNumber);
    return opened;
  }
  const phoneNumber = '13910000010';
  const phones = await Promise.all([
    openPhoneOf('13910000009'),
    openPhoneOf('13910000011'),
    openPhoneOf(phoneNumber),
  ]);
  const [mother, aunt, grandma] = phones;

  const isInvited = (await getSteps(mother.app)).evaluate(
    async (user, number) => user.inviteByNumber(await user.createFamily('小米'), number),
    phoneNumber,
  );
  expect(await isInvited).toBe(true);
  const link = (await getSteps(aunt.app)).evaluate(async (user) =>
    user.inviteByLink(await user.createFamily('豆豆')),
  );
  await press(aunt.phone, 'Send');
  const code = new URL(String(await link)).searchParams.get('code');

  const answers = (await getSteps(grandma.app)).evaluate(async (user, code) => {
    const invitations = [await user.findInvitations()];
    user.openLink(code);
    invitations.push(await user.findInvitations());
    const results = [await user.refuseNextInvitation(), await user.acceptNextInvitation()];
    return [...invitations, results, await user.findInvitations(), await user.getFamilies()];
  }, code);
  expect(await answers).toEqual([['小米'], ['小米', '豆豆'], [true, 0], [], ['豆豆']]);

  const restarted = await Promise.all(
    phones.map(async ({ phone, app }) => {
      await phone.reload();
      return getSteps(app);
    }),
  );
  const getFamilies = (steps?: JSHandle<Steps>) => steps?.evaluate((user) => user.getFamilies());
  expect(await getFamilies(restarted[0])).toEqual(['小米']);
  expect(await getFamilies(restarted[1])).toEqual(['豆豆']);
  await server.close();
  expect(await getFamilies(restarted[2])).toEqual(['豆豆']);

  // The phones miss the server too.
  await Promise.all(phones.map(({ phone }) => phone.context().close()));
  takePageErrors();
});
