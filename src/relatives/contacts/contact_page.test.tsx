import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { TestServer } from '../../family/test_server';
import { afterFrame } from '../../platform/after_frame';
import { connectTestHost } from '../../platform/test_host';
import type { AppPages } from '../../shell/router/app_pages';
import { appRouter } from '../../shell/router/router';
import { textScale } from '../../shell/text_scale';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import { hearToast } from '../../ui/toast/hear_toast';
import '../../ui/theme/tesk_theme';
import { AppHook } from '../app_hook';

new AppHook().onConfigureRoutes(appRouter);

const invitations = 'POST /1/vog/family/invitations';
const sent = { code: 0, data: { invite_page_url: 'https://album.example/i' } };
const familyItem = JSON.stringify({ family_id: '5', kids: [{ nickname: '小米' }] });
const grandma = { roleGroup: 'grand_parent', roleType: 'grandma', nickname: '奶奶' };
const people = [
  ['N', '奶奶', '13800000001'],
  ['W', '王桂花', '+86 138 0000 0002'],
  ['Z', '曾David', '13800000003'],
  ['Z', '总机', '(010) 8888-6666'],
] as const;

let server: TestServer;
let addressBook: readonly (readonly [firstLetter: string, fullName: string, phoneNumber: string])[];

beforeEach(async () => {
  vi.spyOn(console, 'info').mockImplementation(() => {});
  server = new TestServer();
  server.answers[invitations] = sent;
  addressBook = people;
  const phone = connectTestHost();
  const channels = ['zq_account_plugin', 'jux_baseframework_plugin', 'zq.flarn.io/userTrack'];
  for (const name of channels) phone.handle(name, () => null);
  phone.handle('zq_account_plugin', () => 'any');
  phone.handle('jux_cms_plugin', () => 'b');
  phone.handle('plugins.flarn.io/jux_easy_contact_picker', () =>
    addressBook.map(([firstLetter, fullName, phoneNumber]) => ({
      firstLetter,
      fullName,
      phoneNumber,
    })),
  );
  await showTestPage(() => 'Home');
});

const open = (params: Omit<AppPages['/flarn/contactPage'], 'familyItem'>) =>
  appRouter.pushWithParams('/flarn/contactPage', { familyItem, ...params });
const getNames = () =>
  screen
    .getByRole('listitem')
    .elements()
    .map(({ textContent }) => textContent?.replace(/\d+.*/, ''));
const getRows = () =>
  server.requests
    .filter(({ call }) => call === invitations)
    .map(({ query, body }) => ({ query, rows: JSON.parse(String(body)) }));

test('the invitation for a role moves to whoever is chosen now, and only one goes out', async () => {
  open({ ...grandma, inviteId: '6', multiSelectMode: 'false' });
  await expect.poll(getNames).toEqual(['奶奶', '王桂花', '曾David']);
  await expect.element(screen.getByRole('heading', { name: '推荐' })).toBeVisible();
  let answer = (_: object) => {};
  server.answers[invitations] = () => new Promise((resolve) => (answer = resolve));
  const button = screen.getByRole('listitem').nth(1).getByRole('button');
  await button.click();
  await button.click();
  await expect.poll(getRows).toHaveLength(1);
  answer(sent);
  await expect.element(screen.getByRole('heading', { name: '奶奶即将加入亲友团' })).toBeVisible();
  expect(getRows()).toEqual([
    {
      query: { family_id: '5', ab_type: 'b' },
      rows: [{ phone_no: '13800000002', role_type: 'grandma', nickname: '奶奶', invite_id: '6' }],
    },
  ]);
  await expect.poll(() => appNavigator.top?.hasEntered).toBe(true);
  await appNavigator.back();
  expect(appNavigator.top?.name).toBe('/');
});

test('those who are ticked stay so while others are searched, and all are invited', async () => {
  open({ multiSelectMode: 'true' });
  const search = screen.getByRole('textbox');
  for (const [text, name] of [
    ['Wang gui', '王桂花'],
    ['zeng david', '曾David'],
    ['0001', '奶奶'],
  ] as const) {
    await search.fill(text);
    await expect.poll(getNames).toEqual([name]);
    await screen.getByText(name, { exact: true }).click();
  }
  await search.fill('');
  await expect.poll(getNames).toHaveLength(3);
  await screen.getByText('奶奶', { exact: true }).click();
  await screen.getByRole('button', { name: '一键邀请(2)' }).click();
  await expect.element(screen.getByText('王桂花、曾David')).toBeVisible();
  const rows = [
    { phone_no: '13800000002', role_type: 'others', nickname: '王桂花', invite_id: '' },
    { phone_no: '13800000003', role_type: 'others', nickname: '曾David', invite_id: '' },
  ];
  expect(getRows()).toMatchObject([{ rows }]);
});

test.each([
  [{ dup_type: 1, nickname: '奶奶' }, '邀请失败，昵称 奶奶 重复'],
  [{ dup_type: 2, phone_no: '13800000002' }, '邀请失败，手机号 13800000002 重复'],
  [undefined, '邀请失败'],
])('a refusal with %o says "%s", and the next try can go out', async (data, message) => {
  server.answers[invitations] = () => Response.json({ status: 400, data }, { status: 400 });
  open({ ...grandma, multiSelectMode: 'false' });
  const button = screen.getByRole('listitem').nth(1).getByRole('button');
  await hearToast(message, () => button.click());
  await button.click();
  await expect.poll(getRows).toHaveLength(2);
});

test('large text has its rows to itself, and a letter leads to its contacts', async () => {
  textScale.change(1.92);
  onTestFinished(() => textScale.change(1));
  addressBook = [...'ABCDEFGHJKLM'].map((letter) => [letter, `${letter}先生`, '13800000001']);
  open({ multiSelectMode: 'true' });
  await expect.poll(() => appNavigator.top?.hasEntered).toBe(true);
  await expect.poll(getNames).not.toEqual([]);
  const letter = screen.getByRole('button', { name: 'D', exact: true });
  await letter.click();
  await afterFrame();
  expect(letter.element()).toHaveAttribute('aria-pressed', 'true');
  const heading = screen.getByRole('heading', { name: 'D', exact: true }).element();
  const { top } = heading.closest('main')?.getBoundingClientRect() ?? {};
  expect(heading.getBoundingClientRect().top).toBe(top);
  for (const row of screen.getByRole('listitem').elements()) {
    const label = row.firstElementChild;
    expect(label?.scrollHeight).toBeLessThanOrEqual(label?.clientHeight ?? 0);
  }
  // The phone's settings change while the app is open.
  textScale.change(1);
  await afterFrame();
  expect(heading.getBoundingClientRect().top).toBe(top);
});
