import type { FrameLocator, JSHandle, Page } from 'playwright';
import { expect } from 'vitest';
import { listMoments } from '../tools/soak_backup/list_moments';
import { logIn, setMediaCount } from './panel';
import { load, openPhone, press } from './phone';

type GallerySteps = typeof import('./gallery_steps');
type Steps = typeof import('./scan_steps');

/** A phone with so many photos and videos, whose user has logged in and agreed. */
export async function openPhoneOf(phoneNumber: string, mediaCount: number, url?: string) {
  const { phone, app } = await openPhone(undefined, url);
  await setMediaCount(phone, mediaCount);
  await logIn(phone, phoneNumber);
  await press(app, '同意');
  return { phone, app };
}

export const loadSteps = (app: FrameLocator) => load<Steps>(app, 'scan_steps.ts');

/** Has the user create a family, on the app's own page. */
export async function createFamily(app: FrameLocator) {
  await app.getByRole('textbox', { name: '宝贝名字' }).fill('小禾');
  await app.getByText('女宝').click();
  await press(app, '宝贝生日');
  await press(app, '确认');
  await press(app, '开始备份相册');
}

export const waitForEnd = (steps: JSHandle<Steps>) =>
  expect.poll(() => steps.evaluate((user) => user.isScanning())).toBe(false);

/** The moments that the server has of a family. */
export const listStoredMoments = (id: string) => listMoments(String(process.env.ALBUM_DATA), id);

/** The SHA-256 of all photos and videos that the server has of a family. */
export const listStored = (id: string) =>
  listStoredMoments(id)
    .flatMap(({ files }) => files)
    .sort();

/**
 * Waits until the server has these photos and videos of the phone for a family, once, and no others.
 * Without paths they are all that a scan has to take. Gives how many they are.
 */
export async function expectStored(phone: Page, familyId: string, paths?: readonly string[]) {
  const gallery = await load<GallerySteps>(phone, 'gallery_steps.ts');
  const hashes = await gallery.evaluate(
    (owner, paths) => (paths ? owner.hashMedias(paths) : owner.hashChildMedias()),
    paths,
  );
  await expect.poll(() => listStored(familyId)).toEqual(hashes.sort());
  return hashes.length;
}

/** Waits until the user's family has all that a scan has to take. Gives how much that is. */
export async function expectAllStored(phone: Page, steps: JSHandle<Steps>) {
  return expectStored(phone, await steps.evaluate((user) => user.getFamilyId()));
}
