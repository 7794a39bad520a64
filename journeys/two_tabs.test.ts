import { test } from 'vitest';
import { Owner } from './account';
import { openPhone, press } from './phone';

test('a second tab says that the album is open elsewhere, and has it once the first is gone', async () => {
  const owner = await Owner.logIn('13800000901');
  await owner.createFamily('小禾');
  const { phone, app } = await openPhone(owner);
  const album = app.getByRole('heading', { name: '小禾' });
  await album.waitFor();

  const second = await phone.context().newPage();
  await second.goto(phone.url());
  const secondApp = second.frameLocator('iframe[title="禾苗册"]');
  const notice = secondApp.getByRole('heading', { name: '禾苗册已在另一个页面中打开' });
  await notice.waitFor();
  // The phone around it works.
  await press(second, 'Back');
  await press(second, '禾苗册');
  await notice.waitFor();

  await phone.close();
  await secondApp.getByRole('heading', { name: '小禾' }).waitFor();
  await second.reload();
  await secondApp.getByRole('heading', { name: '小禾' }).waitFor();
});
