/*
 * Opens the same album in two pages of one browser context, which share their storage. Only one
 * may show it, and the test passes it back and forth by reloading or closing whichever has it.
 */
import { test } from 'vitest';
import { Owner } from './account';
import { openPhone, press } from './phone';

test('a second tab says that the album is open elsewhere, and has it once the first is gone', async () => {
  const owner = await Owner.logIn('13800000901');
  await owner.createFamily('小禾');
  const { phone, app } = await openPhone(owner);
  const getAlbum = (frame: typeof app) => frame.getByRole('tab', { name: '小禾' });
  const getNotice = (frame: typeof app) =>
    frame.getByRole('heading', { name: '禾苗册已在另一个页面中打开' });
  await getAlbum(app).waitFor();

  const second = await phone.context().newPage();
  await second.goto(phone.url());
  const secondApp = second.frameLocator('iframe[title="禾苗册"]');
  await getNotice(secondApp).waitFor();
  // The phone around it works.
  await press(second, 'Back');
  await press(second, '禾苗册');
  await getNotice(secondApp).waitFor();

  // Reloads only the app inside the phone. That is enough to give up the album, and the waiting
  // tab takes it without a tap.
  await app.locator('html').evaluate(() => location.reload());
  await getAlbum(secondApp).waitFor();
  await getNotice(app).waitFor();
  // The phone knows that its app has ended, and leaves everything to the other one.
  await press(phone, 'Back');
  await press(phone, '禾苗册');

  await second.close();
  await getAlbum(app).waitFor();
  await phone.reload();
  await getAlbum(app).waitFor();
});
