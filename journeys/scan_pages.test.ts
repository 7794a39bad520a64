import { expect, test } from 'vitest';
import { choose, logIn, setDetectionTime, setMediaCount } from './panel';
import { holdCalls, load, openPhone, press, pressAndHear, takePageErrors } from './phone';
import { createFamily, expectStored, listStoredMoments, loadSteps } from './scan_phone';

type FamilySteps = typeof import('./family_steps');

const calls = '**/api/**';

/** A phone with so many photos and videos, whose user has agreed. */
async function openPhoneOf(mediaCount: number) {
  const { phone, app } = await openPhone();
  await setMediaCount(phone, mediaCount);
  await choose(phone, 'Photos', 'Allowed');
  await press(app, '同意');
  return { phone, app };
}

test('a first scan goes into the child on any way, and all it finds is backed up', async () => {
  const { phone, app } = await openPhoneOf(12);
  // So that the page can be closed before the scan has ended.
  await setDetectionTime(phone, 150);
  const scanPage = app.getByRole('heading', { name: '正在备份宝贝相册' });
  const days = app.getByRole('heading', { name: /[天日]/ });
  const family = app.getByRole('tab', { name: '小禾' });

  /** From the creation of a family to the end of its backup. `leave` closes the page of the scan. */
  const followScan = async (phoneNumber: string, leave?: () => unknown, isOffline = false) => {
    await logIn(phone, phoneNumber);
    // Or the backup could be over before anybody looks.
    const release = await holdCalls(phone, '**/file/upload/finish?*');
    await createFamily(app);
    await scanPage.waitFor();
    if (isOffline) await phone.route(calls, (route) => route.abort());
    if (leave) await leave();
    else await days.first().waitFor();
    await scanPage.waitFor({ state: 'detached' });
    await family.getByRole('img', { name: /正在扫描照片|正在备份/ }).waitFor();
    release();
    await family.click();
    const steps = await loadSteps(app);
    if (isOffline) {
      await expect.poll(() => steps.evaluate((user) => user.isScanning())).toBe(false);
      await phone.unroute(calls);
      await press(phone, 'Home');
      await press(phone, '禾苗册');
    }
    const familyId = await steps.evaluate((user) => user.getFamilyId());
    await expectStored(phone, familyId);
    await app.getByText(`${listStoredMoments(familyId).length}条记录已备份`).waitFor();
    await app.getByText('没有等待备份的记录啦').waitFor();
    if (!isOffline) return;
    // What the album still loads at a logout is refused.
    for (const error of takePageErrors()) expect(error).toMatch(/403|net::ERR_FAILED/);
  };

  await followScan('13700000071');
  await press(phone, 'Log out');
  await followScan('13700000072', () => press(app, '收起'));
  await press(phone, 'Log out');
  await followScan('13700000073', () => press(phone, 'Back'), true);
});

test('a grandmother decides what of a scan is backed up', async () => {
  const { phone, app } = await openPhoneOf(8);
  await logIn(phone, '13700000074');
  await app.getByRole('textbox', { name: '宝贝名字' }).waitFor();
  const mother = await load<FamilySteps>(app, 'family_steps.ts');
  const [first = '', second = ''] = await mother.evaluate(async (user) => {
    const ids = [await user.createFamily('小米'), await user.createFamily('豆豆')];
    for (const id of ids) await user.inviteByNumber(id, '13700000075');
    return ids;
  });
  await press(phone, 'Log out');
  await logIn(phone, '13700000075');
  for (const name of ['下一步', '开启禾苗册', '下一步', '确定']) await press(app, name);

  const marks = app.getByRole('button', { name: '删除' });
  const followGuide = async (familyId: string) => {
    await press(app, '帮你找宝贝照片');
    await marks.first().waitFor();
    const steps = await loadSteps(app);
    const found = await steps.evaluate((user, id) => user.listWaiting(id), familyId);
    await expect.poll(() => marks.count()).toBe(found.length);
    return found;
  };

  // She drops two photos. The server fails at first.
  const [dropped, ...found] = await followGuide(first);
  expect(dropped).toBeDefined();
  await marks.first().dblclick();
  await expect.poll(() => marks.count()).toBe(found.length);
  await marks.nth(3).click();
  found.splice(3, 1);
  await expect.poll(() => marks.count()).toBe(found.length);
  await phone.route(calls, (route) => route.abort());
  await pressAndHear(app, '开始备份', '备份失败,请重试');
  await phone.unroute(calls);
  for (const error of takePageErrors()) expect(error).toContain('net::ERR_FAILED');
  await press(app, '开始备份');
  await expectStored(phone, first, found);

  // For the other child she puts it off, and then wants none of them.
  await press(app, '返回');
  const family = app.getByRole('tab', { name: '豆豆' });
  const result = family.getByRole('img', { name: '扫描结果待确认' });
  await family.click();
  const { length } = await followGuide(second);
  await press(phone, 'Back');
  await press(app, '暂时收起，晚些再看');
  await result.waitFor();
  await phone.reload();
  await result.waitFor();
  await family.click();
  await family.click();
  await expect.poll(() => marks.count()).toBe(length);
  await press(app, '返回');
  await press(app, '都不满意，全部丢弃');
  await result.waitFor({ state: 'detached' });
  const steps = await loadSteps(app);
  expect(await steps.evaluate((user, id) => user.listWaiting(id), second)).toEqual([]);
  expect(listStoredMoments(second)).toEqual([]);
});
