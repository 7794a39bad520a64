import '../../ui/theme/tesk_theme';
import { expect, test, vi } from 'vitest';
import { page as screen, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { Comment } from '../base_item';
import { CardComment } from './card_comment';

const first = Comment.of({ commentId: '1', userName: '妈妈', message: ' 会走路了 ' });
const answer = Comment.of({ commentId: '2', userName: '奶奶', replies: [first], message: '真棒' });

test('a line says who answers whom', async () => {
  const silent = Comment.of({ commentId: '3', userName: '爸爸', replies: [] });
  const { container } = await render(
    <CardComment
      comments={[first, answer, silent]}
      showMessage={(message) => message.replace('真棒', '👍')}
    />,
  );
  expect([...container.children].map((line) => line.textContent)).toEqual([
    '妈妈： 会走路了 ',
    '奶奶回复妈妈：👍',
    '爸爸：',
  ]);
});

test.each([
  ['宝', 99, false],
  ['宝', 100, true],
  ['i', 100, false],
])(
  'only a message that is both long and high is folded: %s × %i',
  async (sign, length, isFolded) => {
    const message = sign.repeat(length);
    await render(
      <div style={{ width: 200 }}>
        <CardComment comments={[Comment.of({ message })]} />
      </div>,
    );
    expect(screen.getByRole('button', { name: '全文' }).query() !== null).toBe(isFolded);
  },
);

test('a tap answers a comment, a long press or "Delete" is no tap, and unfolding neither', async () => {
  const onClick = vi.fn();
  const onLongPress = vi.fn();
  const long = Comment.of({ commentId: '4', message: '宝'.repeat(300) });
  await render(
    <CardComment
      comments={[answer, long]}
      onCommentClick={onClick}
      onCommentLongPress={onLongPress}
    />,
  );
  const line = screen.getByText('真棒');
  await line.click();
  expect(onClick.mock.calls).toEqual([[answer]]);
  await line.click({ delay: 600 });
  screen.getByRole('button', { name: '奶奶' }).element().focus();
  await userEvent.keyboard('{Delete}');
  expect(onLongPress.mock.calls).toEqual([[answer], [answer]]);
  await screen.getByRole('button', { name: '全文' }).click();
  expect(onClick).toHaveBeenCalledOnce();
  expect(onLongPress).toHaveBeenCalledTimes(2);
});
