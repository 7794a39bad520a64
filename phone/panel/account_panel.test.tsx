/*
 * Checks that the second click of a double click doesn't undo the first, once for logging in and
 * once for logging out.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { ChangeNotifier } from '../../src/platform/change_notifier';
import type { Account } from '../components/account';
import { AccountPanel } from './account_panel';

/**
 * Has just what the panel uses of an account, hence the cast below. It sets the profile before it
 * notifies, so that listeners read the new one.
 */
class TestAccount extends ChangeNotifier<void> {
  profile: object | undefined;

  async logInAs(phoneNumber: string) {
    this.profile = { nickName: '用户0001', phoneNumber };
    this.notify();
  }

  logOut() {
    this.profile = undefined;
    this.notify();
  }
}

test('a double click logs in or out, not back again', async () => {
  const account = new TestAccount();
  await page.viewport(416, 300);
  await render(<AccountPanel account={account as unknown as Account} owner="" />);
  // The delay holds the button down for a moment in each click, which gives the panel time to swap
  // its content before the second.
  await page.getByRole('button', { name: 'Log in' }).dblClick({ delay: 50 });
  await expect.element(page.getByRole('button', { name: 'Log out' })).toBeVisible();
  await page.getByRole('button', { name: 'Log out' }).dblClick({ delay: 50 });
  await expect.element(page.getByRole('button', { name: 'Log in' })).toBeVisible();
});
