import type { FrameLocator, Page, Route } from 'playwright';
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

/** Waits for what the server tells of a family's members. */
function waitForMembers(phone: Page, familyId: string) {
  return phone.waitForResponse(
    (answer) => answer.url().includes('/family/members?') && answer.url().includes(familyId),
  );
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
  // The server tells of the second family only after the first one is chosen again.
  const slowCalls = `**/family/members?*${second}*`;
  const slowRequest = new Promise<Route>((resolve) => void phone.route(slowCalls, resolve));
  await switchTo(app, '豆豆');
  const slowCall = await slowRequest;
  await Promise.all([waitForMembers(phone, first), switchTo(app, '小米')]);
  await Promise.all([waitForMembers(phone, second), slowCall.continue()]);
  await phone.unroute(slowCalls);
  await press(app, '微信邀请');
  await phone.getByText('我建了一个小米的成长相册').waitFor();
  await press(phone, 'Send');
  expect(await app.getByRole('button', { name: '小米亲友团' }).isVisible()).toBe(true);

  await leaveFamily(app);
  await app.getByRole('button', { name: '豆豆亲友团' }).waitFor();
  await leaveFamily(app);
  await app.getByRole('heading', { name: '宝贝信息' }).waitFor();
});
