/*
 * Shows the guide over a page with a button and follows it from the first frame to its removal.
 * The real animation has to run out, since its end is what calls onFinish.
 */
import { expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import { MemberJoinedGuide } from './member_joined_guide';

test('new members are greeted once, and meanwhile nothing takes a tap', async () => {
  const onTap = vi.fn();
  const onFinish = vi.fn();
  await showTestPage(() => (
    <button type="button" onClick={onTap}>
      Album
    </button>
  ));
  // Without members no overlay entry may appear, as no animation would be worth waiting for.
  MemberJoinedGuide.showGuide([], { onFinish });
  expect(appNavigator.overlay.entries).toHaveLength(0);

  const members = ['奶奶', '舅舅', '姨妈'].map((nickname) => ({ nickname, avatarUrl: '' }));
  MemberJoinedGuide.showGuide(members, { onFinish });
  const greeting = screen.getByRole('status');
  await expect.element(greeting).toHaveTextContent('奶奶、舅舅、姨妈加入咯');
  const { left, top } = screen.getByText('Album').element().getBoundingClientRect();
  // The point lies just inside the button's corner, so finding something else there proves that a
  // layer covers it.
  expect(document.elementFromPoint(left + 1, top + 1)?.closest('button')).toBeNull();
  expect(onFinish).not.toHaveBeenCalled();

  await expect.poll(() => onFinish).toHaveBeenCalledOnce();
  await expect.element(greeting).not.toBeInTheDocument();
});
