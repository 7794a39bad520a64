import { expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import '../theme/tesk_theme';
import { BottomSheetModal } from './bottom_sheet_modal';

const getRow = (name: string) => screen.getByRole('button', { name });

/** Opens a menu, the first row of which opens a page. */
async function openMenu() {
  await showTestPage(() => 'Page');
  const edit = vi.fn(() => appNavigator.push({ name: '/edit', view: () => 'Edit' }));
  BottomSheetModal.showMenu([
    { title: '编辑', callback: edit },
    { title: '删除', callback: () => {} },
  ]);
  const sheet = appNavigator.top;
  await expect.poll(() => sheet?.hasEntered).toBe(true);
  return { sheet, edit };
}

test('a row closes the menu before its action, which may open the next page', async () => {
  const { sheet, edit } = await openMenu();
  const row = getRow('编辑').element() as HTMLElement;
  row.click();
  row.click();
  expect(edit).toHaveBeenCalledOnce();
  expect(sheet?.isOpen).toBe(false);
  expect(appNavigator.top?.name).toBe('/edit');
});

test('the menu lies at the bottom edge, and its last row only closes it', async () => {
  const { sheet, edit } = await openMenu();
  const { height, bottom } = screen.getByRole('dialog').element().getBoundingClientRect();
  expect([height, bottom]).toEqual([64 + 64 + 6 + 64, innerHeight]);
  const gap = document.elementFromPoint(100, innerHeight - 64 - 3) as HTMLElement;
  gap.click();
  expect(sheet?.isOpen).toBe(true);
  await getRow('取消').click();
  expect(sheet?.isOpen).toBe(false);
  expect(edit).not.toHaveBeenCalled();
});

test.each([
  ['a short pull leaves', 60, 100, true],
  ['a long pull closes', 120, 100, false],
  ['a flick closes', 60, 0, false],
])('%s the menu, wherever the finger has rested', async (_, distance, rest, isOpen) => {
  const { sheet, edit } = await openMenu();
  const row = getRow('编辑').element();
  const { y } = row.getBoundingClientRect();
  const send = (type: string, clientY: number) =>
    row.dispatchEvent(
      new PointerEvent(type, { bubbles: true, isPrimary: true, pointerId: 1, buttons: 1, clientY }),
    );
  const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time));
  send('pointerdown', y);
  await wait(300);
  send('pointermove', y + distance);
  if (rest) await wait(rest);
  send('pointerup', y + distance);
  expect(sheet?.isOpen).toBe(isOpen);
  expect(edit).not.toHaveBeenCalled();
});
