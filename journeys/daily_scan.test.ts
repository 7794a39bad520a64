/*
 * Runs the daily scan on phones whose photos, network and permissions change between scans, and
 * checks what it offers and what is stored. In the first test each scan builds on the one before:
 * photos whose backup was stopped, missing or failed must be offered again, until the user drops
 * them. The second goes from no permission over no photos to 12 of them, and then to another
 * account on the same phone.
 */
import { expect, test } from 'vitest';
import { MomentQueueActiveState } from '../src/moments/queue/queue_state';
import { choose, logIn, openPage, setMediaCount } from './panel';
import { load, press, pressAndHear, takePageErrors } from './phone';
import {
  createFamily,
  expectAllStored,
  listStored,
  loadSteps,
  openPhoneOf,
  waitForEnd,
} from './scan_phone';

test('photos that come to the phone are offered until they are backed up or dropped', async () => {
  const { phone, app } = await openPhoneOf('13700000045', 3);
  await createFamily(app);
  await press(phone, 'Allow');
  const steps = await loadSteps(app);
  const backup = await load<typeof import('./backup_steps')>(app, 'backup_steps.ts');
  const familyId = await steps.evaluate((user) => user.getFamilyId());
  expect(await expectAllStored(phone, steps)).toBe(3);

  const times = app.getByText('上次触发增量扫描时间');
  // Moves the time of the last scan back by a day and waits until the page shows it, since a scan
  // that starts earlier could still go by the old time.
  const scanADayLater = async () => {
    const before = await times.textContent();
    await press(app, '减一天');
    await expect.poll(() => times.textContent()).not.toBe(before);
    await press(app, '增量扫描');
  };
  const publishNew = async () => {
    // The scan goes on after the tap, so its new photos are polled for before they are published.
    await expect.poll(() => steps.evaluate((user) => user.countNew())).toBeGreaterThan(2);
    expect(await steps.evaluate((user) => user.publishNew())).toBe(true);
  };
  await openPage(phone, '/flarn/detectConfigPage');

  // They are older than those of the first scan. Their backup waits for Wi-Fi, and is stopped.
  await setMediaCount(phone, 24);
  await choose(phone, 'Network', 'Mobile');
  await scanADayLater();
  await publishNew();
  await expect.poll(() => backup.evaluate((user, id) => user.stopAll(id), familyId)).toBe(true);

  // The next time the memory card is out when they could be sent.
  await scanADayLater();
  await publishNew();
  // Just 3 photos are left on the phone, so the files that wait in the queue are gone when Wi-Fi
  // comes back. The queue must still finish, with 0 moments left, instead of waiting for them.
  await setMediaCount(phone, 3);
  await choose(phone, 'Network', 'Wi-Fi');
  await expect
    .poll(() => backup.evaluate((user, id) => user.getState(id), familyId))
    .toEqual([MomentQueueActiveState.finished, 0]);
  await setMediaCount(phone, 24);
  await scanADayLater();
  await publishNew();
  // 3 were stored in the beginning. More than 20 shows that those stopped and then missing were
  // offered a third time.
  expect(await expectAllStored(phone, steps)).toBeGreaterThan(20);

  await press(phone, 'Take');
  await scanADayLater();
  await expect.poll(() => steps.evaluate((user) => user.countNew())).toBe(3);
  await press(app, '返回');
  const giveUp = async () => {
    await press(app, '返回');
    await press(app, '确定');
    // It has a "发布", too.
    await app.getByRole('textbox').waitFor({ state: 'detached' });
  };
  await press(app, '发现新照片');
  await app.getByRole('textbox').fill('会走路了');
  await phone.route('**/precreate/multi?*', (route) => route.abort());
  await pressAndHear(app, '发布', '发布失败，请重试');
  for (const error of takePageErrors()) expect(error).toContain('net::ERR_FAILED');
  await giveUp();
  // They are still wanted. Now the user drops them.
  await press(app, '发布');
  await app.getByRole('textbox').waitFor();
  await giveUp();
  await openPage(phone, '/flarn/detectConfigPage');
  await scanADayLater();
  const getLog = () => steps.evaluate((user) => user.getDailyLog());
  // The log says that 0 photos are left to recognise, so what was dropped isn't taken up again.
  await expect.poll(getLog).toContain('待识别的媒体库数量为0');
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
  // The scan has ended by now, so a refusal gives exactly one error and doesn't leave the scan
  // hanging.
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
  // The new account gets the photos too: what the first one has backed up doesn't count for it.
  expect(await expectAllStored(phone, steps)).toBe(10);
});
