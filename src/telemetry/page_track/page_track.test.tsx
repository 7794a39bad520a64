/*
 * Checks when the entry of a page reaches the host's tracker, for pages on routes, in tabs and
 * with an owner that activates them. The test host notes each call, and `expectCalls` compares the
 * whole list and starts a new one. A visit to the background shows who is active: an active page
 * answers it with two calls, an inactive one with none.
 */
import type { JSX } from 'react';
import { beforeEach, expect, test } from 'vitest';
import { render } from 'vitest-browser-react';
import { lifecycle } from '../../platform/lifecycle';
import { connectTestHost } from '../../platform/test_host';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import { CustomPageUserTrackController } from './custom_page_user_track_controller';
import { RouteAwareUserTrackWidget } from './route_aware_user_track_widget';
import { TabUserTrackWidget } from './tab_user_track_widget';

/** What the host's tracker hears: the entries of pages by their position code and family. */
let calls: string[];

beforeEach(() => {
  calls = [];
  connectTestHost().handle('zq.flarn.io/userTrack', (method, args) => {
    const { param } = (args ?? {}) as { param?: Record<string, string> };
    calls.push(param ? `${param.spm} ${param.family}` : method);
    return null;
  });
});

/** Expects these calls since the last time, and no others. */
async function expectCalls(...expected: string[]) {
  // Calls may arrive late, hence the polling. One that comes after the match lands in the new list
  // and fails the next expectation.
  await expect.poll(() => calls).toEqual(expected);
  calls = [];
}

const enter = (page: string, family = 'none') => [
  'pageDisAppear',
  'pageAppear',
  `kirn.${page}.0.0 ${family}`,
];

function visitBackground() {
  lifecycle.change('paused');
  lifecycle.change('resumed');
}

const page = (name: string) => (
  <RouteAwareUserTrackWidget
    delegate={{ spmBPoint: name, pageName: `page_${name}`, params: { family: 'none' } }}
  >
    <p>{name}</p>
  </RouteAwareUserTrackWidget>
);
const dialog = { view: () => 'Really?', isOpaque: false };

test('a page is entered when it opens and when what covers it closes', async () => {
  await showTestPage(() => page('album'));
  await expectCalls(...enter('album'));
  visitBackground();
  await expectCalls('pageDisAppear', 'pageAppear');

  const route = appNavigator.push(dialog);
  // The dialog covers the page, which is inactive and must stay silent here. Only the entry after
  // the close is expected.
  visitBackground();
  route.close();
  await expectCalls(...enter('album'));
});

test('pages that close together leave nothing behind, and the one below is entered once', async () => {
  await showTestPage(() => page('album'));
  await expectCalls(...enter('album'));
  for (const name of ['detail', 'edit']) {
    appNavigator.push({ name, view: () => page(name) });
    await expectCalls(...enter(name));
  }
  appNavigator.push(dialog);
  // Closes the dialog and both pages at once. The page between them must not be entered on the way
  // down.
  appNavigator.popUntil('/');
  await expectCalls(...enter('album'));
  // A single pair of calls proves that the closed pages no longer follow the lifecycle.
  visitBackground();
  await expectCalls('pageDisAppear', 'pageAppear');
});

test('a page that is covered before it can be seen is entered when it comes on top', async () => {
  let load = (_: JSX.Element) => {};
  // Keeps the view pending, so that the dialog is on top before the page is first rendered.
  await showTestPage(() => new Promise<JSX.Element>((resolve) => (load = resolve)));
  const route = appNavigator.push(dialog);
  load(page('album'));
  await expect.element(document.body).toHaveTextContent('album');
  visitBackground();
  route.close();
  await expectCalls(...enter('album'));
});

test('the page of a tab is entered when the tab is selected, with what it then shows', async () => {
  const tab = (isActive: boolean, family: string) => (
    <TabUserTrackWidget
      isActive={isActive}
      delegate={{ spmBPoint: 'account', pageName: 'page_account', params: { family } }}
    >
      {family}
    </TabUserTrackWidget>
  );
  const { rerender, unmount } = await render(tab(true, 'first'));
  await expectCalls(...enter('account', 'first'));
  // The tab stays selected, so new parameters alone make no entry.
  await rerender(tab(true, 'second'));
  await rerender(tab(false, 'second'));
  visitBackground();
  // The new delegate is stored before the tab is activated, so the entry carries "third" and not
  // "second".
  await rerender(tab(true, 'third'));
  await expectCalls(...enter('account', 'third'));

  await unmount();
  visitBackground();
  // An empty list would match at once, so stray calls get time to arrive first.
  await new Promise((resolve) => setTimeout(resolve, 20));
  await expectCalls();
});

test('an owner tells when its page is active, and with what', async () => {
  const params = { family: 'none' };
  const tracker = new CustomPageUserTrackController({ spmBPoint: 'album', pageName: '', params });
  tracker.setActive(true);
  await expectCalls(...enter('album'));
  // Activating an active page is a new entry, and its own family wins over the common one.
  tracker.setActive(true, { extParams: { family: 'first' } });
  await expectCalls(...enter('album', 'first'));
  // The second activation has replaced the first subscription, so there is one pair of calls and
  // not two.
  visitBackground();
  await expectCalls('pageDisAppear', 'pageAppear');
  // No component does this on unmount here, so the owner has to end the subscription.
  tracker.setActive(false);
});
