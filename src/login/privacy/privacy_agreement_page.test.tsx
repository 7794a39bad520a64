/*
 * Runs the consent page inside the app's real routes and records in `heard` what reaches the event
 * bus and the host, in order. Each test starts with the page pushed above a home page, and then
 * taps its way to consent, to a refusal, or through the policies and back.
 */
import { beforeEach, expect, test } from 'vitest';
import { page as screen } from 'vitest/browser';
import { connectTestHost } from '../../platform/test_host';
import { eventBus } from '../../shell/events/event_bus';
import { appRouter } from '../../shell/router/router';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import { AppHook } from '../app_hook';
import { PrivacyAgreementUtil } from './privacy_agreement_util';

/** What the home page and the host hear. */
let heard: string[];

beforeEach(async () => {
  heard = [];
  const phone = connectTestHost();
  phone.handle('zq.flarn.io/userTrack', () => null);
  // Keeps the bare method name, such as `exit`. `void` drops the number that `push` returns, so it
  // isn't sent as an answer.
  phone.handle('host', (method) => void heard.push(method));
  for (const event of ['CONFIRM', 'CANCEL'] as const) {
    // The bus outlives a test. Listeners left from the one before would write into the new `heard`
    // too, and events would appear twice.
    eventBus.off(`EVENT_PRIVACY_AGREEMENT_${event}`);
    eventBus.on(`EVENT_PRIVACY_AGREEMENT_${event}`, () => heard.push(event));
  }
  new AppHook().onConfigureRoutes(appRouter);
  await showTestPage(() => 'Home');
  appRouter.push('/flarn/privacyAgreementPage');
});

/**
 * `exact` is needed because 同意 is also a part of 不同意 and 不同意并关闭.
 */
const tap = (name: string) => screen.getByRole('button', { name, exact: true }).click();

test('consent is kept and told once, however often the button is tapped', async () => {
  const agree = await screen.getByRole('button', { name: '同意', exact: true }).findElement();
  expect(await PrivacyAgreementUtil.checkPrivacyAgreement()).toBe(false);
  // Clicked on the element itself, twice without a pause, so the second click comes before the
  // page can take the button away.
  (agree as HTMLElement).click();
  (agree as HTMLElement).click();
  expect(heard).toEqual(['CONFIRM']);
  expect(appNavigator.top?.name).toBe('/');
  expect(await PrivacyAgreementUtil.checkPrivacyAgreement()).toBe(true);
});

test('a refusal is final only after the notice', async () => {
  await tap('不同意');
  await tap('好的');
  await tap('不同意');
  // Going back from the notice and refusing again are not yet an answer, so nobody has been told.
  expect(heard).toEqual([]);
  await tap('不同意并关闭');
  expect(heard).toEqual(['CANCEL']);
  expect(await PrivacyAgreementUtil.checkPrivacyAgreement()).toBe(false);
});

test('the policies open above the question, and the back key ends the app', async () => {
  for (const [link, title] of [
    ['《禾苗册软件许可协议》', '软件许可及服务协议'],
    ['《隐私权政策》', '禾苗册隐私权政策'],
  ]) {
    await screen.getByRole('link', { name: link }).click();
    await expect.element(screen.getByRole('heading', { name: title })).toBeVisible();
    await tap('关闭');
  }
  await appNavigator.back();
  await expect.poll(() => heard).toEqual(['exit']);
  // The back key asks the host to end the app but doesn't pop the page, so the home page can't be
  // reached without consent.
  expect(appNavigator.top?.name).toBe('/flarn/privacyAgreementPage');
});
