import type { FrameLocator, Page } from 'playwright';
import { expect, test } from 'vitest';
import { Owner } from './account';
import { openPhone, press } from './phone';

async function switchTo(app: FrameLocator, kid: string) {
  await app.getByRole('button', { name: '亲友团' }).click();
  await press(app, kid);
}

async function leaveFamily(app: FrameLocator) {
  await press(app, '更多');
  await press(app, '退出亲友团');
  await press(app, '退出');
}

/** Lets the server tell of one family's members long after the other's. */
async function slowDown(phone: Page, familyId: string) {
  await phone.route('**/family/members?**', async (route) => {
    const isSlow = route.request().url().includes(familyId);
    await new Promise((resolve) => setTimeout(resolve, isSlow ? 1500 : 300));
    await route.continue();
  });
}

test('a grandmother invites to the family that she sees, and then leaves one after the other', async () => {
  const mother = await Owner.logIn('13720000001');
  const grandma = await Owner.logIn('13720000002');
  const [first, second] = [await mother.createFamily('小米'), await mother.createFamily('豆豆')];
  for (const family of [first, second])
    await grandma.join(family, await mother.inviteByLink(family));

  const { phone, app } = await openPhone(grandma);
  await app.getByRole('tab', { name: '亲友' }).click();
  await app.getByRole('button', { name: '小米亲友团' }).waitFor();
  await slowDown(phone, second);
  const slowRequest = phone.waitForRequest((request) => request.url().includes(second));
  const slowAnswer = phone.waitForResponse((answer) => answer.url().includes(second));
  await switchTo(app, '豆豆');
  await slowRequest;
  await switchTo(app, '小米');
  await slowAnswer;
  await press(app, '微信邀请');
  await phone.getByText('我建了一个小米的成长相册').waitFor();
  await press(phone, 'Send');
  expect(await app.getByRole('button', { name: '小米亲友团' }).isVisible()).toBe(true);

  await leaveFamily(app);
  await app.getByRole('button', { name: '豆豆亲友团' }).waitFor();
  await leaveFamily(app);
  await app.getByRole('heading', { name: '宝贝信息' }).waitFor();
});
