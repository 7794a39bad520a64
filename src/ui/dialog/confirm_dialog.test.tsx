import { expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import '../theme/tesk_theme';
import { ConfirmDialog } from './confirm_dialog';
import { showZQDialog } from './show_zq_dialog';

const getButton = (name: string) => screen.getByRole('button', { name });

test.each([
  ['退出', ['confirm']],
  ['取消', ['cancel']],
])('"%s" closes the dialog and then runs its action, once', async (name, expected) => {
  await showTestPage(() => 'Page');
  const actions: string[] = [];
  const run = (action: string) => actions.push(dialog.isOpen ? 'too early' : action);
  const dialog = showZQDialog({
    child: (
      <ConfirmDialog
        desc="下次仍可使用此账号登录"
        confirmText="退出"
        onClickConfirm={() => run('confirm')}
        onClickCancel={() => run('cancel')}
      />
    ),
  });
  const button = (await getButton(name).findElement()) as HTMLElement;
  button.click();
  button.click();
  expect(actions).toEqual(expected);
  expect(await dialog.result).toBeUndefined();
});

test('the caller may close the dialog itself', async () => {
  await showTestPage(() => 'Page');
  const confirm = vi.fn();
  const dialog = showZQDialog({
    child: <ConfirmDialog desc="" autoDismiss={false} onClickConfirm={confirm} />,
  });
  await getButton('确定').click();
  expect(confirm).toHaveBeenCalledOnce();
  expect(dialog.isOpen).toBe(true);
});

test('a tap beside a dialog closes it unless the caller minds, the back key always does', async () => {
  await showTestPage(() => 'Page');
  for (const barrierDismissible of [true, false]) {
    const dialog = showZQDialog({ child: <ConfirmDialog desc="Sure?" />, barrierDismissible });
    await expect.poll(() => dialog.hasEntered).toBe(true);
    document.elementFromPoint(5, 5)?.dispatchEvent(new MouseEvent('click', { bubbles: true }));
    await expect.poll(() => dialog.isOpen).toBe(!barrierDismissible);
  }
  await appNavigator.back();
  expect(appNavigator.top?.name).toBe('/');
});

test('a long text scrolls with the buttons', async () => {
  await showTestPage(() => 'Page');
  showZQDialog({ child: <ConfirmDialog desc={'很长的说明\n'.repeat(99)} /> });
  const button = await getButton('确定').findElement();
  button.scrollIntoView();
  const { bottom } = button.getBoundingClientRect();
  expect(bottom).toBeLessThanOrEqual(innerHeight - 24);
});

test('two dialogs leave the page as light as one does', async () => {
  const readCorner = async () => {
    const picture = await fetch(`data:;base64,${await screen.screenshot({ save: false })}`);
    const image = await createImageBitmap(await picture.blob());
    const context = new OffscreenCanvas(1, 1).getContext('2d');
    context?.drawImage(image, 0, 0);
    return context?.getImageData(0, 0, 1, 1).data[0];
  };
  await showTestPage(() => 'Page');
  for (const desc of ['first', 'second']) {
    const dialog = showZQDialog({ child: <ConfirmDialog desc={desc} /> });
    await expect.poll(() => dialog.hasEntered).toBe(true);
    await expect.poll(readCorner).toBe(102);
  }
});
