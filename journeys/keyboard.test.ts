import { expect, test } from 'vitest';
import { Owner } from './account';
import { choose } from './panel';
import { openPhone } from './phone';
import { publishMoments } from './publish_moments';

test('keys alone lead to what the album offers, and Escape leads back', async () => {
  const mother = await Owner.logIn('13350000021');
  const familyId = await mother.createFamily('小禾');
  const moment = { time: Date.now(), text: '会走路了', photos: 10 };
  const [momentId = ''] = await publishMoments(mother, familyId, [moment]);
  const place = `family_id=${familyId}&moment_id=${momentId}`;
  await mother.post(`moment/interactions/comment?${place}`, { content: '真棒', parent_msg: {} });
  const { phone, app } = await openPhone(mother);
  await app.getByText('真棒').waitFor();
  await choose(phone, 'Notifications', 'Allowed');
  await choose(phone, 'Photos', 'Allowed');

  const press = (key: string) => phone.keyboard.press(key);
  const readName = () =>
    app.locator(':focus').evaluate((element) => element.ariaLabel ?? element.textContent);
  /** Gives how many steps it is to the control of that name. */
  const walkTo = async (name: string) => {
    for (let steps = 1; steps < 30; steps++) {
      await press('Tab');
      if ((await readName()) === name) return steps;
    }
    throw new Error(`No key leads to ${name}`);
  };
  const findTitle = (name: string) => app.getByRole('heading', { name, exact: true });

  await app.locator('[tabindex="-1"]').first().focus();
  await press('Escape');
  expect([await walkTo('禾苗册'), await walkTo('发布')]).toEqual([1, 1]);
  await press('Enter');
  await app.getByRole('button', { name: '选择照片1', exact: true }).waitFor();
  expect(await walkTo('完成')).toBe(3);
  await press('Escape');
  await expect.poll(readName).toBe('发布');

  await walkTo('照片9');
  await press('Enter');
  await findTitle('9/10').waitFor();
  await press('ArrowRight');
  await findTitle('10/10').waitFor();
  await walkTo('上一张');
  await press('Enter');
  await findTitle('9/10').waitFor();
  await press('Escape');
  await expect.poll(readName).toBe('照片9');

  await walkTo('评论');
  await walkTo('妈妈');
  await press('Enter');
  await app.getByRole('dialog', { name: '菜单' }).waitFor();
  await press('Escape');
  await expect.poll(readName).toBe('妈妈');
});
