import { expect, test } from 'vitest';
import { choose, logIn, openPage, setMediaCount } from './panel';
import { press, takePageErrors } from './phone';
import {
  createFamily,
  expectAllStored,
  listStored,
  loadSteps,
  openPhoneOf,
  waitForEnd,
} from './scan_phone';

test('new photos are offered on the next day, and not again once they are published', async () => {
  const { phone, app } = await openPhoneOf('13700000045', 12);
  await createFamily(app);
  await press(phone, 'Allow');
  const steps = await loadSteps(app);
  await expectAllStored(phone, steps);
  await press(phone, 'Take');

  const times = app.getByText('上次触发增量扫描时间');
  const scanADayLater = async () => {
    const before = await times.textContent();
    await press(app, '减一天');
    await expect.poll(() => times.textContent()).not.toBe(before);
    await press(app, '增量扫描');
  };
  const countNew = () => steps.evaluate((user) => user.countNew());
  await openPage(phone, '/flarn/detectConfigPage');
  await scanADayLater();
  await expect.poll(countNew).toBe(3);
  expect(await steps.evaluate((user) => user.publishNew())).toBe(true);
  await expectAllStored(phone, steps);
  await scanADayLater();
  await expect.poll(() => steps.evaluate((user) => user.getDailyLog())).toContain('宝贝总数量:0,');
  expect(await countNew()).toBe(0);
});

test('an iPhone without leave or photos has nothing to scan until they come to it', async () => {
  const { phone, app } = await openPhoneOf('13700000046', 0);
  await choose(phone, 'System', 'iOS');
  await phone.reload();
  await createFamily(app);
  await press(phone, 'Deny');
  await press(app, '取消');
  await press(app, '跳过授权');
  await app.getByRole('tab', { name: '小禾' }).waitFor();
  const steps = await loadSteps(app);
  const scan = async () => {
    await steps.evaluate((user) => user.startScan());
    await waitForEnd(steps);
  };
  await scan();
  expect(takePageErrors()).toEqual([expect.stringContaining('denied')]);
  await choose(phone, 'Photos', 'Allowed');
  await scan();
  expect(listStored(await steps.evaluate((user) => user.getFamilyId()))).toEqual([]);

  await setMediaCount(phone, 12);
  await scan();
  expect(await expectAllStored(phone, steps)).toBe(10);
  await press(phone, 'Log out');
  await logIn(phone, '13700000047');
  await createFamily(app);
  await app.getByRole('tab', { name: '小禾' }).waitFor();
  expect(await expectAllStored(phone, steps)).toBe(10);
});
