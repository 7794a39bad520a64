/*
 * Follows the chooser inside a real dialog and checks what onRoleChange hears after chips, typing
 * and an unusable name, and that the close button closes the dialog around it.
 */
import { expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { RoleType } from '../../family/role_type';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import { DialogPanel } from '../../ui/dialog/dialog_panel';
import { showZQDialog } from '../../ui/dialog/show_zq_dialog';
import { AddKinshipDialog } from './add_kinship_dialog';

test('a dialog hears of each choice, and whether it will do', async () => {
  await showTestPage(() => 'Page');
  const onRoleChange = vi.fn();
  const dialog = showZQDialog({
    child: (
      <DialogPanel label="邀请亲友">
        <AddKinshipDialog
          title="邀请亲友"
          roleList={RoleType.getKinShipMembersForInvite()}
          enableCustomRoleType
          onRoleChange={onRoleChange}
          hasCloseBtn
        />
      </DialogPanel>
    ),
  });
  // By its name alone an uncle would be a friend.
  await screen.getByRole('button', { name: '叔叔' }).click();
  // This only opens the text field. It chooses nothing, which is why four actions lead to three
  // calls.
  await screen.getByRole('button', { name: '以上都不是' }).click();
  await screen.getByRole('textbox').fill('三叔');
  await screen.getByRole('textbox').fill(' ');
  // The chip keeps the role from its list. For typed text the role is worked out from the name: 三叔
  // gives uncle, a lone space falls to friend and is reported as not valid.
  expect(onRoleChange.mock.calls).toEqual([
    [{ nickname: '叔叔', roleType: 'uncle' }, true],
    [{ nickname: '三叔', roleType: 'uncle' }, true],
    [{ nickname: ' ', roleType: 'friend' }, false],
  ]);
  await screen.getByRole('button', { name: '关闭' }).click();
  expect(dialog.isOpen).toBe(false);
});
