import { expect, test } from 'vitest';
import { logIn } from './panel';
import { openPhone, press } from './phone';

test('a new family with two children is there at once after a restart', async () => {
  const { phone, app } = await openPhone();
  await press(app, '同意');
  await logIn(phone, '13400000001');
  for (const [index, [gender, name]] of [
    ['男宝', '小禾'] as const,
    ['女宝', '小苗'] as const,
  ].entries()) {
    if (index > 0) await press(app, '添加第2个宝贝');
    const kid = app.getByRole('region', { name: `第${index + 1}个宝贝` });
    await kid.getByText(gender).click();
    await kid.getByRole('textbox', { name: '宝贝名字' }).fill(name);
    await kid.getByRole('button', { name: '宝贝生日' }).click();
    await press(app, '确认');
  }
  await press(app, '开始备份相册');
  await press(phone, 'Allow');
  const family = app.getByRole('tab', { name: '小禾' });
  await expect.poll(() => family.textContent()).toBe('小禾小苗');

  // The server takes its time.
  await phone.route('**/api/**', () => {});
  await phone.reload();
  await expect.poll(() => family.textContent()).toBe('小禾小苗');
});
