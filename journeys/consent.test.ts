/*
 * Refuses the terms twice, the second time for good, which closes the app, then opens it again and
 * agrees.
 */
import { expect, test } from 'vitest';
import { openPhone, press } from './phone';

test('whoever refuses the terms leaves the app, and whoever agrees is never asked again', async () => {
  const { phone, app } = await openPhone();
  await press(app, '不同意');
  await press(app, '好的');
  await press(app, '不同意');
  await press(app, '不同意并关闭');
  await press(phone, '禾苗册');
  await press(app, '同意');
  await app.getByRole('button', { name: '手机号登录' }).waitFor();
  await phone.reload();
  await app.getByRole('button', { name: '手机号登录' }).waitFor();
  // The login button is there by now, so the terms aren't just late.
  expect(await app.getByText('欢迎使用禾苗册').count()).toBe(0);
});
