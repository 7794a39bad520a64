import { expect, test } from 'vitest';
import { openPhone } from './phone';

test('a page, a dialog and a toast, and the back key of the phone', async () => {
  const { phone, app } = await openPhone();
  const back = phone.getByRole('button', { name: 'Back' });

  await app.getByRole('button', { name: '打开新页面' }).click();
  await app.getByRole('heading', { name: '新页面' }).waitFor();
  await back.click();
  await app.getByRole('heading', { name: '新页面' }).waitFor({ state: 'detached' });

  await app.getByRole('button', { name: '打开对话框' }).click();
  await app.getByRole('dialog').getByRole('button', { name: '拍了' }).click();
  expect(await app.getByRole('status').textContent()).toBe('太好了');

  await back.click();
  await app.getByRole('button', { name: '显示提示' }).click();
});
