import type { FrameLocator } from 'playwright';
import { expect, test } from 'vitest';
import { Owner } from './account';
import { openPhone } from './phone';

/** How long the server takes to tell the user's families, in milliseconds. It tells the rest sooner. */
const delay = 600;

const sleep = (time: number) => new Promise((resolve) => setTimeout(resolve, time));

/** Taps what the home page offers, again and again until there is something to type. */
function tapUntilInput(app: FrameLocator) {
  // The frame's first, empty document has a body, too.
  return app.locator('#app').evaluate(async (page) => {
    while (!page.querySelector('input')) {
      const buttons = page.querySelectorAll<HTMLElement>('[role=tabpanel] button');
      for (const button of buttons) if (!button.closest('[inert]')) button.click();
      await new Promise((resolve) => setTimeout(resolve, 50));
    }
  });
}

test('an impatient user without a family gets one page for it and loses nothing', async () => {
  const { phone, app } = await openPhone(await Owner.logIn('13310000001'));
  const name = app.getByRole('textbox', { name: '宝贝名字' });
  await name.waitFor();

  await phone.route('**/api/**', async (route) => {
    await sleep(route.request().url().includes('/families') ? delay : delay / 6);
    await route.continue();
  });
  await phone.reload();
  await tapUntilInput(app);
  await name.fill('小禾');
  // Whatever the taps have begun is over by then.
  await sleep(3 * delay);
  expect(await name.inputValue()).toBe('小禾');
});
