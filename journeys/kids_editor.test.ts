import type { FrameLocator, Page } from 'playwright';
import { expect, test } from 'vitest';
import { Owner } from './account';
import { choose, logIn, openPage, setDetectionTime, setMediaCount } from './panel';
import { openPhone, press, pressAndHear, takePageErrors } from './phone';

const avatarCall = '**/vog/avatar?**';
const saveCall = '**/vog/family/kids?**';

const openEditor = (phone: Page, familyId: string) =>
  openPage(phone, '/flarn/mybaby_manager_page', { family_id: familyId });

const getKid = (app: FrameLocator, number: number) =>
  app.getByRole('region', { name: `第${number}个宝贝` });

const getName = (app: FrameLocator, number: number) =>
  getKid(app, number).getByRole('textbox', { name: '宝贝名字' });

/** How far two pictures are apart, from 0 to 255 on average. */
const compare = (phone: Page, pictures: readonly string[]) =>
  phone.evaluate(async (pictures) => {
    const [first = [], second = []] = await Promise.all(
      pictures.map(async (base64) => {
        const picture = new Image();
        picture.src = `data:image/png;base64,${base64}`;
        await picture.decode();
        const context = new OffscreenCanvas(32, 32).getContext('2d');
        if (!context) throw new Error('There is nothing to draw on');
        context.imageSmoothingQuality = 'high';
        context.drawImage(picture, 0, 0, 32, 32);
        return [...context.getImageData(0, 0, 32, 32).data];
      }),
    );
    const sum = first.reduce((sum, value, at) => sum + Math.abs(value - (second[at] ?? 0)), 0);
    return sum / first.length;
  }, pictures);

test('the server gets what was in the square, of whatever photo', async () => {
  const mother = await Owner.logIn('13730000001');
  const familyId = await mother.createFamily('小米');
  const { phone, app } = await openPhone(mother);
  await setMediaCount(phone, 0);
  await choose(phone, 'Photos', 'Never');
  await openEditor(phone, familyId);
  const openPicker = () => press(app, '更换宝贝头像');

  await openPicker();
  await app.getByRole('dialog', { name: '禾苗册需要获得以下权限' }).waitFor();
  await press(phone, 'Back');
  await choose(phone, 'Photos', 'Allowed');
  await openPicker();
  await app.getByRole('heading', { name: '所有文件' }).waitFor();
  await press(app, '取消');
  await setMediaCount(phone, 12);

  /** Chooses a photo, moves and zooms it. Gives what the square shows then. */
  const frame = async (name: string) => {
    await openPicker();
    await press(app, name);
    await expect.poll(() => app.getByRole('button', { name: '确定' }).isEnabled()).toBe(true);
    const photo = app.getByRole('img', { name: '所选照片' });
    const view = await photo.boundingBox();
    if (!view) throw new Error('There is no photo');
    const middle = { x: view.x + view.width / 2, y: view.y + view.height / 2 };
    await phone.mouse.move(middle.x, middle.y);
    await phone.mouse.wheel(0, -150);
    await phone.mouse.down();
    await phone.mouse.move(middle.x + 60, middle.y + 300, { steps: 4 });
    await phone.mouse.up();
    // It goes back by itself as far as it has left the square open.
    const sheet = photo.locator('..');
    await expect.poll(() => sheet.evaluate((sheet) => sheet.getAnimations())).toEqual([]);
    const { x, width } = view;
    const clip = { x, width, y: middle.y - width / 2, height: width };
    return (await phone.screenshot({ clip })).toString('base64');
  };
  const confirm = async (expected: string) => {
    const [request] = await Promise.all([phone.waitForRequest(avatarCall), press(app, '确定')]);
    expect(await compare(phone, [String(request.postData()), expected])).toBeLessThan(4);
  };

  // A panorama, at first without the server.
  const panorama = await frame('照片11');
  await phone.route(avatarCall, (route) => route.abort());
  await pressAndHear(app, '确定', '修改失败');
  await phone.unroute(avatarCall);
  for (const error of takePageErrors()) expect(error).toContain('net::ERR_FAILED');
  await confirm(panorama);
  await getName(app, 1).click();

  // One that is stored on its side.
  await choose(phone, 'System', 'iOS');
  await confirm(await frame('照片10'));
});

test('what two parents change at the same time, all of it holds', async () => {
  const mother = await Owner.logIn('13730000002');
  const father = await Owner.logIn('13730000003');
  const familyId = await mother.createFamily('小米', '豆豆');
  const role = { role_type: 'father', nickname: '爸爸' };
  const { invitation } = await mother.post<{ invitation: { invite_id: string } }>(
    `family/invitations/by_invite_code?family_id=${familyId}`,
    role,
  );
  const answer = { family_id: familyId, invite_id: invitation.invite_id, ...role };
  await father.post('family/invitations/join', [answer]);
  const phones = await Promise.all([openPhone(mother), openPhone(father)]);
  const [mama, papa] = phones;
  // So the app doesn't ask for them.
  for (const { phone } of phones) await choose(phone, 'Notifications', 'Allowed');
  const open = async () => {
    for (const { phone } of phones) await openEditor(phone, familyId);
    for (const { app } of phones) await getName(app, 2).waitFor();
  };
  const add = async (app: FrameLocator, name: string) => {
    await press(app, '添加第3个宝贝');
    await getKid(app, 3).getByText('男宝').click();
    await getName(app, 3).fill(name);
    await getKid(app, 3).getByRole('button', { name: '宝贝生日' }).click();
    await press(app, '确认');
  };
  const save = async (app: FrameLocator) => {
    await press(app, '保存修改');
    await app.getByRole('heading', { name: '我的宝贝' }).waitFor({ state: 'detached' });
  };
  const getNames = async () => {
    const path = `/1/vog/family?family_id=${familyId}`;
    const { kids } = await mother.call<{ kids: { nickname: string }[] }>('GET', path);
    return kids.map(({ nickname }) => nickname);
  };

  // The answer to her first save gets lost.
  await open();
  await getName(mama.app, 1).fill('大米');
  await add(mama.app, '小禾');
  const loseAnswer = async (route: { fetch(): Promise<unknown>; abort(): Promise<void> }) => {
    await route.fetch();
    await route.abort();
  };
  await mama.phone.route(saveCall, loseAnswer);
  await pressAndHear(mama.app, '保存修改', '修改失败');
  await mama.phone.unroute(saveCall);
  for (const error of takePageErrors()) expect(error).toContain('net::ERR_FAILED');
  await getName(mama.app, 3).fill('小麦');
  await save(mama.app);
  await getName(papa.app, 2).fill('豆芽');
  await add(papa.app, '小苗');
  await save(papa.app);
  expect(await getNames()).toEqual(['大米', '豆芽', '小苗', '小麦']);

  // One is removed that the other parent still sees.
  await open();
  await press(mama.app, '第3个宝贝的菜单');
  await press(mama.app, '删除此宝贝信息');
  await press(mama.app, '确定');
  await save(mama.app);
  await getName(papa.app, 1).fill('小米');
  await save(papa.app);
  expect(await getNames()).toEqual(['小米', '豆芽', '小麦']);
});

test('a family is removed during its first scan, and the next one gets a scan of its own', async () => {
  const { phone, app } = await openPhone();
  await setMediaCount(phone, 16);
  await setDetectionTime(phone, 300);
  await choose(phone, 'Photos', 'Allowed');
  await press(app, '同意');
  await logIn(phone, '13730000004');

  const createFamily = async (name: string) => {
    await app.getByRole('textbox', { name: '宝贝名字' }).fill(name);
    await app.getByText('女宝').click();
    await press(app, '宝贝生日');
    await press(app, '确认');
    await press(app, '开始备份相册');
    await app.getByRole('heading', { name: '正在备份宝贝相册' }).waitFor();
  };
  const openKids = async (name: string) => {
    await press(app, '收起');
    await app.getByRole('tab', { name: '我的' }).click();
    await press(app, '我的宝贝');
    await expect.poll(() => getName(app, 1).inputValue()).toBe(name);
  };

  await createFamily('小米');
  await openKids('小米');
  await press(app, '更多');
  await app.getByRole('button', { name: '清空宝贝全部数据' }).click();
  await press(app, '确定');
  await createFamily('豆豆');
  // The backup may have had photos of the first family.
  for (const error of takePageErrors()) expect(error).toContain('410');
  // The scan has found the first photos.
  const days = app.getByRole('heading', { name: /[天日]/ });
  await days.last().waitFor();
  await openKids('豆豆');
});
