/*
 * Checks the parts of an invitation card in a real browser: the layout and taps of the avatar row,
 * the line of ages, and the dialog that asks before declining. The first two tests render a
 * component by itself. The last needs a test host and a page beneath, because the dialog lives in
 * the navigator.
 */
import { expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { FamilyInfo, FamilyInviteItem } from '../../family/family_invite_response';
import { KidItem } from '../../family/family_item';
import { connectTestHost } from '../../platform/test_host';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import { KidsAvatarList } from '../../ui/images/kids_avatar_list';
import { BabyInvitedCard } from './baby_invited_card';
import { RejectInviteConfirm } from './reject_invite_confirm';

test('avatars overlap, the more the less room there is, and each can be tapped', async () => {
  const onTapAvatar = vi.fn();
  const draw = (width: number) => (
    <div style={{ width }}>
      <KidsAvatarList
        avatarUrls={['', '', '']}
        avatarSize={56}
        borderWidth={2}
        itemOffset={48}
        onTapAvatar={onTapAvatar}
      />
    </div>
  );
  const { container, rerender } = await render(draw(300));
  const getBox = () => container.firstElementChild?.firstElementChild?.getBoundingClientRect();
  // Two steps of 48 plus one avatar of 56 with a border of 2 on both sides make 96 + 60 = 156.
  expect(getBox()).toMatchObject({ width: 156, height: 60 });
  await screen
    .getByRole('button')
    .nth(1)
    .click({ position: { x: 10, y: 30 } });
  // The callback gets the index of the avatar, counted from 0, and nothing else.
  expect(onTapAvatar.mock.calls).toEqual([[1]]);
  await rerender(draw(100));
  const { right } = screen.getByRole('button').nth(2).element().getBoundingClientRect();
  // Unsqueezed, the third avatar would end at 156. In a box of 100 it must end exactly at the
  // edge, so the steps have shrunk.
  expect(right - (getBox()?.left ?? 0)).toBeCloseTo(100);
});

test('nothing stands for the ages of kids who are yet to be born', async () => {
  // Read as milliseconds, 9e12 falls in the year 2255, so neither kid is born yet.
  const kids = ['小米', '豆豆'].map((nickname) => KidItem.of({ nickname, bornedDate: 9e12 }));
  const inviteItem = FamilyInviteItem.of({ familyInfo: FamilyInfo.of({ kids }) });
  const { container } = await render(<BabyInvitedCard inviteItem={inviteItem} />);
  // The whole text is compared, so a stray dot or age anywhere in the card would fail this.
  expect(container.textContent).toBe('小米和豆豆');
});

test('a declined invitation is told once the dialog has closed, a tap beside it tells nothing', async () => {
  connectTestHost();
  await showTestPage(() => 'Page');
  const answers: unknown[] = [];
  const ask = () =>
    RejectInviteConfirm.showRejectInviteConfirmDialog('小米和豆豆', (isConfirmed) =>
      answers.push(isConfirmed, appNavigator.top?.name),
    );
  for (const name of ['取消', '确定']) {
    ask();
    await expect.element(screen.getByRole('dialog')).toHaveTextContent('小米和豆豆');
    await screen.getByRole('button', { name }).click();
  }
  ask();
  // Going back closes the third dialog without either button, so the list must still hold just the
  // two answers from the loop.
  await appNavigator.back();
  expect(answers).toEqual([false, '/', true, '/']);
});
