/*
 * Checks the two ways off the network error page, its button and the return of the network, and
 * that it blocks the back key only while its tab is the selected one.
 */
import { expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { network } from '../../platform/network';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import { PageController } from '../../toolkit/page_controller';
import { PageView } from '../../toolkit/page_view';
import { NetworkErrorPage } from './network_error_page';

test('a page that the network has kept back is tried again once that is there', async () => {
  const onTap = vi.fn();
  await showTestPage(() => <NetworkErrorPage onTap={onTap} />);
  network.change('none');
  // Losing the network is no reason to try again; only a state other than 'none' is.
  expect(onTap).not.toHaveBeenCalled();
  network.change('wifi');
  expect(onTap).toHaveBeenCalledOnce();
});

test('the back key leads nowhere as long as the error can be seen', async () => {
  // Puts a page under the tabs, so that the back key has somewhere to lead.
  await showTestPage(() => 'Home');
  const onTap = vi.fn();
  const tabs = new PageController();
  const pages = [<NetworkErrorPage key="relatives" onTap={onTap} />, 'Album'];
  const route = appNavigator.push({
    name: '/tabs',
    view: () => <PageView controller={tabs} pages={pages} />,
  });
  await screen.getByRole('button', { name: '重试' }).click();
  expect(onTap).toHaveBeenCalledOnce();
  await appNavigator.back();
  // The error page has no `data-offstage` ancestor now, so its guard refuses.
  expect(route.isOpen).toBe(true);

  tabs.jumpToPage(1);
  // Waits for the change of tabs; after it the guard of the hidden error page lets the back key
  // through.
  await expect.element(screen.getByText('Album')).toBeVisible();
  await appNavigator.back();
  expect(route.isOpen).toBe(false);
});
