import type { Page } from 'playwright';
import { openPhone, press } from './phone';

// What happens around a phone, as its panel offers it.

/** The code that the phone has got last. */
export async function readSmsCode(phone: Page) {
  return String(await phone.getByText('SMS code').locator('output').textContent());
}

/** Logs in by the phone's panel, which types no SMS code. */
export async function logIn(phone: Page, phoneNumber: string) {
  await phone.getByRole('textbox', { name: 'Phone number' }).fill(phoneNumber);
  await press(phone, 'Log in');
  await phone.getByRole('button', { name: 'Log out' }).waitFor();
}

/** Opens a new phone whose user has logged in and agreed, and lets the app have the photos. */
export async function openReadyPhone(phoneNumber: string, url?: string) {
  const { phone, app } = await openPhone(undefined, url);
  await logIn(phone, phoneNumber);
  await choose(phone, 'Photos', 'Allowed');
  await press(app, '同意');
  return { phone, app };
}

/** Chooses one of the phone's settings. Its own page of them may show the same. */
export function choose(phone: Page, setting: string, choice: string) {
  const panel = phone.getByRole('complementary', { name: 'Panel' });
  return panel.getByRole('group', { name: setting }).getByText(choice, { exact: true }).click();
}

/** Gives the phone so many photos and videos. */
export async function setMediaCount(phone: Page, count: number) {
  await phone.getByRole('textbox', { name: 'Media in all', exact: true }).fill(String(count));
  await press(phone, 'Set number');
}

/** Sets how long it takes to see whether a child is on a photo, in milliseconds. */
export const setDetectionTime = (phone: Page, time: number) =>
  phone.evaluate((time) => localStorage.setItem('phone/detectionTime', String(time)), time);

/** Opens a page of the app, as the host does. */
export async function openPage(phone: Page, path: string, params: Record<string, string> = {}) {
  const field = phone.getByRole('textbox', { name: 'Page', exact: true });
  await field.fill(`${path}?${new URLSearchParams(params)}`);
  await press(phone, 'Open page');
}

/** Opens the app by a link. */
export async function openLink(phone: Page, query: string) {
  const field = phone.getByRole('textbox', { name: 'Launch link', exact: true });
  await field.fill(query);
  await press(phone, 'Send link');
}

/** Opens the app by the link of an invitation. */
export function openInvitation(phone: Page, code: string) {
  return openLink(phone, `biztype=from_invite&biz_invite_code=${code}`);
}

/** Opens the picker for new moments of a family. */
export function openPicker(phone: Page, family: object) {
  return openPage(phone, '/flarn/filePickerPage', { family_item: JSON.stringify(family) });
}
