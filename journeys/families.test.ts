import type { JSHandle, Page } from 'playwright';
import { expect, onTestFinished, test } from 'vitest';
import { serveSources } from '../tools/serve_sources.js';
import { logIn, openPhone, press, takePageErrors } from './phone';

type Steps = typeof import('./family_steps');

/** What the user of a phone can do, once the app has started and until it starts anew. */
async function getSteps(phone: Page) {
  const app = phone.frameLocator('iframe[title="禾苗册"]').locator('#app > *').first();
  return (await app.evaluateHandle("import('/journeys/family_steps.ts')")) as JSHandle<Steps>;
}

test('a relative answers two invitations, and all keep their families, at last without the server', async () => {
  const server = await serveSources();
  onTestFinished(server.close);
  async function openPhoneOf(phoneNumber: string) {
    const { phone } = await openPhone(undefined, server.url);
    await logIn(phone, phoneNumber);
    await phone.getByRole('button', { name: 'Log out' }).waitFor();
    return phone;
  }
  const phoneNumber = '13910000010';
  const phones = await Promise.all([
    openPhoneOf('13910000009'),
    openPhoneOf('13910000011'),
    openPhoneOf(phoneNumber),
  ]);
  const [mother, aunt, grandma] = phones;

  const isInvited = (await getSteps(mother)).evaluate(
    async (user, number) => user.inviteByNumber(await user.createFamily('小米'), number),
    phoneNumber,
  );
  expect(await isInvited).toBe(true);
  const link = (await getSteps(aunt)).evaluate(async (user) =>
    user.inviteByLink(await user.createFamily('豆豆')),
  );
  await press(aunt, 'Send');
  const code = new URL(String(await link)).searchParams.get('code');

  const answers = (await getSteps(grandma)).evaluate(async (user, code) => {
    const invitations = [await user.findInvitations()];
    user.openLink(code);
    invitations.push(await user.findInvitations());
    const results = [await user.refuseNextInvitation(), await user.acceptNextInvitation()];
    return [...invitations, results, await user.findInvitations(), await user.getFamilies()];
  }, code);
  expect(await answers).toEqual([['小米'], ['小米', '豆豆'], [true, 0], [], ['豆豆']]);

  const restarted = await Promise.all(
    phones.map(async (phone) => {
      await phone.reload();
      return getSteps(phone);
    }),
  );
  const getFamilies = (steps?: JSHandle<Steps>) => steps?.evaluate((user) => user.getFamilies());
  expect(await getFamilies(restarted[0])).toEqual(['小米']);
  expect(await getFamilies(restarted[1])).toEqual(['豆豆']);
  await server.close();
  expect(await getFamilies(restarted[2])).toEqual(['豆豆']);

  // The phones miss the server too.
  await Promise.all(phones.map((phone) => phone.context().close()));
  takePageErrors();
});
